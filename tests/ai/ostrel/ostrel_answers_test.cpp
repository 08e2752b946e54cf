/*
 * Tests how the industrial faction's computer answers single questions about starting places,
 * buildings, marches, battles, losses and the hospital. The helpers rebuild a question of the game
 * under its own prompt, put it to the profile, and reduce the answer to clearing numbers, a count
 * or a building type. The answers depend on the board, the hand and cachedPlan, which the tests
 * fill in themselves. Some answers also use up the plan, so the order of the questions within a
 * test matters.
 */
#include "ai/ostrel/ostrel_judgement_test.h"
#include "game/records/playmat_records.h"

namespace ai::ostrel {
namespace {

using namespace archetypes;

class OstrelAnswers : public OstrelJudgementTest {
 protected:
  int StartingPlace(const std::string& building) {
    const std::string prompt = "kavon.varne.actions.OstrelBryxActions.OstrelPlaceStartingBuildings." + building;
    return Clearings(Targets(Among(prompt, {&Node(0), &Node(1), &Node(4)}))).at(0);
  }

  // Records the move under way on the playmat, where the profile can find its origin and
  // destination. Each call replaces the move before.
  void BeginMove(int origin, int destination) {
    const auto move = Make<MoveInfo>();
    move->nodeToMoveFrom = Node(origin).entityID;
    move->nodeToMoveTo = Node(destination).entityID;
    match->playmat->SetAttribute(KavonAttributes::MoveInformation, move);
  }
  int WarriorsMoved(int origin, int destination, int offered) {
    BeginMove(origin, destination);
    const auto question = Asking<IntChoiceRequired>("kavon.varne.actions.MovePiece.NumberToMove");
    question->amount = offered;
    return Number(question);
  }
  // One warrior stands for each clearing, so every origin passed in must hold at least one. An
  // empty result means that it declines the second move.
  std::vector<int> SecondOrigin(const std::vector<int>& origins) {
    std::vector<Entity*> warriors;
    for (int origin : origins) warriors.push_back(Pieces(OstrelBryx, PieceTypes::Warrior, Node(origin)).at(0));
    return Clearings(Targets(Among("kavon.varne.actions.MovePieces.SelectSource", warriors)));
  }

