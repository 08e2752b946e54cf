#pragma once

#include <iosfwd>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "client/terminal/room.h"
#include "client/terminal/system.h"

// Vorn without a screen: it plays whole matches on a clock that costs no time, and tells them as a story, as a table of
// results, or in the match's own messages, so that any program can be a player.
namespace client::terminal {

struct Streams {
  std::istream& in;
  std::ostream& out;
  std::ostream& error;
};

// What the program can't do as it was asked. The text is one line for the person who asked.
struct Refusal : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Writes a line to the error stream. It may quote input of any length, of which only the beginning and the end are
// kept.
void Complain(std::ostream& error, std::string_view text);

enum ExitCode { Done = 0, Failed = 1, Refused = 2 };

// Does what the arguments ask for. The game and its computer players must be registered, and no loop may exist.
ExitCode Run(std::span<const std::string> arguments, Streams streams, const System& system);

}  // namespace client::terminal
