/*
 * Checks the two layers of judging a battle. PredictBattle turns the forces of both sides into
 * expected losses, and its results are compared with exact means over the dice. BattleEvaluation
 * turns such predictions into ranks for the possible targets, and the tests read the weight of
 * single considerations from them by changing the board piece by piece. Many expectations
 * therefore build on the pieces that earlier lines of the same test have added.
 */
#include "ai/combat/battle_evaluation.h"
#include "ai/judgement_test.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace ai {
namespace {

using enum Factions;

// Two dice from 0 to 3 make 16 rolls. The attacker has the higher one, with a mean of 34/16 =
// 2.125, and the defender the lower one, with 14/16 = 0.875; against the Fenlow it is the other
// way round. A lone warrior hits at most once, and only a double 0 misses, which gives 15/16 =
// 0.9375. Hits left over after the warriors fall on the assets: two warriors before three assets
// lose one asset when the higher die is 3, in 7 of 16 rolls, or 0.4375.
TEST(BattlePredictions, AreTheMeanOfAllRolls) {
  struct Case {
    int warriors, assets, borrowed;
    Factions defender;
    int enemyWarriors, enemyAssets;
    std::array<double, 4> hitsDamagesRemovedLost;
  };
  const Case cases[] = {
      {0, 0, 0, OstrelBryx, 0, 0, {0, 0, 0, 0}},
      {1, 0, 0, OstrelBryx, 1, 0, {0.9375, 0.5625, 0, 0}},
      {3, 0, 0, OstrelBryx, 3, 0, {2.125, 0.875, 0, 0}},
      {3, 0, 0, FenlowAlliance, 3, 0, {0.875, 2.125, 0, 0}},
      {2, 1, 0, OstrelBryx, 0, 2, {1.6875, 0, 1.9375, 0}},
      {1, 0, 0, OstrelBryx, 0, 3, {0.9375, 0, 2.6875, 0}},
      {0, 0, 2, OstrelBryx, 0, 2, {1.6875, 0, 1.6875, 0}},
      {1, 2, 0, OstrelBryx, 3, 1, {0.9375, 0.875, 0, 0.3125}},
      {2, 0, 1, OstrelBryx, 2, 0, {1.6875, 0.25, 0, 0}},
      {1, 1, 2, OstrelBryx, 3, 0, {2.125, 0.25, 0, 0.25}},
      {5, 2, 0, OstrelBryx, 2, 3, {2.125, 0.8125, 0.4375, 0}},
  };
  for (const Case& test : cases) {
    const auto [hits, damages, removed, lost] = BattlePredictions::PredictBattle(
        test.warriors, test.assets, test.borrowed, test.defender, test.enemyWarriors, test.enemyAssets);
    // Exact comparison works, because sixteenths have an exact binary form.
    EXPECT_EQ((std::array{double(hits), double(damages), double(removed), double(lost)}), test.hitsDamagesRemovedLost);
  }
}

// Judges battles at the hard level in clearing 1, a rabbit clearing with three neighbors.
class Combat : public JudgementTest {
 protected:
  Combat() { Table({OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult, Wendrik}); }

  BattleEvaluation::Result Best(const std::vector<Entity*>& targets,
                                const BattleEvaluation::ExtraValuations& extra = {}) {
    RankedAbility& battle = Ability(0, abilities::BattleAbility);
    const KavonAIChoiceContext context(Me().player, OneOf("any", {&battle}, targets));
    return BattleEvaluation::EvaluateReturningBattlePredictions(Me(), battle, context, extra);
  }

