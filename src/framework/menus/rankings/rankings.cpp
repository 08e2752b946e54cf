/*
 * Requests the leaderboards and shows them in a dialog. The command runs its queries one after
 * another and leaves each result in its fields, so that the dialog can use what has arrived even
 * if the rest is late. The dialog then fills its lists, scrolls to the user's row and announces
 * newly won points. It may be destroyed during a wait, which is why Show() holds a Ref to itself
 * and checks it before using its members again.
 */
#include "framework/menus/rankings/rankings.h"

#include <algorithm>
#include <memory>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/core/settings/pref_definition.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/menus/friends/leaderboards.h"
#include "client/online/account/account_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/ui/text/rich_text_localizer.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

constexpr int topCount = 20, above = 11, below = 9;

std::vector<DataCompositionPtr> rowsOf(const std::vector<LeaderBoardEntry>& entries) {
  std::vector<DataCompositionPtr> rows;
  for (const LeaderBoardEntry& entry : entries)
    rows.push_back(Compose(BasicName(entry.username),
                           LeaderboardScoreData(entry.rank, entry.score, entry.accountID == AccountProvider::ID())));
  return rows;
}

}  // namespace

void RankingsMenu::GoToChallenges() { Execute(ShowAndUpdateChallengeDialog()); }

Steps<Wait> ShowAndUpdateLeaderboards::execute() {
  const AccountID user = AccountProvider::ID();
  const auto top = std::make_shared<TopLeaderboardsCommand>(topCount);
  co_yield top;
  // Tells an empty leaderboard from a server that can't be reached. It stays false if the time
  // runs out before the first answer.
  isAnswered = top->Status().Succeeded();
  rankings = top->Entries;
  const auto own = std::ranges::find(rankings, user, &LeaderBoardEntry::accountID);
  if (own != rankings.end()) {
    rankingIndex = static_cast<int>(own - rankings.begin());
  } else {
    const auto around = std::make_shared<UserLeaderboardsCommand>(above, below);
    co_yield around;
    // A user ranked below the top 20 has enough players above to fill all 11 requested rows, so
    // their own row has index 11. If the answer is empty, the top list stays.
    rankingIndex = around->Entries.empty() ? 1 : above;
    if (!around->Entries.empty()) rankings = around->Entries;
  }
  const auto friends = std::make_shared<FriendLeaderboardsCommand>(user);
  co_yield friends;
  friendRankings = friends->Entries;
}

Steps<Wait> LeaderboardDialogRenderer::Show() {
  const Ref<LeaderboardDialogRenderer> self = this;
  const auto update = std::make_shared<ShowAndUpdateLeaderboards>();
  co_yield update | WaitingForServer();  // after a timeout, show what has arrived
  if (!self) co_return;
  rankingIndex = update->rankingIndex;
  emptyRemark->SetActive(update->rankings.empty());
  OrThrow(emptyRemark->Find<RichTextLocalizer>())
      .SetLocKey(update->isAnswered ? "leaderboard.none" : "framework.rankings.unreachable");
  rankingsList->SetItems(rowsOf(update->rankings));
  friendsList->SetItems(rowsOf(update->friendRankings));
  co_yield Each(DialogRenderer::Show());
  co_yield NextFrame{};  // until the layout has placed the rows
  if (!self) co_return;
  ChangingTab();
  announcePoints(update->rankings);
}

void LeaderboardDialogRenderer::announcePoints(const std::vector<LeaderBoardEntry>& rankings) const {
  const auto own = std::ranges::find(rankings, AccountProvider::ID(), &LeaderBoardEntry::accountID);
  // Without an own row there is no score to compare, and the remembered one is kept.
  if (!AccountProvider::Token() || own == rankings.end()) return;
  PrefDefinition<int> seen("RankedPointsSeen", -1, PerAccount);
  const int points = static_cast<int>(own->score), before = seen.Get();
  // -1 means that no score is remembered yet, so the first visit announces nothing. A rise from
  // 100 to 120 announces 20. A fall to 90 is stored silently, and a later 95 announces 5.
  if (before >= 0 && points > before)
    toast->Toast(points - before, L::LT("framework.rankings.place", {std::to_string(own->rank)}));
  seen.Set(points);
}

void LeaderboardDialogRenderer::ChangingTab() {
  constexpr float rowHeight = 0.166F;
  constexpr int inSight = 7;
  // The position is 1 at the top and 0 at the bottom. Rows up to index 7 need no scrolling, and
  // each further row takes off 0.166: index 11 gives 0.336, and from index 14 on the result is cut
  // off at 0. An index of -1 stays at the top.
  const float height = 1 - rowHeight * static_cast<float>(std::max(rankingIndex - inSight, 0));
  rankingsScrollRect->SetNormalizedPosition({0, std::max(height, 0.0F)});
}

DESCRIBE_RECORD(RankingsMenu, DialogRenderer, OPERATION(GoToChallenges, "GoToChallenges"))
DESCRIBE_RECORD(LeaderboardDialogRenderer, DialogRenderer, MEMBER(rankingsList, "rankingsList"),
                MEMBER(friendsList, "friendsList"), MEMBER(rankingsScrollRect, "rankingsScrollRect"),
                MEMBER(emptyRemark, "emptyRemark"), MEMBER(toast, "toast"))

}  // namespace framework::menus
