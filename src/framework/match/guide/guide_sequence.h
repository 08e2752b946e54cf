#pragma once

#include "client/match/sequences/generic_sequence.h"
#include "framework/match/match.h"

namespace framework::match {

// What the Guide shows between two questions. Nothing else is on the screen meanwhile: the prompt bar goes first, and
// the panels are hidden while a cut-scene plays.
class GuideSequence final : public KavonGenericSequence {
 public:
  static constexpr const char* Name = "Guide";

  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

}  // namespace framework::match
