#pragma once

#include <vector>

#include "client/match/sequences/generic_sequence.h"

// Points that come without a step on the board, and the traits of automated opponents: a banner says why.

namespace client::match {

// Whether it changes the points of a player.
bool ChangesScore(const CommandPtr& command);

// The points for roosts, after the animations, and only where the score has changed.
class SkerraEveningScoreSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// The same for the dividends.
class EbblingScoreDividendsSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// The points for the buildings of one kind.
class MechanicalOstrelEveningScoreSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Leaves time to see the new building.
class MechanicalOstrelBuildSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Nothing happens before the banner was seen.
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
