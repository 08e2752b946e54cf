#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/menus/menus.h"

namespace client::menus {

// The console, for whoever looks for a fault: the log, and a line that takes words, a preference or an entry of the
// configuration. It persists, opens with the back quote key, and never by itself unless "DisableBugManager" is false.
void SetUpConsole();

// A program that was started with it lets the console also change what is the player's.
inline constexpr std::string_view DeveloperArgument = "--developer";

struct ConsoleWord {
  std::string_view word;
  // What has to follow it, such as "ID TEXT"; empty: nothing.
  std::string_view argument;
  std::string_view help;
  std::function<void(const std::string& argument)> run;
  // It changes what is the player's.
  bool forDevelopers = false;
};

// A component on the console's object or below it. Of all words that fit a line, the first is meant.
class IConsoleWords {
 public:
  virtual ~IConsoleWords() = default;
  virtual std::vector<ConsoleWord> Words() = 0;
};

}  // namespace client::menus
