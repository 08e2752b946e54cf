#pragma once

#include <iosfwd>
#include <optional>

#include "client/terminal/local_match.h"

namespace client::terminal {

// Prints the game log of a match, line by line as it is written, and then the result.
class Story : public Audience {
 public:
  // `seed` is empty for a resumed match, because no seed would repeat it.
  Story(std::ostream& out, std::optional<int> seed) : out(out), seed(seed) {}

  void Begin(const KavonMatch& match) override;
  void Hear(const AccountID& to, const MessagePtr& message) override;
  void End(const Outcome& outcome) override;

 private:
  std::ostream& out;
  std::optional<int> seed;
  bool hasLines = false;
};

}  // namespace client::terminal
