#pragma once

#include <iosfwd>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "client/terminal/room.h"
#include "client/terminal/system.h"

// Vorn without a screen. It plays whole matches on a simulated clock, so that waiting takes no time. It prints them as
// a story, as a table of results, or as the match's own messages, so that any program can be a player.
namespace client::terminal {

struct Streams {
  std::istream& in;
  std::ostream& out;
  std::ostream& error;
};

// Thrown if the program can't do what the user has asked for. The text is a single line for the user.
struct Refusal : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Writes a line to the error stream. Only the beginning and the end of a long text are kept, because it may quote input
// of any length.
void Complain(std::ostream& error, std::string_view text);

enum ExitCode { Done = 0, Failed = 1, Refused = 2 };

// Does what the arguments ask for. Call ai::RegisterAI() first. Run() creates a runtime::Loop for each match, so no
// other Loop may exist.
ExitCode Run(std::span<const std::string> arguments, Streams streams, const System& system);

}  // namespace client::terminal
