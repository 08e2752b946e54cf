#include "client/menus/friends/leaderboards.h"

#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/menus/account/form.h"
#include "client/menus/account/login.h"
#include "client/menus/friends/friend_codes.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/scoreboard.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

std::vector<AccountID> friendsInRoster() {
  std::vector<AccountID> accounts;
  for (const RosterEntryPtr& entry : PlatformProvider::Find().Friends.All())
    if (const AccountID account = AccountIDOf(entry->accountID)) accounts.push_back(account);
  return accounts;
}

std::set<AccountID> asSet(const std::vector<AccountID>& accounts) { return {accounts.begin(), accounts.end()}; }

// Returns the entries in the order in which they come, but nobody twice.
std::vector<ScoreboardEntry> entriesOf(std::initializer_list<const FetchScoreboard*> fetches) {
  std::vector<ScoreboardEntry> entries;
  std::set<std::pair<int, std::string>> listed;
  for (const FetchScoreboard* fetch : fetches) {
    if (!fetch->Scoreboard()) continue;
    for (const ScoreboardEntry& entry : fetch->Scoreboard()->scores) {
      // A service may number players with equal points anew in each answer. Several players can have the same name, but
      // not with the same friend code.
      const bool isUnique = StripFriendCode(entry.screenname) != entry.screenname;
      if (listed.emplace(isUnique ? 0 : entry.rank, entry.screenname).second) entries.push_back(entry);
    }
  }
  return entries;
}

// Returns the user's name as the scoreboard has it. Scoreboards contain no account ids, and some leave out the friend
// codes. A name without a code counts as the user's only if it occurs once.
std::string ownNameIn(const std::vector<ScoreboardEntry>& entries) {
  const auto count = [&](const std::string& name) {
    return std::ranges::count(entries, name, &ScoreboardEntry::screenname);
  };
  const std::string own = AccountProvider::Username(), bare = StripFriendCode(own);
  return count(own) == 0 && count(bare) == 1 ? bare : own;
}

// A player with as many points as the one before gets the same rank.
std::vector<DataCompositionPtr> rowsOf(const std::vector<ScoreboardEntry>& entries) {
  FriendCodes codes;
  for (const ScoreboardEntry& entry : entries) codes.Add(entry.screenname);
  const std::string own = ownNameIn(entries);
  std::vector<DataCompositionPtr> rows;
  for (const ScoreboardEntry& entry : entries) {
    const auto* before = rows.empty() ? nullptr : &rows.back()->GetOne<LeaderboardScoreData>();
    const int place = before && before->Points == entry.score ? before->Rank : entry.rank;
    rows.push_back(Compose(BasicName(StripFriendCode(entry.screenname) + codes.Of(entry.screenname)),
                           LeaderboardScoreData(place, entry.score, entry.screenname == own)));
  }
  return rows;
}

std::shared_ptr<LoadLeaderboards> loadUsualBoards() {
  return std::make_shared<LoadLeaderboards>(KavonConstants::TopLeaderboardCount, KavonConstants::NearLeaderboardCount);
}

}  // namespace

struct LoadLeaderboards::Fetches {
  std::shared_ptr<FetchScoreboard> top, around, friends;

  Leaderboard Board() const {
    return {rowsOf(entriesOf({top.get(), around.get()})), rowsOf(entriesOf({friends.get()}))};
  }
};

LoadLeaderboards::Fetches LoadLeaderboards::ask(const std::string& client, const std::vector<AccountID>& circle) const {
  const auto fetch = [&](ScoreboardQuery query) {
    query.url = Prefs().PlatformScoreboardURL.Get();
    query.client = client;
    return std::make_shared<FetchScoreboard>(std::move(query));
  };
  return {.top = fetch({.number = topRankCount}),
          .around = fetch({.number = relativeRankCount, .relativeTo = AccountProvider::ID()}),
          .friends = fetch({.number = topRankCount, .friends = circle})};
}

