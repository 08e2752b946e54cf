#pragma once

#include <iosfwd>
#include <optional>

#include "client/terminal/local_match.h"

namespace client::terminal {

// Tells a match by its game log, line by line as it is written, and then how it has ended.
class Story : public Audience {
 public:
  // A resumed match has no seed that would tell it again.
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
