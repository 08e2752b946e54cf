/*
 * Checks how one player rates blows against rivals and is steered towards them. The fixture seats
 * six factions with OstrelBryx acting, and the tests then build up positions step by step, so
 * later expectations in a test rest on the pieces, points and cards placed by earlier ones. The
 * first tests read plain numbers: pace, turns to win and the value of a blow. The last three put
 * questions to the player and look at which source or target it picks, or whether a filter is
 * given for the question.
 */
#include "ai/anti_leader/anti_leader.h"

#include <cmath>

#include "ai/anti_leader/interventions.h"
#include "ai/judgement_test.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/filters/selection_filtering.h"
#include "game/match/prompts.h"

namespace ai {
namespace {

using enum Factions;
using namespace archetypes;
using namespace AntiLeaderUtils;

constexpr std::string_view daylight = "kavon.varne.actions.OstrelBryxActions.OstrelBryxChoicePhase";
constexpr std::string_view destination = "kavon.varne.actions.MovePieces.SelectDestination";

class AntiLeader : public JudgementTest {
 protected:
  // Two actions are the starting point because a blow from a neighbouring clearing takes one
  // action more than a blow on the spot. Tests about a shortage lower the number themselves.
  AntiLeader() {
    Table({OstrelBryx, SkerraDynasties, FenlowAlliance, EbblingCompany, VessaCult, Wendrik});
    Player(OstrelBryx).SetAttribute(KavonAttributes::RemainingActions, 2);
  }

  // No intervention at all is read as a default one, so a test can expect 0 for it without looking
  // into the optional.
  double ValueAgainst(Factions target) {
    return FindIntervention(Reach(Me().player), Player(target)).value_or(Intervention()).value;
  }