Steps<Wait> LoadLeaderboards::execute() {
  std::vector<AccountID> circle = friendsInRoster();
  Data.Friends = asSet(circle);
  circle.push_back(AccountProvider::ID());

  const Fetches game = ask(std::string(KavonConstants::PlatformClient), circle), all = ask("", circle);
  co_yield Parallel({game.top, game.friends, game.around, all.top, all.friends, all.around});
  // It isn't a failure if the ranks around the player are missing, because the tables are only shorter without them.
  for (const auto& each : {game.top, game.friends, all.top, all.friends})
    if (each->Status().Failed()) status = each->Status();
  Data.ThisGame = game.Board();
  Data.AllGames = all.Board();
}

Steps<Wait> RunLeaderboardFlow() {
  const auto load = loadUsualBoards();
  const FailablePtr ready = std::make_shared<LoginIfNeeded>() |
                            ThenMaybe(RequireService(Prefs().PlatformScoreboardURL)) |
                            ThenMaybe(load | WaitingForServer() | OrShowError("dialogmessages.leaderboard.failure"));
  co_yield ready;
  if (ready->Status().Failed()) co_return;

  const DataCompositionPtr data = Titled("leaderboard.title");
  data->Add<LeaderboardsData>(load->Data);
  co_yield DisplayKavonPrompt(
      KavonModalScope::MenusModals,
      std::make_shared<FlavoredDismissablePrompt>(data, std::vector<std::string>{PromptFlavors::Leaderboard}));
}

void LeaderboardPromptBehaviour::initialize() {
  boards = &prompt->PromptData->GetOne<LeaderboardsData>();
  listening = PlatformProvider::Find().Friends.OnUpdated.Listen([this] { followRoster(); });
  show();
  // Right after a sign-in, the list of friends may have arrived while the boards were being fetched.
  followRoster();
}

void LeaderboardPromptBehaviour::show() {
  const Leaderboard& board = allGamesToggle->IsOn() ? boards->AllGames : boards->ThisGame;
  const std::vector<DataCompositionPtr>& shown = friendsToggle->IsOn() ? board.FriendRanks : board.AllRanks;
  noScores->SetActive(shown.empty());
  rows->SetItems(shown);
}

void LeaderboardPromptBehaviour::followRoster() {
  if (reloading.Ended() && !prompt->Resolved()) reloading = Start(reload());
}

Steps<Wait> LeaderboardPromptBehaviour::reload() {
  // The boards are only loaded again if a friend was added or removed. This function is also called when a friend goes
  // online or offline, but then the boards stay the same.
  while (boards->Friends != asSet(friendsInRoster())) {
    const auto load = loadUsualBoards();
    const FailablePtr loading = load | WaitingForServer();
    co_yield loading;
    if (loading->Status().Failed()) co_return;
    boards->ThisGame = std::move(load->Data.ThisGame);
    boards->AllGames = std::move(load->Data.AllGames);
    boards->Friends = std::move(load->Data.Friends);
    show();
  }
}

void LeaderboardPromptBehaviour::Event_Toggle() {
  list->SetNormalizedPosition(vec2(1));
  show();
}

void LeaderboardPromptBehaviour::Event_Back() {
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Leaderboards", "Landing");
  prompt->Dismiss();
}

void LeaderboardRankRenderer::modelChanged() {
  rank->SetText(std::to_string(Model()->Rank));
  name->SetText(Data()->GetOne<NameLookup>().Name());
  score->SetText(fmt::to_string(Model()->Points));
  highlight->SetActive(Model()->IsLocalPlayer);
}

DESCRIBE_RECORD(LeaderboardPromptBehaviour, void, MEMBER(list, "list"), MEMBER(rows, "rows"),
                MEMBER(friendsToggle, "friendsToggle"), MEMBER(allGamesToggle, "allGamesToggle"),
                MEMBER(noScores, "noScores"), OPERATION(Event_Toggle, "Event_Toggle"),
                OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(LeaderboardRankRenderer, void, MEMBER(rank, "rank"), MEMBER(name, "name"), MEMBER(score, "score"),
                MEMBER(highlight, "highlight"))

}  // namespace client::menus
