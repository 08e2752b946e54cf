#pragma once

#include <algorithm>
#include <string_view>

#include "platform/app.h"

namespace app {

// What the command line says to either program. A picture needs no window.
inline platform::Options ReadCommandLine(int argc, char** argv) {
  auto options = platform::Options::FromCommandLine(argc, argv);
  // Every user of the machine can read it, as long as the program runs: addresses and tokens are keys.
  for (int i = 1; i < argc; ++i) {
    const std::string_view argument = argv[i];
    const bool isSecret = argument.starts_with("--link=") || argument.starts_with("--token=");
    if (isSecret || std::string_view(argv[i - 1]) == "-t") std::ranges::fill_n(argv[i], std::ssize(argument), '\0');
  }
  // Nobody can tell a program without a screen to quit. These are enough to reach the menus.
  constexpr int headlessFrames = 600;
  if (!options.picture.empty()) options.headless = true;
  if (options.headless && options.frames == 0) options.frames = headlessFrames;
  return options;
}

}  // namespace app