  // Two turns from winning, with a trade post in clearing 1.
  Entity& LetTheTraderLead() {
    PutWarriors(EbblingCompany, 7, *match->GetPlayerOfType<EbblingCompanyPlayer>()->funds);
    SetPoints(EbblingCompany, 22);
    return Add(EbblingCompany, TokenTypes::TradePost, 1);
  }
};

// The pace follows the state of each faction and is worked out anew on each call. For
// SkerraDynasties three roosts give 3 with seven cards in the move column, and the eighth card
// lowers that to 2.
TEST_F(AntiLeader, EachFactionHasItsOwnPace) {
  EXPECT_EQ(ExpectedPointsPerTurn(Player(OstrelBryx)), 1) << "it can build nowhere";
  EXPECT_TRUE(std::isinf(ExpectedTurnsToWin(Player(Wendrik))));
  LetTheTraderLead();
  EXPECT_EQ(ExpectedTurnsToWin(Player(EbblingCompany)), 2);

  auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
  for (const int node : {0, 2, 4}) PutBuilding(SkerraDynasties, BuildingTypes::Roost, Node(node));
  for (int cards = 0; cards < 6; ++cards) PutCard(RoadBootsFox, *skerra.moveDecree);
  PutCard(AmbushBird, *skerra.moveDecree);
  EXPECT_EQ(ExpectedPointsPerTurn(skerra), 3);
  PutCard(RoadBootsFox, *skerra.moveDecree);
  EXPECT_EQ(ExpectedPointsPerTurn(skerra), 2);
  PutCard(RuleTallyBird, *skerra.persistentArea);
  // The clearings keep cached faction counts, which have to be dropped once the card lies in the
  // persistent area and before the pace is asked for again. It then rises by three, from 2 to 5.
  for (KavonBoardNode* node : match->playmat->board->nodes) node->InvalidateCachedFactionCounts();
  EXPECT_EQ(ExpectedPointsPerTurn(skerra), 5);

  auto& alliance = *match->GetPlayerOfType<FenlowAlliancePlayer>();
  for (const auto& card : {AmbushFox, AmbushFox, AmbushMouse, AmbushBird}) PutCard(card, *alliance.supporters);
  SetHand(FenlowAlliance, {AmbushRabbit});
  EXPECT_EQ(ExpectedPointsPerTurn(alliance), 4);
}

// The garden is worth 6 to warriors standing beside it in clearing 1 and 3 to those in clearing 0.
// With one action left the neighbours count for nothing, but the two warriors put into clearing 1
// still bring the full 6.
TEST_F(AntiLeader, ABlowFromNextDoorIsWorthHalfAndNeedsASpareAction) {
  Add(VessaCult, BuildingTypes::Garden, 1);
  EXPECT_EQ(ValueAgainst(VessaCult), 0);
  Add(OstrelBryx, 3, 0);
  EXPECT_EQ(ValueAgainst(VessaCult), 3);
  Player(OstrelBryx).SetAttribute(KavonAttributes::RemainingActions, 1);
  EXPECT_EQ(ValueAgainst(VessaCult), 0);
  Add(OstrelBryx, 2, 1);
  EXPECT_EQ(ValueAgainst(VessaCult), 6);
}

TEST_F(AntiLeader, ABaseIsWorthABlowWhileNothingShieldsIt) {
  Add(OstrelBryx, 3, 1);
  Add(FenlowAlliance, BuildingTypes::Base, 1);
  EXPECT_EQ(ValueAgainst(FenlowAlliance), 5.5);
  Add(FenlowAlliance, TokenTypes::Sympathy, 1);
  EXPECT_EQ(ValueAgainst(FenlowAlliance), 0);
}

// The value depends on the whole recruit column and not just on how full it is: one card gives 0,
// the second makes the roost at 10 worth 2 + 4/3 + 1, or about 4.33, and the third brings it back
// to 0.
TEST_F(AntiLeader, OnlyTheRoostsThatTheDecreeCanLeastSpareAreWorthABlow) {
  auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
  for (const int node : {0, 10, 1}) Add(SkerraDynasties, BuildingTypes::Roost, node);
  Add(OstrelBryx, 3, 10);
  PutCard(AmbushBird, *skerra.recruitDecree);
  EXPECT_EQ(ValueAgainst(SkerraDynasties), 0);
  PutCard(AmbushFox, *skerra.recruitDecree);
  EXPECT_DOUBLE_EQ(ValueAgainst(SkerraDynasties), 2 + 4.0 / 3 + 1);
  PutCard(AmbushRabbit, *skerra.recruitDecree);
  EXPECT_EQ(ValueAgainst(SkerraDynasties), 0);

  // Whether a player may be struck and what a blow is worth are separate questions: here the value
  // is 0 while intervening is still allowed. The fourth card then closes that too.
  EXPECT_TRUE(MayInterveneAgainstPlayer(Me().player, skerra));
  PutCard(AmbushMouse, *skerra.recruitDecree);
  EXPECT_FALSE(MayInterveneAgainstPlayer(Me().player, skerra)) << "it falls by itself";
}

// One type is held once and the other twice, so that the two can be told apart in the result. The
// pawn and the three warriors share clearing 1, which puts the blow within reach without a move.
TEST_F(AntiLeader, OnlyTypesOfItemsThatAreLostWhollyCount) {
  auto& wanderer = *match->GetPlayerOfType<WendrikPlayer>();
  wanderer.Wendrik()->MoveTo(Node(1));
  for (const ItemTypes type : {ItemTypes::Boot, ItemTypes::Sword, ItemTypes::Sword}) {
    Create<KavonItem>(*match, type).MoveTo(*wanderer.satchel);
  }
  Add(OstrelBryx, 3, 1);
  EXPECT_EQ(ValueAgainst(Wendrik), 1.5);
}

TEST_F(AntiLeader, SteersTheMoveAndThenTheBattle) {
  Entity& post = LetTheTraderLead();
  Add(OstrelBryx, 3, 0);
  const auto move = Among(destination, {&Node(4), &Node(1), &Node(3)});
  // Repeated because a single right pick could be luck. Choosing blindly among three clearings
  // would pass ten times in a row about once in 59049 tries.
  for (int run = 0; run < 10; ++run) EXPECT_THAT(Targets(move), ElementsAre(&Node(1)));

  Add(OstrelBryx, 3, 1);
  Entity& better = Ability(20);
  Entity& battle = Ability(1, abilities::BattleAbility);
  // The battle is rated 1 against 20, so it can be picked only through steering. The lone
  // SkerraDynasties warrior offers a wrong target beside the post.
  const auto action = OneOf(daylight, {&better, &battle}, {&Add(SkerraDynasties, 1, 1), &post});
  EXPECT_EQ(Source(action), &battle);
  EXPECT_THAT(Targets(action), ElementsAre(&post));
  // 10 points and the 20 of the better ability make 30, so winning now comes before holding back
  // the leader.
  SetPoints(OstrelBryx, 10);
  EXPECT_EQ(Source(action), &better) << "its points win the match";

  PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(0));
  SetPoints(OstrelBryx, 28);
  EXPECT_EQ(Source(action), &better) << "it is as near to winning itself";
  // Back at 0, the 20 points no longer win and it is far from winning itself, which leaves the
  // level as the reason for not stepping in. One more point for the leader, 23 in place of 22,
  // changes the answer.
  SetPoints(OstrelBryx, 0);
  Player(OstrelBryx).SetAttribute(KavonAttributes::AILevel, AIConstants::Normal);
  EXPECT_EQ(Source(action), &better) << "two turns don't alarm this level";
  SetPoints(EbblingCompany, 23);
  EXPECT_EQ(Source(action), &battle);

