#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/menus/menus.h"

namespace client::menus {

// Creates the console, a tool for debugging. It shows the log, and has a line for commands, preferences and entries of
// the configuration. It persists between scenes, and opens with the back quote key. It opens by itself only if
// "DisableBugManager" is false.
void SetUpConsole();

// The program's argument that lets the console also change the player's own data.
inline constexpr std::string_view DeveloperArgument = "--developer";

// A command of the console.
struct ConsoleWord {
  std::string_view word;
  // The argument that has to follow the word, such as "ID TEXT", or empty.
  std::string_view argument;
  std::string_view help;
  std::function<void(const std::string& argument)> run;
  // Only works with DeveloperArgument, because it changes the player's own data.
  bool forDevelopers = false;
};

// A component that adds commands to the console. It must be on the console's object or on a child of it. If several
// commands match the line that the user has entered, the first one is used.
class IConsoleWords {
 public:
  virtual ~IConsoleWords() = default;
  virtual std::vector<ConsoleWord> Words() = 0;
};

}  // namespace client::menus
