/*
 * Scores challenges in two stages. Process() first gathers what a running match earns in
 * TurnProgress, and a save or revert event then adds that sum to the stored progress or drops it.
 * The functions at the end build challenges whose scoreEvent decides how much one event is worth.
 */
#include "client/shell/achievements/challenge_definition.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

#include "foundation/json/json.h"

namespace client::shell {

DESCRIBE_RECORD(ChallengeModel, void, MEMBER(ChallengeID, "ChallengeID"), MEMBER(Progress, "Progress"),
                MEMBER(LastCheckedProgress, "LastCheckedProgress"), MEMBER(LastSyncedProgress, "LastSyncedProgress"))

// Calculates with 64 bits, because `other` may be any number from the network.
void ChallengeModel::CombineProgress(int other) {
  // With Progress 4, LastSyncedProgress 3 and `other` 5, the sum is 2 + 4 = 6. A total below
  // LastSyncedProgress adds 0, so it never takes progress away.
  const std::int64_t sum = std::max<std::int64_t>(0, std::int64_t{other} - LastSyncedProgress) + Progress;
  // The lower bound matters when Progress is behind LastSyncedProgress: with 0, 3 and `other` 5,
  // the sum is 2, but the result is 5.
  Progress = static_cast<int>(std::clamp<std::int64_t>(sum, other, std::numeric_limits<int>::max()));
}

void ChallengeModel::TakeHigher(const ChallengeModel& other) {
  Progress = std::max(Progress, other.Progress);
  LastCheckedProgress = std::max(LastCheckedProgress, other.LastCheckedProgress);
  LastSyncedProgress = std::max(LastSyncedProgress, other.LastSyncedProgress);
}

void ChallengeDefinition::Process(const ChallengeEvent& event) {
  TurnProgress += scoreEvent(event);
  const bool saves = event.As<SaveProgressEvent>();
  if (saves) model.Progress += TurnProgress;
  if (saves || event.As<RevertProgressEvent>()) TurnProgress = 0;
}

ChallengeDefinition GeneralChallenge(int id, std::string generalEvent, int amount) {
  // Copies the name, because generalEvent is moved into Name below. A match returns true, which
  // counts as 1.
  const auto score = [name = generalEvent](const ChallengeEvent& event) {
    const auto* general = event.As<GeneralEvent>();
    return general && general->playerGained && general->generalEvent == name;
  };
  return {.kind = ChallengeDefinition::Kind::Achievement,
          .Name = std::move(generalEvent),
          .Required = amount,
          .scoreEvent = score,
          .model = {.ChallengeID = id}};
}

ChallengeDefinition WinCampaignGame(int id, std::string scenario) {
  // The service counts a won scenario as 2.
  constexpr int scoreOfAWin = 2;
  const auto score = [name = scenario](const ChallengeEvent& event) {
    const auto* game = event.As<CampaignGameFinishedEvent>();
    return game && game->youWon && game->scenario == name ? scoreOfAWin : 0;
  };
  // Required keeps its default of 1, so a single win completes the scenario.
  return {.kind = ChallengeDefinition::Kind::Scenario,
          .Name = std::move(scenario),
          .scoreEvent = score,
          .model = {.ChallengeID = id}};
}

}  // namespace client::shell
