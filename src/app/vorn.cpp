// The main program of Vorn. The user can play in a window or on the terminal. `vorn --help` lists the options.

#include <exception>
#include <iostream>
#include <stdexcept>
#include <string>
#include <vector>

#include "ai/register.h"
#include "app/command_line.h"
#include "app/terminal_system.h"
#include "client/menus/startup/client.h"
#include "client/terminal/command_line.h"
#include "client/terminal/terminal.h"
#include "platform/window/display.h"
#include "tutorials/register.h"

namespace {

namespace terminal = client::terminal;

int playOnTerminal(const std::vector<std::string>& arguments) {
  std::ios::sync_with_stdio(false);
  return terminal::Run(arguments, {std::cin, std::cout, std::cerr}, app::TerminalSystem());
}

}  // namespace

int main(int argc, char** argv) try {
  ai::RegisterAI();
  tutorials::RegisterTutorials();
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  if (app::AsksForHelp(arguments)) {
    std::cout << app::HelpText("vorn", "vorn") << '\n' << terminal::HelpText();
    return terminal::Done;
  }
  if (terminal::AsksForTerminal(arguments)) return playOnTerminal(arguments);

  const platform::Options options = app::ReadCommandLine(argc, argv);
  if (!options.headless && !platform::HasDisplay()) {
    const int result = playOnTerminal({});
    // Printed after the match, because a line before it would have scrolled off the terminal.
    std::cerr << "\nThere is no display to open a window on, so this was a match on the terminal.\n";
    return result;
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
