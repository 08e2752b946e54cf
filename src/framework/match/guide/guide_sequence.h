#pragma once

#include "client/match/sequences/generic_sequence.h"
#include "framework/match/match.h"

namespace framework::match {

// The sequence in which a ScenarioCutScene shows its cut-scene. Hides the prompt bar first, and the panels while the
// cut-scene plays, so that they don't cover the table.
class GuideSequence final : public KavonGenericSequence {
 public:
  static constexpr const char* Name = "Guide";

  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

}  // namespace framework::match
