#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "client/shell/achievements/offline_challenges.h"
#include "foundation/commands/sequences/sequence_command.h"

// What a match tells the challenge tracker.

namespace client::match {

// The tracker of this game. Nothing counts towards achievements in a lesson, among friends, or at a shared device.
class KavonAchievements : public OfflineChallenges {
 public:
  // A program may have `more` than the game.
  explicit KavonAchievements(std::vector<ChallengeDefinition> more = {});

  bool ChallengesActive() const override;

  RECORD(KavonAchievements);
};

// Shows nothing: the rules tell what a player has done for an achievement.
class GeneralEventSequence final : public SequenceCommand {
 public:
  GeneralEventSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

 private:
  Steps<Wait> executeSequence() override;
};

// The match on the playmat, if there is one, has come to its end: keeps what it has scored, and marks its lesson, or
// its challenge if the person has won. Answers the names of the achievements that this has completed. They stay to be
// counted up on their own screen.
std::vector<std::string> RecordEndOfMatch(bool won);

}  // namespace client::match