  const KavonPlayerSelectionFiltering lesson(*match);
  // Nothing else has changed since the battle was picked just before, so a different answer can
  // come only from this filter.
  match->playerSelectionFilter->aiFilters = {lesson.ClearChoices(0, daylight)};
  EXPECT_EQ(Source(action), &better) << "a lesson has the say";
}

TEST_F(AntiLeader, AWandererIsSentToABattleOnlyWithASword) {
  Table({Wendrik, EbblingCompany});
  LetTheTraderLead();
  Add(EbblingCompany, TokenTypes::TradePost, 0);
  auto& wanderer = *match->GetPlayerOfType<WendrikPlayer>();
  const auto move = Among(destination, {&Node(0)});
  // Moves the pawn first and then asks, so each call leaves it standing in the given clearing. The
  // question about slipping away further down relies on that.
  const auto isSentFrom = [&](int node) {
    wanderer.Wendrik()->MoveTo(Node(node));
    return !GetBestInterventionSelectionFilterAttrs(Me(), *move).empty();
  };
  EXPECT_FALSE(isSentFrom(1));
  Create<KavonItem>(*match, ItemTypes::Sword).MoveTo(*wanderer.satchel);
  EXPECT_FALSE(isSentFrom(1)) << "there is a battle where it stands";
  EXPECT_FALSE(GetBestInterventionSelectionFilterAttrs(Me(), *Among(Prompts::WendrikSlip, {&Node(0)})).empty())
      << "it doesn't slip away from it";
  EXPECT_TRUE(isSentFrom(3));
}

// A bird card alone in the battle column brings no filter, whereas the rabbit card beside it does.
// Then the three warriors in clearing 2 go before the single one in clearing 0, though both are
// offered.
TEST_F(AntiLeader, TheDecreeMovesItsLargestTroopWhenItCanFightThere) {
  Table({SkerraDynasties, EbblingCompany});
  LetTheTraderLead();
  Entity& few = Add(SkerraDynasties, 1, 0);
  Entity& many = Add(SkerraDynasties, 3, 2);
  auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
  const auto question =
      OneOf(SkerraPrompts::Resolve(DecreeTypes::Move), {&few, &many}, {&PutCard(AmbushBird, *skerra.moveDecree)});
  PutCard(AmbushBird, *skerra.battleDecree);
  EXPECT_TRUE(GetBestInterventionSelectionFilterAttrs(Me(), *question).empty());
  PutCard(AmbushRabbit, *skerra.battleDecree);
  for (int run = 0; run < 10; ++run) EXPECT_EQ(Source(question), &many);
}

}  // namespace
}  // namespace ai
