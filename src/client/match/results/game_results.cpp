/*
 * Turns the results of a match into a screen and takes the player there from the playmat.
 * GameResultsCommand waits until the game service is up to date, builds a GameResultsPrompt from
 * the message, records an offline match, and hands showResults() to LeaveMatch(). The prompt ranks
 * the players with RankedSeats() and fixes the title, the team and the ending when it is
 * constructed. Goals and achievements are filled in later. Whatever is needed from the match has
 * to be read before LeaveMatch(), because showResults() goes on without it.
 */
#include "client/match/results/game_results.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <tuple>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/data/template_lookup.h"
#include "client/match/host/exit_match.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/results/achievements.h"
#include "client/match/results/ended_matches.h"
#include "client/match/sequences/watching.h"
#include "client/online/account/account_provider.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/records/game_messages.h"
#include "game/rules/kavon_game_log.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/faction_utils.h"

namespace client::match {
namespace {

// The board is still shown for this long after the step that has won.
constexpr double lastLookSeconds = 1;

// Returns the name of the player. If a computer has taken over the seat of a person who has left, the results of a
// service may still have that person's name. So if the match is on the playmat, this uses the name that is shown there.
std::string nameIn(const GameResultsEntry& entry) {
  const KavonEntities* table = TryMatchEntities();
  const EntityComponent* player = table ? table->GetPlayerByAccount(entry.accountID) : nullptr;
  if (player) return NameOf(*player);
  return entry.playerName ? entry.playerName->DisplayText() : "";
}

std::string factionName(const GameResultsEntry& entry) {
  return L::LT("factionnames." + EnumUtil::ToString(entry.faction));
}

// The row copies `didWin`, so an entry must have its final value before this is called. The
// screens find the parts of a row by their types.
DataCompositionPtr rowOf(const GameResultsEntry& entry) {
  const auto looks = std::make_shared<MutableAttributes>();
  looks->SetAttribute(KavonAttributes::VFXTags, entry.additionalLookupTags);
  MatchResultsScoreData result;
  result.Score = entry.score;
  result.DidWin = entry.didWin;
  result.HideScore = !entry.showScores;
  result.DominanceSuit = entry.dominanceSuit;
  result.CoalitionFaction = entry.coalitionFaction;
  return Compose(BasicName(nameIn(entry)), FactionData(entry.faction),
                 std::make_shared<VFXTagsTemplateLookupData>(looks->GetAttribute(KavonAttributes::VFXTags), looks),
                 result, IDComponent(entry.accountID));
}

// The order of the checks matters: a lesson gets its own title even if nobody has won. A
// cooperative match with just one entry in `winners` gets the title of that faction, not the
// shared one.
std::string titleKey(const std::vector<Factions>& winners, const GameOptionsData& options) {
  if (options.IsTutorial()) return "prompts.gameresults.tutorialcomplete";
  if (winners.empty()) return "prompts.gameresults.nowinner";
  if (winners.size() == 1) return "prompts.gameresults.winner." + EnumUtil::ToString(winners[0]);
  return options.IsCoop ? "prompts.gameresults.cooperativewinner" : "prompts.gameresults.coalitionwinner";
}

// Passes over entries with a coalition faction. The result is empty if no other entry has won by
// dominance, and the constructor of GameResultsPrompt then drops it.
std::string wonByDominance(const std::vector<GameResultsEntry>& results) {
  const auto winner = std::ranges::find_if(results, [](const GameResultsEntry& entry) {
    return entry.wasDominanceWin && entry.coalitionFaction == Factions::Invalid;
  });
  if (winner == results.end()) return {};
  return L::LT(
      winner->dominanceSuit == Suits::Bird ? "prompts.gameresults.dominance.corners" : "prompts.gameresults.dominance",
      {factionName(*winner), LogBuilder::GetSuitString(winner->dominanceSuit)});
}

// A player who ended 4 points below UsualScoreToWin is listed with 4. Those who have reached it
// are left out.
std::string missedByTeam(const std::vector<GameResultsEntry>& results) {
  std::vector<std::string> missing;
  for (const GameResultsEntry& entry : results)
    if (!FactionUtils::IsTickwellFaction(entry.faction) && entry.score < UsualScoreToWin)
      missing.push_back(
          L::LT("prompts.gameresults.missing", {factionName(entry), std::to_string(UsualScoreToWin - entry.score)}));
  // The team can lose with enough points: if both sides reach their goal in the same battle, the side that does so last
  // wins.
  if (missing.empty()) return {};
  return L::LT("prompts.gameresults.teamlost", {std::to_string(UsualScoreToWin), JoinString(missing, ", ")});
}

// Some challenges take all points from players who miss their goal.
bool hasLostPoints(const std::vector<GameResultsEntry>& results, const std::vector<AccountID>& viewers) {
  // A score of exactly 0 is taken as the sign of this, so the caller first checks that a challenge
  // was lost.
  return std::ranges::any_of(results, [&](const GameResultsEntry& entry) {
    return entry.score == 0 && std::ranges::count(viewers, entry.accountID) > 0;
  });
}

void reportOfflineGame(const GameResults& results) {
  AnalyticsOfflineGameResults::NameScoreList players;
  int winner = 0;
  for (const GameResultsEntry& entry : results.results) {
    players.emplace_back(entry.playerName ? entry.playerName->DisplayText() : "", entry.score);
    // Places are counted from 1, and 0 means that nobody has won. If the second and third entries
    // have won, this becomes 2 at the second and then stays.
    if (entry.didWin && winner == 0) winner = static_cast<int>(players.size());
  }
  AnalyticsManager::Log<AnalyticsOfflineGameResults>(std::move(players), winner);
}

Steps<Wait> lastLook() { co_yield RealSeconds{lastLookSeconds}; }

// This still runs when GameResultsCommand has ended, so it shares the ownership of the prompt and
// the message.
Steps<Wait> showResults(std::shared_ptr<GameResultsPrompt> results, std::shared_ptr<const GameResults> message) {
  const GameID game = message->gameID;
  Whereabouts::Arrive(Place::Results);
  RoutineHandle display;
  const Ref<EndedMatches> ended = Finder::TryFind<EndedMatches>();
  // The lambda is a coroutine that uses its captures after it was suspended. It therefore needs a
  // name, so that it lives until the co_yield below has finished.
  const auto changeToResults = [&]() -> Steps<Wait> {
    co_yield KavonChangeScene(KavonSceneNames::Menus, /*forced=*/true);
    display = Execute(DisplayKavonPrompt(KavonModalScope::Menus, results));
    while (!results->TheySeenMe && !display.Ended()) co_yield NextFrame{};
    // Results that were closed before anybody saw them stay unacknowledged, so
    // NextUnacknowledged() can still return them.
    if (ended && results->TheySeenMe) ended->MarkAcknowledged(game);
  };
  co_yield changeToResults() | WithSpinner(KavonModalScope::Curtain, std::make_shared<FlavoredSpinner>("PlaymatOutro"),
                                           /*waitForDisplayed=*/true);
  // The player may still have been tapping on the board when another player won. Such a tap must not close the results,
  // because they can't be opened again.
  co_yield BlockAccidentalTaps() | WithInterruptOnAction([display] { return display.Ended(); });
  while (!display.Ended()) {
    // EndedMatches may record an online match only while this screen is already open, so ask again
    // in each frame until there are names.
    if (ended && results->Achievements.empty()) results->Achievements = ended->AchievementsOf(game);
    co_yield NextFrame{};
  }

  // The results may also have closed because another match has begun.
  const bool isCalledAway = Finder::TryFind<KavonMatchHub>();
  // The message is passed along because EndedMatches clears the stored results of a match that is
  // both counted and acknowledged.
  if (ended && isCalledAway) ended->MarkUnacknowledged(*message);
  auto* menus = Finder::TryFind<IMenuFlows>();
  if (menus && !isCalledAway) co_yield menus->RunPostMatchFlow(results->GameOptions);
}

void recordLocalMatch(GameResultsPrompt& screen, const GameResults& results, const std::vector<AccountID>& viewers) {
  const GameOptionsData& options = *screen.GameOptions;
  const bool wonAChallenge = options.IsChallenge() && !screen.Lost;
  const std::string scenario = wonAChallenge ? KavonMatchHub::Get().MatchData()->GetOne<BasicName>().Name() : "";
  // Ask this before RecordEndOfMatch(), which can complete the challenge. Afterwards a first
  // victory would look like a repeated one.
  const bool isFirst = !OfflineChallenges::Get().IsChallengeComplete(scenario);
  screen.Achievements = RecordEndOfMatch(results, options, viewers);
  const bool byDominance = std::ranges::any_of(results.results, &GameResultsEntry::wasDominanceWin);
  // The new text replaces the ending from the constructor, so it has to be told about a win by
  // dominance.
  if (auto* menus = Finder::TryFind<IMenuFlows>(); menus && wonAChallenge)
    screen.Ending = menus->TextOfVictory(scenario, byDominance, isFirst);
  reportOfflineGame(results);
}

}  // namespace

std::vector<GameResultsEntry> RankedSeats(const GameResults& results) {
  std::vector<GameResultsEntry> ranked = results.results;
  // No faction can be in a match twice, but a service could send any number of players.
  if (ranked.size() > FactionUtils::ReleasedFactions.size()) ranked.resize(FactionUtils::ReleasedFactions.size());
  // Tuples are compared from left to right, and false comes before true. A winner with 30 points
  // has (false, false, -30) and precedes a winner by dominance with (false, true, 0). Players who
  // are equal in all three keep their order.
  std::ranges::stable_sort(ranked, {}, [](const GameResultsEntry& entry) {
    return std::tuple(!entry.didWin, entry.wasDominanceWin, -std::int64_t{entry.score});
  });
  return ranked;
}

// `Lost` starts as true if there are viewers, and the first loop clears it when one of them is
// among the winners.
GameResultsPrompt::GameResultsPrompt(const GameResults& results, std::shared_ptr<const GameOptionsData> options,
                                     const std::vector<AccountID>& viewers)
    : ActionLog(results.actionLog), GameOptions(std::move(options)), Lost(!viewers.empty()) {
  std::vector<GameResultsEntry> ranked = RankedSeats(results);
  std::vector<Factions> winners;
  for (const GameResultsEntry& entry : ranked) {
    if (!entry.didWin) continue;
    winners.push_back(entry.faction);
    if (std::ranges::count(viewers, entry.accountID)) Lost = false;
  }
  // `winners` has just those whom the results call winners. The loop below may mark more
  // opponents, but the title doesn't count them.
  const bool teamLost = GameOptions->IsCoop && (winners.empty() || FactionUtils::IsTickwellFaction(winners[0]));
  for (GameResultsEntry& entry : ranked) {
    const bool isInTeam = GameOptions->IsCoop ? !FactionUtils::IsTickwellFaction(entry.faction) : entry.didWin;
    // All automated opponents are on one side, so they win together.
    entry.didWin |= teamLost && !winners.empty() && !isInTeam;
    PlayerData.push_back(rowOf(entry));
    // Team shares the pointer with PlayerData. The results screen compares these pointers to leave
    // out the single rows of the members.
    if (isInTeam) Team.push_back(PlayerData.back());
  }
  // A single winner is no team and keeps an ordinary row.
  if (Team.size() < 2) Team.clear();

  PromptData = Compose(BasicName(L::LT(titleKey(winners, *GameOptions))));
  for (const Factions winner : winners) PromptData->Add<FactionData>(winner);
  if (winners.empty() && !ranked.empty()) PromptData->Add<FactionData>(ranked[0].faction);

  std::vector<std::string> endings = {wonByDominance(ranked)};
  if (teamLost && !Team.empty()) endings.push_back(missedByTeam(ranked));
  if (Lost && GameOptions->IsChallenge() && hasLostPoints(ranked, viewers))
    endings.push_back(L::LT("prompts.gameresults.goalmissed"));
  // An empty text would leave a stray space in the joined ending.
  std::erase(endings, "");
  Ending = JoinString(endings, " ");
}

Steps<Wait> GameResultsCommand::execute() {
  // `host` stays empty for stored results, so they never delete the saved game of another match
  // that is on the playmat.
  if (const Ref<VarneMatch> host = storedOptions ? nullptr : Finder::TryFind<VarneMatch>()) {
    // The game service may still refuse the move that has ended the match.
    if (!host->ServiceIsUpToDate())
      co_yield Until{[host] { return !host || host->ServiceIsUpToDate() || host->Leaving(); }};
    // The wait also ends when the host is gone or the player leaves. Nothing is recorded or shown
    // then.
    if (!host || host->Leaving()) co_return;
    host->DeleteSaveGame();
  }
  // Nothing below suspends this command, so the plain pointer is only used while the match is
  // still there.
  const auto* hub = storedOptions ? nullptr : Finder::TryFind<KavonMatchHub>();
  const auto options =
      hub ? Shared(hub->Options())
          : std::make_shared<GameOptionsData>(storedOptions.value_or(OrderedMap<std::string, std::string>()));
  const std::vector<AccountID> viewers = hub ? hub->LocalPersons() : std::vector{AccountProvider::ID()};
  const auto results = std::make_shared<GameResultsPrompt>(*message, options, viewers);
  // The goals are read from the playmat, so this can't wait until the results are shown.
  if (hub && options->IsTutorial()) results->Goals = ObjectivesOf(*MatchEntities().Playmat());
  // If recording fails, the player must still get from the playmat to the results.
  if (options->IsOfflineMatch()) CatchAndLog([&] { recordLocalMatch(*results, *message, viewers); });
  Steps<Wait> showing = showResults(results, message);
  LeaveMatch(hub ? GoOnAfter(lastLook(), std::move(showing)) : std::move(showing));
}

}  // namespace client::match
