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

// What a match counts for: achievements, lessons and challenges, and points for the leaderboards.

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

// A match counts, once: see EndedMatches for those at the game service. On the playmat that includes what the `viewers`
// have yet to be shown, and its lesson, or its challenge if one of them has won; without one, it is what the results
// tell. Answers the names of the achievements that this has completed. They stay to be counted up on their own screen.
std::vector<std::string> RecordEndOfMatch(const GameResults& results, const GameOptionsData& options,
                                          const std::vector<AccountID>& viewers);

}  // namespace client::match
