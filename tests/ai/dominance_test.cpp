/*
 * Checks how a player stops an opponent who is about to win by a dominance card. Face seats the
 * player against the cult and activates the card; the tests then add troops, ask one question
 * after another as a turn would, and look at the source, targets and numbers chosen.
 * StepAgainstDominance is also called directly, where an empty result means that no step helps and
 * the usual judgement applies.
 */
#include "ai/anti_leader/dominance.h"

#include "ai/judgement_test.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

using enum Factions;
using namespace archetypes;

// The cult rules rabbit clearings, and would win by them as its next turn begins.
class AgainstDominance : public JudgementTest {
 protected:
  void Face(Factions own, const std::vector<std::pair<int, int>>& warriorsOfCult) {
    Table({own, VessaCult});
    PutCard(DominanceRabbit, *Player(VessaCult).persistentArea);
    Player(VessaCult).SetAttribute(KavonAttributes::ActivatedDominance, Suits::Rabbit);
    for (const auto& [node, warriors] : warriorsOfCult) Add(VessaCult, warriors, node);
  }
  void SetActions(int actions) { Player(OstrelBryx).SetAttribute(KavonAttributes::RemainingActions, actions); }

  // Returns the destination that is chosen from `offered` for a move from `origin`.
  std::vector<Entity*> DestinationFrom(int origin, const std::vector<Entity*>& offered) {
    // The question asks for the destination, so until it is answered the origin fills that field
    // too.
    BeginMove(origin, origin);
    return Targets(Among(Prompts::Destination, offered));
  }
  void BeginMove(int origin, int destination) {
    const auto move = Make<MoveInfo>();
    move->nodeToMoveFrom = Node(origin).entityID;
    move->nodeToMoveTo = Node(destination).entityID;
    match->playmat->SetAttribute(KavonAttributes::MoveInformation, move);
  }
};

TEST_F(AgainstDominance, AllWarriorsMarchToWhereTheyEndItsRule) {
  // The cult needs all three rabbit clearings, so ending its rule in one is enough. Clearing 1 is
  // the weakest: two warriors make a tie there, which nobody rules, while a single one would
  // change nothing.
  Face(OstrelBryx, {{3, 3}, {1, 2}, {8, 3}});
  Entity& two = Add(OstrelBryx, 2, 0);
  Entity& one = Add(OstrelBryx, 1, 7);
  SetActions(1);
  Entity& march = Ability(1);
  const auto action = OneOf(OstrelPrompts::Daylight, {&Ability(20, abilities::BuildAbility), &march}, {&one, &two});
  EXPECT_EQ(Source(action), &march);
  EXPECT_THAT(Targets(action), ElementsAre(&two));
  EXPECT_THAT(DestinationFrom(0, {&Node(4), &Node(3), &Node(1)}), ElementsAre(&Node(1)));
  const auto amount = Asking<IntChoiceRequired>(Prompts::NumberToMove);
  amount->amount = 2;
  BeginMove(0, 1);
  // Both have to go, because one left behind would leave the cult in the lead.
  EXPECT_EQ(Number(amount), 2);

  Player(OstrelBryx).SetAttribute(KavonAttributes::AILevel, AIConstants::Novice);
  EXPECT_TRUE(StepAgainstDominance(Me(), *action).empty());
}

TEST_F(AgainstDominance, AGardenHasToFallInABattle) {
  Face(OstrelBryx, {{3, 9}, {8, 9}});
  Entity& garden = Add(VessaCult, BuildingTypes::Garden, 1);
  Entity& warrior = Add(OstrelBryx, 3, 0);
  Entity& march = Ability(1);
  const auto action = OneOf(OstrelPrompts::Daylight, {&march}, {&warrior});
  // A garden keeps the rule with the cult whatever the number of warriors, so marching in must be
  // followed by a battle. One action is too few for both, and then no step is proposed.
  SetActions(1);
  EXPECT_TRUE(StepAgainstDominance(Me(), *action).empty());
  SetActions(2);
  EXPECT_FALSE(StepAgainstDominance(Me(), *action).empty());

  Add(OstrelBryx, 3, 1);
  Entity& battle = Ability(1, abilities::BattleAbility);
  EXPECT_EQ(Source(OneOf(OstrelPrompts::Daylight, {&Ability(20), &battle}, {&garden})), &battle);
}

// Clearing 4 is two steps from clearing 1, and of the suit of one of the cards.
TEST_F(AgainstDominance, TheDecreeGoesALongWayAndKeepsItsBirds) {
  Face(SkerraDynasties, {{3, 9}, {1, 2}, {8, 9}});
  Entity& troop = Add(SkerraDynasties, 3, 4);
  Entity& idle = Add(SkerraDynasties, 1, 6);
  auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
  Entity& bird = PutCard(AmbushBird, *skerra.moveDecree);
  Entity& mouse = PutCard(AmbushMouse, *skerra.moveDecree);
  const auto question = OneOf(SkerraPrompts::Resolve(DecreeTypes::Move), {&idle, &troop}, {&bird, &mouse});
  EXPECT_EQ(Source(question)->Parent(), &Node(4));
  // The way is 4, 0, 1. The mouse card fits clearing 4, but the second move starts in clearing 0,
  // a fox clearing, where only the bird will do. Spending the bird first would strand the troop
  // halfway.
  EXPECT_THAT(Targets(question), ElementsAre(&mouse));
  EXPECT_THAT(DestinationFrom(4, {&Node(5), &Node(11), &Node(0)}), ElementsAre(&Node(0)));

  mouse.MoveTo(*skerra.hand);
  EXPECT_TRUE(StepAgainstDominance(Me(), *question).empty()) << "one step leads nowhere";
}

}  // namespace
}  // namespace ai
