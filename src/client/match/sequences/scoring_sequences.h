#pragma once

#include <vector>

#include "client/match/sequences/generic_sequence.h"

// Sequences that play when a player scores without an action on the board, or when an automated opponent builds or uses
// a trait. Most show a banner with the reason.

namespace client::match {

// Returns whether the command changes the points of a player.
bool ChangesScore(const CommandPtr& command);

// Plays its animations, then shows the points for roosts if the score has changed.
class SkerraEveningScoreSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// Plays its animations, then shows the points for dividends if the score has changed.
class EbblingScoreDividendsSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// Shows the points for the buildings of one type.
class MechanicalOstrelEveningScoreSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Ends with a pause, to leave time to see the new building.
class MechanicalOstrelBuildSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Shows a banner, and plays the animations only after it has been seen.
class ElectricSkerraRelentlessSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

class ElectricSkerraWarTaxSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

}  // namespace client::match
