// Vorn: in a window, or on the terminal. `vorn --help` tells how.

#include <algorithm>
#include <exception>
#include <iostream>
#include <stdexcept>
#include <string>
#include <vector>

#include "ai/register.h"
#include "app/command_line.h"
#include "app/terminal_system.h"
#include "client/menus/startup/client.h"
#include "client/menus/startup/console.h"
#include "client/terminal/command_line.h"
#include "client/terminal/terminal.h"
#include "platform/window/display.h"
#include "tutorials/register.h"

namespace {

namespace terminal = client::terminal;

constexpr char windowHelp[] = R"(Usage: vorn [ARGUMENT...]

Opens Vorn in a window, as large as it was the last time.

  --size=WIDTHxHEIGHT            a window of this size
  --fullscreen                   the whole screen
  --link=ADDRESS                 starts as if this address had been followed
  --token=TOKEN, -t TOKEN        signs in with a token of the account service, in Base64
  --headless                     runs all of it without screen and sound, for 600 frames
  --frames=N                     ends after N frames
  --picture=FILE                 runs headless, and writes the last frame as a PNG file
  --content=FOLDER               takes texts, pictures and scenes from there
  --developer                    the console may change matches, achievements and who is signed in

Preferences, saved games, logs and game.cfg lie in $XDG_DATA_HOME/vorn, as a rule ~/.local/share/vorn.

)";

int playOnTerminal(const std::vector<std::string>& arguments) {
  std::ios::sync_with_stdio(false);
  return terminal::Run(arguments, {std::cin, std::cout, std::cerr}, app::TerminalSystem());
}

platform::Options readOptions(int argc, char** argv) {
  platform::Options options = app::ReadCommandLine(argc, argv);
  for (const std::string& argument : options.arguments)
    if (argument != client::menus::DeveloperArgument)
      throw std::invalid_argument("Unknown argument \"" + argument + "\". --help lists them all.");
  return options;
}

}  // namespace

int main(int argc, char** argv) try {
  ai::RegisterAI();
  tutorials::RegisterTutorials();
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  if (std::ranges::count(arguments, "--help") || std::ranges::count(arguments, "-h")) {
    std::cout << windowHelp << terminal::HelpText();
    return terminal::Done;
  }
  if (terminal::AsksForTerminal(arguments)) return playOnTerminal(arguments);

  const platform::Options options = readOptions(argc, argv);
  if (!options.headless && !platform::HasDisplay()) {
    std::cerr << "There is no display to open a window on, so here is a match on the terminal.\n";
    return playOnTerminal({});
  }

  client::menus::Client vorn(options);
  vorn.RestoreScreen(argc, argv);
  vorn.Run();
  return terminal::Done;
} catch (const std::invalid_argument& refusal) {
  std::cerr << refusal.what() << '\n';
  return terminal::Refused;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return terminal::Failed;
}
