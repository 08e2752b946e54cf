/*
 * Turns what happens in a match into progress on the offline achievements. During play,
 * GeneralEventSequence fires the events that it carries. At the end, RecordEndOfMatch() reports
 * the placement to the scoreboard and fires what is still to be counted: the events of unplayed
 * messages if there is a match hub, or else events derived from the results. It returns the names
 * of the achievements completed by this.
 */
#include "client/match/results/achievements.h"

#include <algorithm>
#include <ranges>
#include <string_view>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/results/game_results.h"
#include "client/online/web/scoreboard_events.h"
#include "client/shell/achievements/challenge_table.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/sequence_messages.h"
#include "game/records/game_messages.h"
#include "game/turn/game_over.h"

namespace client::match {
namespace {

constexpr std::string_view deedSequence = "GeneralEvent";
// Limits for the achievement events in one message, and in all messages that have yet to be shown. The rules hardly
// ever report more.
constexpr std::size_t mostDeedsAtATime = 10, mostDeedsInAll = 100;

// Returns the achievement events that the sequence reports, or an empty list if they were already counted.
std::vector<GeneralEvent> newDeeds(const SequenceID& sequence, const IHasAttributes& told) {
  // The same sequence can be met when it is played and when the unplayed messages are collected,
  // so its ID is checked before its events are handed on.
  if (!OfflineChallenges::Get().IsNewDeed(sequence)) return {};
  const AccountID player = told.GetAttributeValue(TCAttributes::CurrentTurnPlayer, AccountID());
  // The events count as gained by the user's side if the player whose turn it is plays on this
  // device.
  const bool own = std::ranges::count(KavonMatchHub::Get().LocalPersons(), player) > 0;
  const std::vector<std::string> names =
      told.GetAttributeValue(TCAttributes::GeneralEvents, std::vector<std::string>());
  std::vector<GeneralEvent> deeds;
  for (const std::string& name : names | std::views::take(mostDeedsAtATime)) deeds.push_back({name, own});
  return deeds;
}

// A match can end while messages still wait to be played. Their events are collected here, so that
// the achievements they complete are among the names returned for this match.
std::vector<GeneralEvent> deedsYetToBeShown() {
  std::vector<GeneralEvent> all;
  for (const GameMessagePtr& message : Finder::FindOrThrow<KavonMatchMessageConsumer>().Unplayed()) {
    const auto start = std::dynamic_pointer_cast<StartSequence>(Unwrapped(message));
    // The total is checked before a message is added, not while its events are. With 99 events
    // collected, one more message can bring them to 109.
    if (!start || start->name != deedSequence || !start->attributes || all.size() >= mostDeedsInAll) continue;
    const std::vector<GeneralEvent> deeds = newDeeds(start->sequenceID, *start->attributes);
    all.insert(all.end(), deeds.begin(), deeds.end());
  }
  return all;
}

void recordScenario(const KavonMatchHub& hub, bool won) {
  const bool wonAChallenge = won && hub.Options().IsChallenge();
  // Only offline matches are recorded. A challenge has to be won, while a tutorial counts however
  // it ended.
  if (!hub.Options().IsOfflineMatch() || (!wonAChallenge && !hub.Options().IsTutorial())) return;
  OfflineChallenges& tracker = OfflineChallenges::Get();
  // The scenario is marked before the campaign is checked, so that the win that completes the
  // campaign already counts as part of it.
  tracker.MarkChallengeComplete(hub.MatchData()->GetOne<BasicName>().Name());

  const auto isComplete = [&](const std::string& scenario) { return tracker.IsChallengeComplete(scenario); };
  if (wonAChallenge && std::ranges::all_of(MainCampaignScenarios(), isComplete))
    tracker.FireEvent(GeneralEvent{ChallengerEvent, /*playerGained=*/true});
}

// Returns whether `viewer` is another person who plays on the user's device. The user has seat 0, and the others have
// seats 1 to 3.
bool isFriendOfUser(AccountID viewer) {
  return viewer == AccountAtSeat(1) || viewer == AccountAtSeat(2) || viewer == AccountAtSeat(3);
}

// Returns the user's points for the scoreboard: for a win as many as there are players, and one less for each place
// below the first.
int placementIn(const std::vector<GameResultsEntry>& ranked, const std::vector<AccountID>& viewers) {
  const auto own = std::ranges::find_if(ranked, [&](const GameResultsEntry& entry) {
    return std::ranges::count(viewers, entry.accountID) > 0 && !isFriendOfUser(entry.accountID);
  });
  // With four players, a win gives 4 at whatever place it is ranked. Without a win, the second
  // place gives 3 and the last gives 1. If the user isn't in the list, `own` is the end and the
  // result is 0.
  return static_cast<int>(own != ranked.end() && own->didWin ? std::ssize(ranked) : ranked.end() - own);
}

bool countsForAchievements(const GameOptionsData& options) {
  return !options.IsTutorial() && !options.IsFriend() && !options.IsPassAndPlay();
}

}  // namespace

// The base class takes the complete list in its constructor, so a lambda called on the spot joins
// the built-in challenges and the additional ones first.
KavonAchievements::KavonAchievements(std::vector<ChallengeDefinition> more)
    : OfflineChallenges([&more] {
        std::vector<ChallengeDefinition> all = KavonChallenges();
        all.insert(all.end(), more.begin(), more.end());
        return all;
      }()) {}

// Without a hub or its match data there are no options to judge by, and challenges count as
// active.
bool KavonAchievements::ChallengesActive() const {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  return !hub || !hub->MatchData() || countsForAchievements(hub->Options());
}

DESCRIBE_RECORD(KavonAchievements, void)

Steps<Wait> GeneralEventSequence::executeSequence() {
  // Nothing is waited for, so the sequence is over as soon as its events are fired. The co_return
  // is what makes this function a coroutine.
  OfflineChallenges::Get().FireEvents(newDeeds(id, *this));
  co_return;
}

std::vector<std::string> RecordEndOfMatch(const GameResults& results, const GameOptionsData& options,
                                          const std::vector<AccountID>& viewers) {
  const std::vector<GameResultsEntry> ranked = RankedSeats(results);
  // This comes before the return below, so matches that don't count for achievements are still
  // reported to the scoreboard.
  Execute(std::make_shared<RecordScoreboardEvent>("match", placementIn(ranked, viewers), Prefs().LastAccount.Get(),
                                                  Prefs().PlatformScoreboardURL.Get(),
                                                  std::string(KavonConstants::PlatformClient), /*flushWhenDone=*/true));

  const auto* hub = Finder::TryFind<KavonMatchHub>();
  // The options end the function only if there is no hub. With one, a tutorial must get as far as
  // recordScenario(), which marks it complete.
  if (!hub && !countsForAchievements(options)) return {};
  const auto isViewer = [&](const GameResultsEntry& entry) { return std::ranges::count(viewers, entry.accountID) > 0; };
  const auto hasWon = [&](const GameResultsEntry& entry) { return entry.didWin && isViewer(entry); };

  OfflineChallenges& tracker = OfflineChallenges::Get();
  // Taken before any event is fired, because the new achievements are found at the end by
  // comparison with this list. The comparison is by address, not by name.
  const std::vector<const ChallengeDefinition*> before = tracker.CompletedAchievements();
  if (hub) {
    // An empty list of viewers counts as a win, because hasWon could not be true for any entry
    // then.
    recordScenario(*hub, viewers.empty() || std::ranges::any_of(results.results, hasWon));
    tracker.FireEvents(deedsYetToBeShown());
  } else {
    // Without a hub, the events come from the results alone. The tracker is told of the game
    // first, and then gets the events of all seats, marked by whether the seat belongs to a
    // viewer.
    tracker.MatchStarted(results.gameID);
    std::vector<GeneralEvent> deeds;
    for (const GameResultsEntry& entry : ranked)
      for (std::string& event : GameOverEventsForPlayer(entry, results))
        deeds.push_back({std::move(event), isViewer(entry)});
    tracker.FireEvents(deeds);
  }
  // The end of the match is fired after its events, and saving and syncing come last, so that they
  // follow all the progress made in this match.
  tracker.FireEvent(MatchEndedEvent{});
  tracker.FireEvent(SaveProgressEvent{});
  tracker.TryToSyncProgressWithServer();

  std::vector<std::string> names;
  for (const ChallengeDefinition* completed : tracker.CompletedAchievements())
    if (!std::ranges::count(before, completed)) names.push_back(L::LT("achievement." + completed->Name));
  return names;
}

}  // namespace client::match
