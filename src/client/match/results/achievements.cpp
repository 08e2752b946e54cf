#include "client/match/results/achievements.h"

#include <algorithm>

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/achievements/challenge_table.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "game/records/game_messages.h"
#include "game/turn/game_over.h"

namespace client::match {
namespace {

void recordScenario(const KavonMatchHub& hub, bool won) {
  const bool wonAChallenge = won && hub.Options().IsChallenge();
  if (!wonAChallenge && !hub.Options().IsTutorial()) return;
  OfflineChallenges& tracker = OfflineChallenges::Get();
  tracker.MarkChallengeComplete(hub.MatchData()->GetOne<BasicName>().Name());

  const auto isComplete = [&](const std::string& scenario) { return tracker.IsChallengeComplete(scenario); };
  if (wonAChallenge && std::ranges::all_of(MainCampaignScenarios(), isComplete))
    tracker.FireEvent(GeneralEvent{ChallengerEvent, /*playerGained=*/true});
}

bool countsForAchievements(const GameOptionsData& options) {
  return !options.IsTutorial() && !options.IsFriend() && !options.IsPassAndPlay();
}

}  // namespace

KavonAchievements::KavonAchievements(std::vector<ChallengeDefinition> more)
    : OfflineChallenges([&more] {
        std::vector<ChallengeDefinition> all = KavonChallenges();
        all.insert(all.end(), more.begin(), more.end());
        return all;
      }()) {}

bool KavonAchievements::ChallengesActive() const {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  return !hub || !hub->MatchData() || countsForAchievements(hub->Options());
}

DESCRIBE_RECORD(KavonAchievements, void)

Steps<Wait> GeneralEventSequence::executeSequence() {
  if (!OfflineChallenges::Get().IsNewDeed(id)) co_return;
  const AccountID player = GetAttributeValue(TCAttributes::CurrentTurnPlayer, AccountID());
  const bool own = std::ranges::count(KavonMatchHub::Get().LocalPersons(), player) > 0;
  for (const std::string& event : GetAttributeValue(TCAttributes::GeneralEvents, std::vector<std::string>()))
    OfflineChallenges::Get().FireEvent(GeneralEvent{event, own});
  co_return;
}

std::vector<std::string> RecordEndOfMatch(const GameResults& results, const GameOptionsData& options,
                                          const std::vector<AccountID>& viewers, bool wasShown) {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  if (!hub && !countsForAchievements(options)) return {};
  const auto isViewer = [&](const GameResultsEntry& entry) { return std::ranges::count(viewers, entry.accountID) > 0; };
  const auto hasWon = [&](const GameResultsEntry& entry) { return entry.didWin && isViewer(entry); };

  OfflineChallenges& tracker = OfflineChallenges::Get();
  const std::vector<const ChallengeDefinition*> before = tracker.CompletedAchievements();
  if (hub)
    recordScenario(*hub, viewers.empty() || std::ranges::any_of(results.results, hasWon));
  else
    tracker.MatchStarted(results.gameID);
  if (!wasShown) {
    for (const GameResultsEntry& entry : results.results)
      for (const std::string& event : GameOverEventsForPlayer(entry, results))
        tracker.FireEvent(GeneralEvent{event, isViewer(entry)});
  }
  tracker.FireEvent(MatchEndedEvent{});
  tracker.FireEvent(SaveProgressEvent{});
  tracker.TryToSyncProgressWithServer();

  std::vector<std::string> names;
  for (const ChallengeDefinition* completed : tracker.CompletedAchievements())
    if (!std::ranges::count(before, completed)) names.push_back(L::LT("achievement." + completed->Name));
  return names;
}

}  // namespace client::match