  BuildingTypes Built(int clearing, const std::vector<BuildingTypes>& disabled = {}) {
    const auto question =
        Asking<ArchetypeCustomChoiceRequired>("kavon.varne.abilities.OstrelBryxAbilities.ChooseBuilding");
    question->sourceEntity = Node(clearing).entityID;
    // The buttons follow the order of OstrelBuildingTypes, so that the chosen index leads back to
    // the type. Disabled types keep their button, as leaving them out would shift the indices.
    for (BuildingTypes type : OstrelBuildingTypes) {
      const auto button = Make<MutableAttributes>();
      button->SetAttribute(KavonAttributes::BuildingType, type);
      button->SetAttribute(KavonAttributes::Disabled, std::ranges::count(disabled, type) > 0);
      question->buttons.push_back(button);
    }
    const int index = Number(question);
    return index < 0 ? BuildingTypes::None : OstrelBuildingTypes.at(index);
  }
};

// 0 is a fox clearing, 1 a rabbit's and 4 a mouse's. Boots are crafted with one rabbit, a sword with two foxes.
TEST_F(OstrelAnswers, TheFirstBuildingsGoWhereTheHandCanUseThem) {
  Me().player.Keep()->MoveTo(Node(0));
  SetHand(OstrelBryx, {RoadBootsFox, AmbushMouse});
  // The boots are a fox card, which suits a sawmill in the fox clearing, but they are crafted with
  // a rabbit, which calls for the workshop in 1.
  EXPECT_EQ(StartingPlace("Sawmill"), 0);
  EXPECT_EQ(StartingPlace("Workshop"), 1);
  SetHand(OstrelBryx, {AmbushBird, AmbushMouse});
  // The mouse is now the only card with the suit of a clearing on offer.
  EXPECT_EQ(StartingPlace("Sawmill"), 4);
  Me().player.Keep()->MoveTo(Node(1));
  SetHand(OstrelBryx, {RoadBootsFox, AmbushRabbit});
  EXPECT_EQ(StartingPlace("Sawmill"), 0) << "the keep's clearing is left to the workshop";
}

TEST_F(OstrelAnswers, SawmillsStandNearTheKeepAndRecruitersBehindTheLines) {
  Add(OstrelBryx, Keep, 0);
  EXPECT_EQ(Built(0), Sawmill);
  EXPECT_EQ(Built(0, {Sawmill}), Workshop);
  EXPECT_EQ(Built(4), Workshop);
  // These are all the neighbours of 4, so 4 now lies behind the lines.
  Deploy({{0, 1}, {5, 1}, {11, 1}});
  EXPECT_EQ(Built(4, {Sawmill}), Recruiter);
  EXPECT_EQ(Built(4, {Sawmill, Workshop, Recruiter}), BuildingTypes::None);
}

TEST_F(OstrelAnswers, AMarchFollowsItsPlanWhichEndsWithTheLastMove) {
  Deploy({{0, 5}, {1, 1}, {11, 3}});
  // The last number is what the destination should hold in the end, not how many march. Clearing 1
  // has one warrior, so 3 - 1 = 2 set out; 10 is empty, so both of its 2 have to come from 11.
  Me().cachedPlan = {.firstMarch = Orders(0, 1, 3), .secondMarch = Orders(11, 10, 2)};
  BeginMove(0, 1);
  EXPECT_THAT(Targets(Among("kavon.varne.actions.MovePieces.SelectDestination", {&Node(4), &Node(1), &Node(3)})),
              ElementsAre(&Node(1)));
  EXPECT_EQ(WarriorsMoved(0, 1, 5), 2);
  EXPECT_EQ(WarriorsMoved(0, 4, 5), 1) << "a move that isn't planned";
  EXPECT_THAT(SecondOrigin({0, 1, 11}), ElementsAre(11));
  // The planned origin 11 isn't on offer, and no other clearing replaces it.
  EXPECT_THAT(SecondOrigin({0, 1}), IsEmpty());
  EXPECT_EQ(WarriorsMoved(11, 10, 3), 2);
  EXPECT_FALSE(Me().cachedPlan);

  // 9 - 1 = 8 warriors would be needed, but only 5 are offered, so all five go.
  Me().cachedPlan = {.firstMarch = Orders(0, 1, 9), .attack = AttackOrders{&Node(1), SkerraDynasties}};
  EXPECT_EQ(WarriorsMoved(0, 1, 5), 5);
  EXPECT_TRUE(Me().cachedPlan) << "the battle is still to come";
  EXPECT_THAT(SecondOrigin({0, 1, 11}), IsEmpty());
}

TEST_F(OstrelAnswers, WithoutAPlanOnlySpareWarriorsMove) {
  Add(OstrelBryx, Sawmill, 0);
  Add(OstrelBryx, Sawmill, 11);
  // Both clearings have a sawmill to guard. The pair in 0 stays, while 11 has a third warrior to
  // spare.
  Deploy({{0, 2}, {11, 3}});
  EXPECT_THAT(SecondOrigin({0, 11}), ElementsAre(11));
  EXPECT_THAT(SecondOrigin({0}), IsEmpty());
}

TEST_F(OstrelAnswers, WithoutAPlanEnoughMoveToTakeRoomToBuildAndElseHalf) {
  Deploy({{0, 8}, {4, 1}});
  Add(SkerraDynasties, 1, 4);
  Add(SkerraDynasties, Roost, 4);
  // The enemy has a warrior and a roost here, two pieces against one. Two more warriors make it
  // three to two.
  EXPECT_EQ(WarriorsMoved(0, 4, 8), 2);
  Add(SkerraDynasties, Roost, 4);
  // The second roost leaves no room to build, so taking the clearing gains nothing and half of the
  // eight go.
  EXPECT_EQ(WarriorsMoved(0, 4, 8), 4);
  Add(FenlowAlliance, Sympathy, 1);
  // Three of eight stay, and half of the other five is 2 in whole numbers. With the keep in 0 only
  // one stays, and half of seven gives 3.
  EXPECT_EQ(WarriorsMoved(0, 4, 8), 2) << "three stay for martial law";
  Add(OstrelBryx, Keep, 0);
  EXPECT_EQ(WarriorsMoved(0, 4, 8), 3) << "one stays with the assets";
}

// Moving no warriors would cancel the march, and the computer would choose it again forever.
TEST_F(OstrelAnswers, AKeepThatMustBeDefendedStillSendsOneWarrior) {
  match->matchInitData->options["DefendKeep"] = "true";
  Add(OstrelBryx, Keep, 0);
  // The results fit a garrison of four: 8 - 4 = 4 may go, while 4 - 4 = 0 and 3 - 4 are both
  // raised to 1.
  EXPECT_EQ(WarriorsMoved(0, 1, 8), 4);
  EXPECT_EQ(WarriorsMoved(0, 1, 4), 1);
  EXPECT_EQ(WarriorsMoved(0, 1, 3), 1);
}

TEST_F(OstrelAnswers, ThePlannedBattleScoresHigherOnceAndOneThatCostsGuardsLower) {
  Add(OstrelBryx, Sawmill, 1);
  Deploy({{1, 2}});
  Entity& here = Add(SkerraDynasties, 1, 1);
  Entity& elsewhere = Add(SkerraDynasties, 1, 2);
  const auto modifiers = [&](Entity& target, double losses) {
    std::vector<double> values;
    for (const auto& reason : Me().AdditionalBattleScoreModifiers(target, {.expectedDamages = Decimal(losses)})) {
      values.push_back(static_cast<double>(reason.modifier));
    }
    return values;
  };
  Me().cachedPlan = {.firstMarch = Orders(0, 1, 2), .attack = AttackOrders{&Node(1), SkerraDynasties}};
  // Asking about another battle must not use up the bonus, so this check comes before the one for
  // the planned battle.
  EXPECT_THAT(modifiers(elsewhere, 0), IsEmpty());
  // 15 for the planned battle, less 3 because losses of about two would strip the sawmill of its
  // guards. The next call finds the bonus used up, and 0.4 is too small a loss to cost a guard.
  EXPECT_THAT(modifiers(here, 1.5), ElementsAre(15, -3));
  EXPECT_THAT(modifiers(here, 0.4), IsEmpty());
}

TEST_F(OstrelAnswers, LosesWoodFirstAndTheKeepLast) {
  const std::vector pieces = {&Add(OstrelBryx, Keep, 0), &Add(OstrelBryx, Workshop, 0), &Add(OstrelBryx, Sawmill, 0),
                              &Add(OstrelBryx, Recruiter, 0), &Add(OstrelBryx, Wood, 0)};
  const auto step = Make<KnapsackEntityListTargetInformation>();
  for (const Entity* piece : pieces) step->validTargets[piece->entityID] = 1;
  step->targetWeight = 3;
  const auto question = Among("kavon.varne.entities.PlayableClasses.ChoosePiecesToRemove", pieces);
  // Replaces the plain list step by the weighted one. The question shares the step object, so the
  // weight changed further down takes effect without a new question.
  question->targetMap.begin()->second = {step};
  EXPECT_THAT(Targets(question), ElementsAre(pieces[4], pieces[3], pieces[2]));
  // Wood and recruiter make 2 of the 3 needed. The sawmill would now bring the sum to 4, so the
  // workshop with its weight of 1 fills the gap.
  step->validTargets[pieces[2]->entityID] = 2;
  EXPECT_THAT(Targets(question), ElementsAre(pieces[4], pieces[3], pieces[1]));
}

TEST_F(OstrelAnswers, TheHospitalIsPaidForTwoOrForAGuardOfTheKeep) {
  Me().player.Keep()->MoveTo(Node(0));
  const auto hand = SetHand(OstrelBryx, {AmbushFox, RoadBootsFox});
  const auto payment = [&](int fallen) {
    const auto question = Among("kavon.varne.actions.OstrelBryxActions.FieldHospitalSelection", hand);
    // The profile learns the number of the fallen from this variable of the prompt, as nothing
    // else in the question carries it.
    question->prompt->textVars.WithObject("[count]", fallen);
    return Targets(question);
  };
  // With no guard at the keep, even one warrior is worth a card, and it gives up the boots rather
  // than the ambush.
  EXPECT_THAT(payment(1), ElementsAre(hand[1]));
  Deploy({{0, 2}});
  EXPECT_THAT(payment(1), IsEmpty());
  EXPECT_THAT(payment(2), ElementsAre(hand[1]));
}

}  // namespace
}  // namespace ai::ostrel
