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

// Tracks the achievements of this game. Nothing counts towards them in a lesson, among friends, or at a shared device.
class KavonAchievements : public OfflineChallenges {
 public:
  // `more` are achievements that the program has besides those of the game.
  explicit KavonAchievements(std::vector<ChallengeDefinition> more = {});

  bool ChallengesActive() const override;

  RECORD(KavonAchievements);
};

// Counts what a player has done for an achievement, as the rules report it. Shows nothing.
class GeneralEventSequence final : public SequenceCommand {
 public:
  GeneralEventSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

 private:
  Steps<Wait> executeSequence() override;
};

// Makes a match count towards achievements and leaderboards. Call this only once for each match. For matches at the
// game service, EndedMatches does so.
//
// If the match is still open, its last moves count even if they haven't been shown yet. A lesson then counts as
// completed, and a challenge does if one of the `viewers` has won or there are none. If the match isn't open any more,
// only what the results contain counts.
//
// Returns the names of the achievements that this has completed. The achievements screen marks them as new when the
// player next opens it.
std::vector<std::string> RecordEndOfMatch(const GameResults& results, const GameOptionsData& options,
                                          const std::vector<AccountID>& viewers);

}  // namespace client::match
