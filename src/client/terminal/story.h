#pragma once

#include <iosfwd>

#include "client/terminal/local_match.h"

namespace client::terminal {

// Tells a match by its game log, line by line as it is written, and then how it has ended.
class Story : public Audience {
 public:
  explicit Story(std::ostream& out) : out(out) {}

  void Hear(const AccountID& to, const MessagePtr& message) override;
  void End(const Outcome& outcome) override;

 private:
  std::ostream& out;
  bool hasLines = false;
};

}  // namespace client::terminal
