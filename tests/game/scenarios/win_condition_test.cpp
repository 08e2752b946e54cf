/*
 * Asks the win conditions directly whether a player has won, with points, pieces and turn set by
 * hand instead of played. The questions go from a single player's points and dominance to persons
 * who win together, and on to conditions joined by operators. Where a win brings extra actions,
 * these are run and their traces on the match are checked.
 */
#include "game/scenarios/win_condition.h"

#include "game/board/assign_node_ruling_factions.h"
#include "game/content/archetype_ids.h"
#include "game/kavon_match_test.h"

namespace game {
namespace {

using enum Factions;

class WinConditions : public KavonMatchTest {
 protected:
  void score(Factions faction, int points) { Player(faction).SetAttribute(KavonAttributes::VictoryPoints, points); }
  bool won(Factions faction) { return match->GetWinConditions(Player(faction))->DidWin(Player(faction)); }
};

TEST_F(WinConditions, AreEnoughPointsOrDominance) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  // Only the second seat gets a target of its own, so 10 points win there while 29 fall short in
  // the first seat.
  settings->kavonPlayers[1]->scoreToWin = 10;
  Begin(settings);
  score(OstrelBryx, 29);
  score(SkerraDynasties, 10);
  EXPECT_FALSE(won(OstrelBryx));
  EXPECT_TRUE(won(SkerraDynasties));
  score(OstrelBryx, 30);
  EXPECT_TRUE(won(OstrelBryx));

  // Whoever goes for dominance has to rule, and still to do so when the next turn begins.
  KavonPlayerEntity& player = Player(OstrelBryx);
  // From here on the 30 points no longer count for this player, though they are still there.
  player.SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  match->playmat->CreateCard(archetypes::DominanceFox, *player.persistentArea);
  Place(OstrelBryx, PieceTypes::Warrior, Node(0));
  Place(OstrelBryx, PieceTypes::Warrior, Node(5));
  EXPECT_FALSE(won(OstrelBryx));
  Place(OstrelBryx, PieceTypes::Warrior, Node(7));
  Run(Make<AssignNodeRulingFactions>(*match));
  // The three clearings are ruled in each of the next checks; only the moment differs. Location
  // 600 is too late in the turn, 0 is right, and 0 in another player's turn is wrong again.
  player.SetAttribute(KavonAttributes::PlayerTurnLocation, 600);
  EXPECT_FALSE(won(OstrelBryx));
  player.SetAttribute(KavonAttributes::PlayerTurnLocation, 0);
  EXPECT_TRUE(won(OstrelBryx));
  match->playmat->SetAttribute(KavonAttributes::CurrentTurnPlayer, Player(SkerraDynasties).accountID);
  EXPECT_FALSE(won(OstrelBryx)) << "in the turn of another";
}

TEST_F(WinConditions, AreSharedByPersonsWhoCooperate) {
  auto settings = Settings({OstrelBryx, SkerraDynasties, AutomatedAlliance});
  settings->SetCooperativeMode(true);
  Begin(settings);
  score(OstrelBryx, 30);
  score(AutomatedAlliance, 30);
  // One person with 30 points has to wait for the other, while the automated faction needs only
  // its own points.
  EXPECT_FALSE(won(OstrelBryx));
  EXPECT_TRUE(won(AutomatedAlliance));
  score(SkerraDynasties, 30);
  EXPECT_TRUE(won(OstrelBryx));

  const auto winnersBy = [&](Factions faction) {
    for (const ActionPtr& action : match->GetWinConditions(Player(faction))->ExtraActions(&Player(faction)))
      Run(action);
    return match->playmat->GetAttributeValue(KavonAttributes::CoopWinners, {});
  };
  EXPECT_THAT(winnersBy(OstrelBryx), ElementsAre(Player(OstrelBryx).accountID, Player(SkerraDynasties).accountID));
  // The list was filled by the call before, so the extra actions of this win must have emptied it.
  EXPECT_THAT(winnersBy(AutomatedAlliance), IsEmpty()) << "it has struck last in that battle";
}

TEST_F(WinConditions, CanBeCombined) {
  Begin({OstrelBryx});
  KavonPlayerEntity& player = Player(OstrelBryx);
  player.match.playmat->SetAttribute(KavonAttributes::CompletedObjectives, {7});
  const auto done = Make<CompletedObjectiveWinCondition>(7, false);
  const auto open = Make<CompletedObjectiveWinCondition>(8, true);
  // Throws when asked, which proves that And stops at the first condition that fails and Or at the
  // first that holds. XOr always needs both answers, so it isn't tried with this one.
  const auto never = Make<AdHocWinCondition>([](KavonPlayerEntity&) -> bool { throw std::logic_error("asked"); });
  using namespace WinConditionUtils;
  EXPECT_FALSE(And(open, never)->DidWin(player));
  EXPECT_TRUE(Or(done, never)->DidWin(player));
  EXPECT_TRUE(XOr(open, done)->DidWin(player));
  EXPECT_FALSE(XOr(done, done)->DidWin(player));

  // Only the condition that holds adds its extra actions.
  const auto either = Or(open, done);
  for (const ActionPtr& action : either->ExtraActions(&player)) Run(action);
  // The two conditions were made with opposite flags, false for the one that holds and true for
  // the open one, so showScores would betray the actions of the wrong one.
  EXPECT_FALSE(match->showScores);
}

}  // namespace
}  // namespace game
