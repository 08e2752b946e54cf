#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "client/shell/achievements/offline_challenges.h"
#include "foundation/commands/sequences/sequence_command.h"

namespace game {
struct GameResults;
}

// What a match tells the challenge tracker.

namespace client::match {

class GameOptionsData;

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

// A match has come to its end: keeps what it has scored, and marks the lesson on the playmat, or the challenge if one
// of the `viewers` has won. Where they weren't shown the end, what the results tell is counted as well. Answers the
// names of the achievements that this has completed. They stay to be counted up on their own screen.
std::vector<std::string> RecordEndOfMatch(const GameResults& results, const GameOptionsData& options,
                                          const std::vector<AccountID>& viewers, bool wasShown);

}  // namespace client::match
