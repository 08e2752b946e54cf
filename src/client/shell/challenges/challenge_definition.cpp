/*
 * Counts what the player achieves during a match and merges totals from elsewhere. Process()
 * gathers gains in TurnProgress, and only a SaveProgressEvent moves them to the stored model, so a
 * reverted match leaves no trace there.
 */
#include "client/shell/challenges/challenge_definition.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

#include "foundation/json/json.h"

namespace client::shell {

DESCRIBE_RECORD(ChallengeModel, void, MEMBER(ChallengeID, "ChallengeID"), MEMBER(Progress, "Progress"),
                MEMBER(LastCheckedProgress, "LastCheckedProgress"), MEMBER(LastSyncedProgress, "LastSyncedProgress"))

// The other total may come from the network, and be any number.
void ChallengeModel::CombineProgress(int other) {
  // With Progress 5, LastSyncedProgress 3 and another total of 7, the gain of 4 makes 9; a total
  // of 2 gains nothing and leaves 5. The sum needs 64 bits because it can exceed an int before it
  // is clamped. LastSyncedProgress isn't changed here, so the same total passed twice would add
  // its gain twice.
  const std::int64_t sum = std::max<std::int64_t>(0, std::int64_t{other} - LastSyncedProgress) + Progress;
  Progress = static_cast<int>(std::clamp<std::int64_t>(sum, other, std::numeric_limits<int>::max()));
}

void ChallengeDefinition::Process(const ChallengeEvent& event) {
  // The service counts a won scenario so.
  constexpr int scoreOfAWin = 2;

  if (const auto* general = std::get_if<GeneralEvent>(&event)) {
    if (kind == Kind::Achievement && general->playerGained && general->generalEvent == Name) ++TurnProgress;
  } else if (const auto* game = std::get_if<CampaignGameFinishedEvent>(&event)) {
    if (kind == Kind::Scenario && game->youWon && game->scenario == Name) TurnProgress += scoreOfAWin;
  } else {
    if (std::holds_alternative<SaveProgressEvent>(event)) model.Progress += TurnProgress;
    TurnProgress = 0;
  }
}

ChallengeDefinition GeneralChallenge(int id, std::string generalEvent, int amount) {
  return {.kind = ChallengeDefinition::Kind::Achievement,
          .Name = std::move(generalEvent),
          .Required = amount,
          .model = {.ChallengeID = id}};
}

// Required keeps its default of 1, so a single saved win, which adds 2, completes the challenge.
ChallengeDefinition WinCampaignGame(int id, std::string scenario) {
  return {.kind = ChallengeDefinition::Kind::Scenario, .Name = std::move(scenario), .model = {.ChallengeID = id}};
}

}  // namespace client::shell
