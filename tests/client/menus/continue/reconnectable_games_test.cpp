/*
 * Feeds hand-made service entries to ReconnectableGamesData and ReconnectableGame and checks what
 * the player would see of them: the order of the matches, whose turn is marked, how unreadable
 * values are treated and how many rows are kept. The fixture builds the entries and reads the
 * names back from the rows. An entry gets a new game ID when it is made, so copying one is how a
 * test lists the same match twice.
 */
#include "client/menus/continue/reconnectable_games.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/core/data/most_listed.h"

namespace client::menus {
namespace {

using testing::ElementsAre;

class ReconnectableGames : public testing::Test {
 protected:
  SaveMetaData Entry(std::string name, std::int64_t createdAt, AccountID active) const {
    return {.gameID = GameID::New(),
            .names = {{ada, "Ada"}, {bob, "Bob"}, {AccountID::Empty, "Computer"}},
            .activePlayer = active,
            .createdAt = createdAt,
            .gameName = std::move(name)};
  }
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const DataCompositionPtr& row : data.Games())
      names.push_back(row->GetOne<ReconnectableGameData>().Game.GameName);
    return names;
  }

  const AccountID ada = AccountID::New(), bob = AccountID::New();
  ReconnectableGamesData data;
};

TEST_F(ReconnectableGames, OwnTurnsComeFirstAndFollowTheService) {
  // Ada is awaited in "old" and "new", so these two lead, the later one first. "newest" comes last
  // although it was created last, since Bob is awaited there.
  std::vector entries{Entry("old", 1, ada), Entry("newest", 3, bob), Entry("new", 2, ada)};
  data.UpdateWith(entries, ada);
  EXPECT_THAT(Names(), ElementsAre("new", "old", "newest"));
  EXPECT_EQ(data.OwnTurnCount(), 2u);

  const std::uint64_t version = data.Version();
  // The copy has the game ID of entries[0], so the rows stay as they were and the version must not
  // move.
  entries.push_back(entries[0]);
  data.UpdateWith(entries, ada);
  EXPECT_EQ(data.Version(), version) << "A game that is listed twice is no news";

  entries[1].activePlayer = ada;
  // Results end the wait for Ada, although she is still the active player of "new". It drops below
  // both matches in which she is asked.
  entries[2].gameResults = "{}";
  data.UpdateWith(entries, ada);
  EXPECT_THAT(Names(), ElementsAre("newest", "old", "new"));

  data.Remove(entries[1].gameID);
  // The removed match is listed by the service once more, yet it stays away: Remove outlasts the
  // next update.
  data.UpdateWith({entries[1], entries[2]}, ada);
  EXPECT_THAT(Names(), ElementsAre("new"));
  EXPECT_EQ(data.OwnTurnCount(), 0u);
}

TEST_F(ReconnectableGames, AGameWaitsForThoseWhoAreAskedOrElseForTheActivePlayer) {
  // Names are joined in the order of the seats, not in the order asked, so {bob, ada} gives
  // "AdaBob". The computer's account is AccountID::Empty, and an empty active player must not mark
  // it.
  const struct {
    AccountID active;
    std::vector<AccountID> asked;
    const char* results;
    std::string marked;
    bool isAdasTurn;
  } cases[] = {
      {ada, {}, "", "Ada", true},  {ada, {bob}, "", "Bob", true},         {bob, {bob, ada}, "", "AdaBob", true},
      {bob, {}, "", "Bob", false}, {AccountID::Empty, {}, "", "", false}, {ada, {ada}, "{}", "", false}};
  for (const auto& each : cases) {
    SaveMetaData entry = Entry("", 0, each.active);
    entry.selectionPlayers = each.asked;
    entry.gameResults = each.results;
    const ReconnectableGame game(entry, ada);
    std::string marked;
    for (const auto& player : game.Players) marked += player.isCurrent ? player.name : "";
    EXPECT_EQ(marked, each.marked);
    EXPECT_EQ(game.IsOwnTurn, each.isAdasTurn);
  }
}

TEST_F(ReconnectableGames, NonsenseInAnEntryCostsOnlyThatValue) {
  SaveMetaData entry = Entry("", 0, ada);
  // Six blank names join the three real ones. Four players are kept of the nine.
  entry.names.resize(9);
  entry.names[0].metadata["Faction"] = "Pirates";
  entry.names[1].metadata["Faction"] = "VessaCult";
  entry.options["matchType"] = "Live";
  // A word, a negative number, a fraction, a number too large for 64 bits and an empty text all
  // leave the timer unset, while the match type and the players are still read.
  for (const char* timer : {"soon", "-5", "1.5", "99999999999999999999", ""}) {
    entry.options["Timers"] = timer;
    const ReconnectableGame game(entry, ada);
    EXPECT_FALSE(game.TurnTimer) << timer;
    EXPECT_TRUE(game.IsLive);
    ASSERT_EQ(game.Players.size(), 4u);
    EXPECT_EQ(game.Players[0].faction, Factions::Invalid);
    EXPECT_EQ(game.Players[1].faction, Factions::VessaCult);
  }
}

TEST_F(ReconnectableGames, AreNoMoreThanAScreenCanShow) {
  // The loop below stops at MostListed + 1 entries, one more than may be shown.
  std::vector<SaveMetaData> entries;
  while (entries.size() <= MostListed) entries.push_back(Entry("", 0, ada));
  data.UpdateWith(entries, ada);
  EXPECT_EQ(data.Games().size(), MostListed);
}

}  // namespace
}  // namespace client::menus