  // Returns the score of a battle against `target`. Ranks are never below 1, so a bonus is added first.
  int Score(Entity& target) {
    // The bonus exceeds the largest deduction in these tests, the 1000 for a wanderer that is
    // down. The rank so stays clear of its lower limit, and the difference is the true score, even
    // a negative one.
    const auto bonus = [](Entity&, const BattlePredictions&) {
      return std::vector<BattleScoreModifier>{{"Bonus", 2000}};
    };
    return Best({&target}, bonus).choice->rank - 2000;
  }
};

TEST_F(Combat, AssetsCountByTheirKindAndTheLeaderCountsMore) {
  Add(OstrelBryx, 3, 1);
  Entity& roost = Add(SkerraDynasties, BuildingTypes::Roost, 1);
  EXPECT_EQ(Score(roost), 20);
  // The lead adds a tenth to the worth of the roost, from 20 to 22.
  SetPoints(SkerraDynasties, 20);
  EXPECT_EQ(Score(roost), 22);
  match->matchInitData->scoreForBuildings->push_back({BuildingTypes::Roost, 1});
  EXPECT_EQ(Score(roost), 22 + 46 + 25) << "the goal also makes the clearing matter";
  match->matchInitData->difficulty = "Heroic";
  EXPECT_EQ(Score(roost), 22 + 100 + 25);

  Add(OstrelBryx, 3, 10);
  EXPECT_EQ(Score(Add(VessaCult, BuildingTypes::Garden, 10)), 39) << "less what becomes an acolyte";
}

TEST_F(Combat, WinningTheRuleCountsTwiceAndASiegeByItsAssets) {
  Add(OstrelBryx, 3, 1);
  Entity& defender = Add(SkerraDynasties, 3, 1);
  EXPECT_EQ(Score(defender), 3);
  // Seven pieces against three: even three hits leave the defender ahead, so no rule can be won
  // here, and the score comes from the roosts.
  for (int roosts = 0; roosts < 4; ++roosts) Add(SkerraDynasties, BuildingTypes::Roost, 1);
  EXPECT_EQ(Score(defender), 5);  // 4 * 1.25
}

TEST_F(Combat, OwnAssetsAreNotPutAtRisk) {
  Add(OstrelBryx, 1, 1);
  Add(OstrelBryx, TokenTypes::Wood, 1);
  Add(OstrelBryx, TokenTypes::Wood, 1);
  Entity& defender = Add(SkerraDynasties, 1, 1);
  EXPECT_EQ(Score(defender), -5);  // for leaving the wood alone; a rule that passes to nobody hardly counts
  // A single defender hits once at most, and the warrior takes that. Three can also reach the
  // wood: a lower die of 2 costs one token in 3 of 16 rolls, and a 3 costs two in 1 of 16, so 5/16
  // = 0.3125.
  Add(SkerraDynasties, 2, 1);
  EXPECT_EQ(Score(defender), -6);  // -20 * 0.3125
}

TEST_F(Combat, SympathyCostsOutrageButItsRemovalAvertsARevolt) {
  Add(OstrelBryx, 1, 1);
  Entity& sympathy = Add(FenlowAlliance, TokenTypes::Sympathy, 1);
  EXPECT_EQ(Score(sympathy), 10 - 3);
  // Buildings of its own give a revolt something to destroy, so the same token is now worth 32
  // instead of 7.
  Add(OstrelBryx, BuildingTypes::Sawmill, 1);
  Add(OstrelBryx, BuildingTypes::Workshop, 1);
  EXPECT_EQ(Score(sympathy), 10 - 3 + 10 + 15);
}

TEST_F(Combat, AWandererThatIsDownIsSpared) {
  Add(OstrelBryx, 3, 1);
  auto& wanderer = *match->GetPlayerOfType<WendrikPlayer>();
  wanderer.Wendrik()->MoveTo(Node(1));
  for (int boots = 0; boots < 3; ++boots) Create<KavonItem>(*match, ItemTypes::Boot).MoveTo(*wanderer.satchel);
  EXPECT_EQ(Score(*wanderer.Wendrik()), 0);
  // One damaged boot of three is enough, although two are still whole.
  wanderer.satchel->Children().front()->SetAttribute(KavonAttributes::StatusList, {Statuses::Damaged});
  EXPECT_EQ(Score(*wanderer.Wendrik()), -1000);
}

TEST_F(Combat, TheFirstOfTheBestBattlesIsChosenWithItsPrediction) {
  EXPECT_FALSE(Best({}).predictions);
  for (const int node : {1, 10, 4}) Add(OstrelBryx, 1, node);
  Entity& hopeless = Add(SkerraDynasties, 5, 4);
  Entity& first = Add(SkerraDynasties, BuildingTypes::Roost, 1);
  Entity& equal = Add(SkerraDynasties, BuildingTypes::Roost, 10);

  const auto onlyBad = Best({&hopeless});
  EXPECT_EQ(onlyBad.choice->FirstResponse(), hopeless.entityID);
  // Even a battle that isn't worth fighting is returned, with the lowest rank, so the caller can
  // weigh it against other choices.
  EXPECT_EQ(onlyBad.choice->rank, 1);
  // The two roosts score the same, and the one offered earlier wins the tie.
  const auto best = Best({&hopeless, &first, &equal});
  EXPECT_EQ(best.choice->FirstResponse(), first.entityID);
  // An undefended roost falls with every roll, even a double 0, because a defender without
  // warriors takes an extra hit.
  EXPECT_EQ(best.predictions->expectedRemovedEnemyTokens, 1);
}

}  // namespace
}  // namespace ai
