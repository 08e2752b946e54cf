/*
 * Checks the scores by which a computer player weighs cards, clearings, battles and services, one
 * scoring function at a time. The fixture seats four factions, and a test puts pieces, points or
 * cards straight into the match and then asks Me() for a number, without playing a turn. The steps
 * of a test build on one another: pieces stay where an earlier step put them, so the order of the
 * lines is part of the expectation. Some tests seat another table first, which replaces the one
 * from the constructor.
 */
#include "ai/judgement_test.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace ai {
namespace {

using enum Factions;
using namespace archetypes;

class Values : public JudgementTest {
 protected:
  Values() { Table({OstrelBryx, SkerraDynasties, FenlowAlliance, EbblingCompany}); }

  void Dominate(Factions faction, Suits suit) {
    Player(faction).SetAttribute(KavonAttributes::ActivatedDominance, suit);
  }
  double Matters(int node) { return Me().ValuableClearingToMoveToScalar(Node(node)); }
};

TEST_F(Values, CardsAreCraftedForTheirPointsOrTheirUseOrTheWin) {
  const auto hand = SetHand(OstrelBryx, {RoadBootsFox, CounterHitBird, CoinJarRabbit});
  EXPECT_EQ(Me().GetCraftScore(*hand[0]), 1);
  EXPECT_EQ(Me().GetCraftScore(*hand[1]), 65);
  // One point decides here: at 26 the card is worth 90, at 27 its points are enough to win and the
  // score jumps to 1000.
  SetPoints(OstrelBryx, 26);
  EXPECT_EQ(Me().GetCraftScore(*hand[2]), 90);
  SetPoints(OstrelBryx, 27);
  EXPECT_EQ(Me().GetCraftScore(*hand[2]), 1000);

  Table({SecondWendrik, Wendrik});
  EXPECT_EQ(Me().CardValue(PutCard(HitWardBird, *match->playmat->deck)), 70);
}

TEST_F(Values, PiecesAreCountedBySide) {
  Table({OstrelBryx, SkerraDynasties, FenlowAlliance, Wendrik});
  const KavonPlayerEntity& me = Player(OstrelBryx);
  EXPECT_EQ(HighestEnemyWarrior(Node(0), me).faction, SkerraDynasties);
  Add(OstrelBryx, 3, 0);
  Add(OstrelBryx, TokenTypes::Wood, 0);
  Add(FenlowAlliance, 2, 0);
  Add(FenlowAlliance, TokenTypes::Sympathy, 0);
  Add(SkerraDynasties, 2, 0);
  EXPECT_EQ(PlayerPieces(Node(0), me), 4);
  EXPECT_EQ(PlayerTokens(Node(0), me), 1);
  EXPECT_EQ(AllAdjacentEnemyWarriors(Node(1), me), 4);
  EXPECT_EQ(AllEnemyScoringPieces(Node(0), me), 1);
  // Both enemies have two warriors here, and the tie goes to the one seated earlier, although its
  // warriors were added last.
  EXPECT_EQ(HighestEnemyWarrior(Node(0), me).faction, SkerraDynasties);

  auto& wanderer = *match->GetPlayerOfType<WendrikPlayer>();
  wanderer.Wendrik()->MoveTo(Node(0));
  // The three swords make the lone wanderer count as 3 when it is asked about by itself. In the
  // sum over all enemies it is one piece: 2 warriors, then 2 warriors and a token, then 1 make 6.
  // The coalition takes that one away again.
  for (int swords = 0; swords < 3; ++swords) Create<KavonItem>(*match, ItemTypes::Sword).MoveTo(*wanderer.satchel);
  EXPECT_EQ(EnemyPieces(Node(0), Wendrik), 3);
  EXPECT_EQ(AllEnemyPieces(Node(0), me), 6);
  wanderer.SetAttribute(KavonAttributes::CoalitionWith, OstrelBryx);
  EXPECT_EQ(AllEnemyPieces(Node(0), me), 5);
}

TEST_F(Values, RuleCountsForTheRulerAndAgainstItsOpponent) {
  KavonBoardNode& clearing = Node(1);  // three neighbours
  EXPECT_EQ(Me().HavingRuleValue(clearing, {}, false), 0);
  Add(OstrelBryx, 1, 1);
  Add(SkerraDynasties, 2, 1);
  EXPECT_EQ(Me().HavingRuleValue(clearing, {}, false), -1.5F / 4);
  // The pairs act as changes to the warriors on the spot. Two more make it 3 against 2, and the
  // full 1.5 counts in favour; one Skerra warrior less makes it 1 against 1, which still counts in
  // full against Ostrel.
  EXPECT_EQ(Me().HavingRuleValue(clearing, {{OstrelBryx, 2}}, false), 1.5F);
  EXPECT_EQ(Me().HavingRuleValue(clearing, {{SkerraDynasties, -1}}, false), -1.5F);
  EXPECT_EQ(Me().HavingRuleValue(clearing, {{FenlowAlliance, -1}}, false), 0);

  Add(EbblingCompany, 2, 1);
  // With the flag set, the two Ebbling warriors fight on Ostrel's side, so 1 + 2 beat 2.
  EXPECT_EQ(Me().HavingRuleValue(clearing, {}, true), 1.5F);
  EXPECT_EQ(Me().EbblingServiceValue(EbblingService::Mercenaries), 2);  // (1.5 + 0.375) / 0.8
  Add(OstrelBryx, 2, 1);
  EXPECT_EQ(Me().EbblingServiceValue(EbblingService::Riverboats), 2);
}

TEST_F(Values, GuardsHideAssets) {
  Add(SkerraDynasties, BuildingTypes::Roost, 1);
  Add(SkerraDynasties, 3, 0);
  Add(OstrelBryx, 2, 1);
  // A pass adds its guard at the end, so the first one sees none and the last one four. Each guard
  // hides 10 until 2 is left: 32, 22, 12, 2, and then 2 again.
  for (const auto& [value, points] : {std::pair(32, 1), {22, 1}, {12, 0}, {2, 0}, {2, 0}}) {
    EXPECT_EQ(Me().EnemyClearingValue(Node(1), SkerraDynasties), value);
    EXPECT_EQ(Me().PossiblePointsScoredFromAttack(Node(1), SkerraDynasties), points);
    Add(SkerraDynasties, 1, 1);
  }
}

TEST_F(Values, ABattleAtAGlance) {
  Add(OstrelBryx, 3, 1);
  Add(SkerraDynasties, 2, 1);
  Add(SkerraDynasties, BuildingTypes::Roost, 1);
  EXPECT_EQ(Me().BattleScore(Node(1), SkerraDynasties), 1 + 1);  // 2 - 0.875 warriors, and an eighth of the roost
  Add(OstrelBryx, 1, 0);
  SetHand(OstrelBryx, {AmbushRabbit, AmbushFox, AmbushBird});
  PutCard(HitWardBird, *Player(SkerraDynasties).persistentArea);
  EXPECT_EQ(Me().BattleScore(Node(1), SkerraDynasties), 2 + 1 + 2 - 3);

  Add(FenlowAlliance, TokenTypes::Sympathy, 1);
  Add(OstrelBryx, TokenTypes::Wood, 1);
  EXPECT_EQ(Me().OutragePenalty(Node(1), FenlowAlliance), 13 + 5);
  EXPECT_EQ(Me().RevoltRisk(Node(1), FenlowAlliance), 3 + 5);
  // A base in another clearing is enough to bring the risk down to 0; the pieces in clearing 1
  // have not changed.
  PutBuilding(FenlowAlliance, BuildingTypes::Base, Node(3));
  EXPECT_EQ(Me().RevoltRisk(Node(1), FenlowAlliance), 0);
}

TEST_F(Values, ClearingsMatterForADominanceThatIsNear) {
  Dominate(SkerraDynasties, Suits::Fox);
  Add(SkerraDynasties, 1, 0);
  EXPECT_FALSE(Me().CloseForDominance(SkerraDynasties));
  EXPECT_EQ(Matters(5), 0);
  // The second fox clearing makes the dominance near. From then on a further fox clearing such as
  // 5 matters, while 4 does not.
  Add(SkerraDynasties, 1, 7);
  EXPECT_TRUE(Me().CloseForDominance(SkerraDynasties));
  EXPECT_EQ(Matters(5), 1);
  EXPECT_EQ(Matters(4), 0);

  Dominate(SkerraDynasties, Suits::Bird);
  EXPECT_EQ(Matters(8), 1);
  EXPECT_EQ(Matters(2), 0);
  Add(OstrelBryx, 1, 1);
  EXPECT_EQ(Me().ValuableMoveTargetForDominanceBuff(Node(1)), 10);
  EXPECT_EQ(Me().ValuableMoveTargetForDominanceBuff(Node(8)), -25);
}

TEST_F(Values, ClearingsMatterALittleForADominanceThatMayCome) {
  for (const int fox : {0, 5, 7}) Add(SkerraDynasties, 1, fox);
  SetPoints(SkerraDynasties, 12);
  // Three fox clearings and 12 points are not enough by themselves, because Skerra leads. Once
  // Fenlow has 21 points, a dominance becomes the likelier way for Skerra, and the clearing gets a
  // small weight.
  EXPECT_EQ(Matters(10), 0) << "the leader would rather score";
  SetPoints(FenlowAlliance, 21);
  EXPECT_EQ(&Me().PlayerInTheLead(), &Player(FenlowAlliance));
  EXPECT_EQ(Matters(10), 0.05);

  Player(OstrelBryx).SetAttribute(KavonAttributes::RememberedDominanceCards, {Suits::Fox});
  // Remembering the card doubles the weight, but only until the card lies in the open dominance
  // area.
  EXPECT_EQ(Matters(10), 0.1);
  PutCard(DominanceFox, *match->playmat->dominanceArea);
  EXPECT_EQ(Matters(10), 0.05);

  // The value of a special clearing replaces the computed weight and is not added to it: 2.5, not
  // 2.55.
  match->matchInitData->specialClearings->push_back({10, 2.5});
  EXPECT_EQ(Matters(10), 2.5);
}

TEST_F(Values, TheSearchForAClearingGoesDepthFirst) {
  // Returns the length of the path that the search happened to take, which may be longer than the
  // shortest one, or -1 if no clearing fits.
  const auto stepsTo = [&](int index) {
    return ClosestLocationWith(Node(0), [&](KavonBoardNode& node) { return node.Index() == index; });
  };
  EXPECT_EQ(stepsTo(0), 0);
  EXPECT_EQ(stepsTo(2), 2);
  EXPECT_EQ(stepsTo(3), 3) << "by way of 1 and 2, although it is a neighbour";
  EXPECT_EQ(stepsTo(99), -1);
}

}  // namespace
}  // namespace ai
