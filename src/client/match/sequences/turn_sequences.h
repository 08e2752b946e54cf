#pragma once

#include <string>
#include <vector>

#include "client/match/sequences/generic_sequence.h"

// The change of turns, and what the factions do in their phases.

namespace client::match {

// Says whose turn begins, while the camera goes where that player last looked.
class PlayerTurnSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// A turn as a game service announces it: what the prompt line says is out of date.
class StartTurnSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Its inner sequences play at the same time, and beside them all else in its order.
class RunParallelSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// All warriors arrive at once.
class SetupWarriorsSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// All clearings get their wood at the same time, each in its own order.
class BirdsongLumberSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

class EscalatedDaylightSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// A banner says which decree has failed and what that costs. The score changes in its turn among the animations.
class TurmoilSequence final : public KavonGenericSequence {
 public:
  TurmoilSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence);

 private:
  Steps<Wait> executeSequence() override;
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// The flash in the clearing, the banner, all enemies leaving at once, and then the base.
class RevoltSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// A hint that plays once on this device. It counts as seen when it begins. Later only what it changes is done.
class OneTimeTutorialActionSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

}  // namespace client::match
