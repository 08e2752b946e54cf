#pragma once

#include <string>
#include <vector>

#include "client/match/sequences/generic_sequence.h"

// Sequences for the change of turns, for the setup, for what the factions do in their phases, and for hints.

namespace client::match {

// Shows whose turn begins. If the previous turn was that of a person at this device, and this one isn't, the camera
// also flies to the whole board.
class PlayerTurnSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Played when a game service announces a turn. Resets the text of the prompt line, which is out of date.
class StartTurnSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

// Plays its inner sequences at the same time. Meanwhile, its other animations play one after another.
class RunParallelSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// Shows all warriors arriving at the same time.
class SetupWarriorsSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// Shows new wood in all clearings at the same time. The animations of one clearing play one after another.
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

// Shows a banner with the decree that has failed, and what that costs. The score changes while the animations play, not
// before them.
class TurmoilSequence final : public KavonGenericSequence {
 public:
  TurmoilSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence);

 private:
  Steps<Wait> executeSequence() override;
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// Shows a flash in the clearing, a banner, all enemies leaving together, and then the new base.
class RevoltSequence final : public KavonGenericSequence {
 public:
  RevoltSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence);

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

// Shows a hint to the player, but only once on this device. The hint counts as seen when it has ended. After that, the
// sequence shows nothing, but still makes its changes to the entity tree.
class OneTimeTutorialActionSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
};

}  // namespace client::match
