/*
 * Gives points with GainVP, takes them back with UndoGainVP, and checks the total, the messages,
 * the tally by source and the winner. The options tie a gain to an undo entry, which adds up what
 * has to be returned, and to a place on the board where it is shown.
 */
#include "engine/actions/change_attribute.h"
#include "engine/undo/undo_node.h"
#include "game/rules/gain_vp.h"
#include "game/rules/rules_test.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

// Stands in for a match's win condition with a low limit. Reaching the limit exactly is enough:
// with 5, a total of 3 goes on and 5 wins.
struct WinsAt : IWinCondition {
  explicit WinsAt(int score) : score(score) {}
  bool DidWin(KavonPlayerEntity& player) const override { return VictoryPoints(player) >= score; }
  int score;
};

class PointsTest : public RulesTest {
 protected:
  PointsTest() { player.altWinCondition = std::make_shared<WinsAt>(5); }

  // The comma makes Begin run before Seat, since there is no seat to bind to earlier. Member
  // initializers run before the constructor body, which can therefore use player.
  RulesSeat& player = (Begin({Factions::OstrelBryx, Factions::SkerraDynasties}), Seat(Factions::OstrelBryx));
};

TEST_F(PointsTest, AreShownLoggedAndRememberedForUndo) {
  const auto [undo, add] = match->CreateNewUndoEntry(player);
  Run(add);
  const ScoringOptions options{.undoNode = &undo, .boardSource = &Node(3)};
  EXPECT_THAT(Run(GainVP(player, 2, "build", options)),
              ElementsAre("IncreaseVP at OstrelBryx", "VPOnBoard at BoardNode_3", "Log.Generic.Scoring"));
  Run(GainVP(player, 1, "build", options));
  EXPECT_EQ(VictoryPoints(player), 3);
  // The entry collects both gains, 2 + 1 = 3, and this sum is what is taken back below.
  EXPECT_EQ(VictoryPoints(undo), 3);
  EXPECT_FALSE(match->WinnerExists());

  EXPECT_THAT(Run(UndoGainVP(VictoryPoints(undo), *match, &Node(3))),
              ElementsAre("WarTax at OstrelBryx", "UndoVPOnBoard at BoardNode_3"));
  EXPECT_EQ(VictoryPoints(player), 0);
  EXPECT_EQ(player.pointSources.at("build"), 3) << "the results go on counting them";
}

TEST_F(PointsTest, WinTheGame) {
  // This source has a log key of its own, and without a board source no VPOnBoard message is sent.
  EXPECT_THAT(Run(GainVP(player, 5, "nightmare")), ElementsAre("IncreaseVP at OstrelBryx", "log.nightmare.score"));
  EXPECT_EQ(match->Winner(), player.accountID);
}

TEST_F(PointsTest, AreNotForEverybody) {
  // With a dominance activated, points are refused altogether: no message, no total, no entry in
  // pointSources. Nine points would otherwise pass the limit of 5.
  player.SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  EXPECT_THAT(Run(GainVP(player, 9, "build")), IsEmpty());

  RulesSeat& other = Seat(Factions::SkerraDynasties);
  other.tpMatchInitData->canGainVP = false;
  EXPECT_THAT(Run(GainVP(other, 9, "build")), IsEmpty());

  EXPECT_EQ(VictoryPoints(player) + VictoryPoints(other), 0);
  EXPECT_TRUE(player.pointSources.empty());
  EXPECT_FALSE(match->WinnerExists());
}

}  // namespace
}  // namespace game
