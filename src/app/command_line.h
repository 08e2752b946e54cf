#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "client/menus/startup/console.h"
#include "platform/app.h"

namespace app {

inline bool AsksForHelp(const std::vector<std::string>& arguments) {
  return std::ranges::count(arguments, "--help") || std::ranges::count(arguments, "-h");
}

// Returns the help for the arguments that both programs take, vorn and framework. `folder` is the name of the program's
// data folder. `more` may list further arguments, one per line.
inline std::string HelpText(std::string_view program, std::string_view folder, std::string_view more = {}) {
  return fmt::format(R"(Usage: {0} [ARGUMENT...]

Opens a window, as large as it was the last time.

  --size=WIDTHxHEIGHT            a window of this size
  --fullscreen                   the whole screen
  --link=ADDRESS                 starts as if this address had been followed
  --token=TOKEN, -t TOKEN        signs in with a token of the account service, in Base64
  --headless                     runs all of it without screen and sound, for 600 frames
  --frames=N                     ends after N frames
  --picture=FILE                 runs headless, and writes the last frame as a PNG file
  --content=FOLDER               takes texts, pictures and scenes from there
  --developer                    the console may change matches, achievements and who is signed in
{2}
Preferences, saved games, logs and game.cfg lie in $XDG_DATA_HOME/{1}, as a rule ~/.local/share/{1}.
)",
                     program, folder, more);
}

// Reads the command line of either program, vorn or framework. --picture also makes the program headless. `option` is
// the beginning of an argument that the program reads itself, such as "--from=".
inline platform::Options ReadCommandLine(int argc, char** argv, std::string_view option = {}) {
  auto options = platform::Options::FromCommandLine(argc, argv);
  // Links and tokens are overwritten, because every user of the machine can read the command line while the program
  // runs.
  for (const int place : options.secrets)
    std::ranges::fill_n(argv[place], std::ssize(std::string_view(argv[place])), '\0');
  for (const std::string& argument : options.arguments)
    if (argument != client::menus::DeveloperArgument && (option.empty() || !argument.starts_with(option)))
      throw std::invalid_argument("Unknown argument \"" + argument + "\". --help lists them all.");
  // A program without a screen has no button to quit it, so it ends after this many frames, enough to reach the menus.
  constexpr int headlessFrames = 600;
  if (!options.picture.empty()) options.headless = true;
  if (options.headless && options.frames == 0) options.frames = headlessFrames;
  return options;
}

}  // namespace app
