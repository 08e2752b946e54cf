/*
 * Plays the daylight and evening of the Fenlow Alliance through their prompts: mobilizing,
 * crafting and training by day, operations led by officers in the evening. The tests prepare the
 * board, jump to a phase, and compare Position() before a step with Position() after it is undone
 * or cancelled. Much depends on what counts as one step, since several cards may belong to a
 * single use of an ability. The number of operations left is a separate count that has to follow
 * every undo across the border between the phases.
 */
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/fenlow/fenlow_test.h"
#include "game/match/prompts.h"

namespace game {
namespace {

using FenlowDaylight = FenlowTest;

TEST_F(FenlowDaylight, MobilizingStopsAtFiveWithoutABaseAndIsTakenBackAsOne) {
  StartBare();
  Fill(*Fenlow().supporters, {Fox, Fox, Fox});
  const auto hand = Fill(*Fenlow().hand, {Mouse, Bird, Rabbit});
  JumpTo(Us, Checkpoints::Daylight);
  const auto before = Position();

  Use(abilities::MobilizeAbility, {hand[1]});
  ASSERT_TRUE(IsAt("MobilizeAbility"));
  // Three supporters and these two make five, the limit without a base.
  Choose(*hand[0]);
  EXPECT_THAT(Supporters(), ElementsAre(Fox, Fox, Fox, Bird, Mouse));
  EXPECT_EQ(Prompt(), Prompts::EndTurn) << "there is no room for the third, so daylight is over";

  // Both cards belong to one use of the ability, so a single undo returns them.
  Undo();
  EXPECT_EQ(Prompt(), FenlowPrompts::Daylight);
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowDaylight, TakingBackThePassKeepsWhatWasMobilizedBeforeIt) {
  StartBare();
  const auto hand = Fill(*Fenlow().hand, {Mouse, Rabbit});
  JumpTo(Us, Checkpoints::Daylight);
  Use(abilities::MobilizeAbility, {hand[0]});
  // The first refusal ends the mobilizing, which still had a card to ask for, and the second ends
  // daylight. They are undone separately.
  Decline();
  ASSERT_EQ(Prompt(), FenlowPrompts::Daylight);
  Decline();
  ASSERT_EQ(Prompt(), Prompts::EndTurn);

  Undo();
  EXPECT_EQ(Prompt(), FenlowPrompts::Daylight);
  EXPECT_THAT(Supporters(), ElementsAre(Mouse));
  Undo();
  EXPECT_THAT(Supporters(), IsEmpty());
}

TEST_F(FenlowDaylight, CardsThatAreMobilizedOneByOneStaySoAfterAReload) {
  StartBare();
  const auto hand = Fill(*Fenlow().hand, {Mouse, Rabbit, Fox});
  JumpTo(Us, Checkpoints::Daylight);
  const auto before = Position();
  Use(abilities::MobilizeAbility, {hand[0]});
  Choose(*hand[1]);
  // Both cards were already supporters at this point, so they survive the reload, and yet one undo
  // still returns the pair.
  Reload();
  EXPECT_THAT(Supporters(), ElementsAre(Mouse, Rabbit));
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowDaylight, ABaseLiftsTheLimitAndAScenarioMayBarBirds) {
  // The callback changes the rules of the seat for this match.
  StartBare([](auto& seat) { seat.canMobilizeBirds = false; });
  PutBase(5);
  Fill(*Fenlow().supporters, {Fox, Fox, Fox, Fox, Fox});
  const auto hand = Fill(*Fenlow().hand, {Mouse, Bird, Rabbit});
  JumpTo(Us, Checkpoints::Daylight);

  Use(abilities::MobilizeAbility, {hand[0]});
  // The bird is barred and the mouse is gone, which leaves the rabbit. A sixth supporter is
  // accepted because of the base.
  EXPECT_THAT(Offered(), ElementsAre(hand[2]));
  Decline();
  EXPECT_EQ(Prompt(), FenlowPrompts::Daylight);
  EXPECT_EQ(Count(Fenlow().supporters), 6);
  // Declining must also clear the ability in progress, not just close its prompt.
  EXPECT_EQ(Fenlow().GetAttributeValue(KavonAttributes::ChosenAbility), EntityID::Empty);
}

TEST_F(FenlowDaylight, TrainingTakesACardOfABaseAndIsTakenBack) {
  StartBare();
  const auto hand = Fill(*Fenlow().hand, {Mouse, Bird, Fox});
  JumpTo(Us, Checkpoints::Daylight);
  EXPECT_FALSE(OfferedAbility(abilities::TrainAbility));

  PutBase(5);
  // The base was put down behind the back of the open question, so the offer has to be worked out
  // again.
  AskAgain();
  const auto before = Position();
  // Clearing 5 is a fox clearing, so the fox and the bird match and the mouse doesn't.
  EXPECT_THAT(TargetsOf(*OfferedAbility(abilities::TrainAbility)), ElementsAre(hand[1], hand[2]));
  Use(abilities::TrainAbility, {hand[2]});
  EXPECT_EQ(hand[2]->Parent(), match->playmat->discard);
  EXPECT_EQ(Count(Fenlow().officerPile), 1);
  EXPECT_EQ(Log().back(), "Fenlow Alliance trains an officer.");

  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowDaylight, CardsThatAreSetAsideComeBackUnlessTheTrainingIsComplete) {
  StartBare([](auto& seat) { seat.trainCost = 3; });
  PutBase(5);
  Fill(*Fenlow().hand, {Fox, Bird, Fox, Mouse});
  JumpTo(Us, Checkpoints::Daylight);
  const auto before = Position();
  const auto setAsideTwo = [&] {
    // The cards are looked up anew each time because the hand may be in another order after they
    // came back.
    Use(abilities::TrainAbility, {Fenlow().GetCardsForTraining().front()});
    EXPECT_EQ(PromptText(), "Choose 2 cards that match a base, to spend for an officer.");
    Choose(*Offered().front());
    EXPECT_TRUE(IsAt("SingleTrainAbility"));
  };

  setAsideTwo();
  Decline();
  EXPECT_EQ(Position(), before);
  // Nothing was completed, so there is no step to take back.
  EXPECT_FALSE(CanUndo());

  setAsideTwo();
  // Cards that are merely set aside aren't kept by a reload. This differs from mobilizing, where
  // each card counts as soon as it is chosen.
  Reload();
  EXPECT_EQ(Position(), before);

  setAsideTwo();
  Choose(*Offered().front());
  EXPECT_EQ(Count(Fenlow().officerPile), 1);
  EXPECT_THAT(SuitsOf(*Fenlow().hand), ElementsAre(Mouse));
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowDaylight, ALessonNarrowsWhatMayEverBeOffered) {
  StartBare();
  EXPECT_EQ(Fenlow().GetPossibleDaylightActions().size(), 5u) << "with dominance and undo";
  EXPECT_EQ(Fenlow().GetPossibleEveningActions().size(), 5u);
  // Naming three abilities cuts the five possible choices of each phase down to one.
  Fenlow().SetAttribute(KavonAttributes::OverridePossibleAvailableSelections,
                        {abilities::TrainAbility, abilities::ClaimDominanceAbility, abilities::BattleAbility});
  EXPECT_EQ(Fenlow().GetPossibleDaylightActions().size(), 1u);
  EXPECT_EQ(Fenlow().GetPossibleEveningActions().size(), 1u);
}

// Stops short of the evening, so a test can add pieces before it jumps there. Two officers then
// give two operations.
class FenlowEvening : public FenlowTest {
 protected:
  // Two officers, and a base with two warriors in clearing 5.
  FenlowEvening() {
    StartBare();
    PutSympathy({5});
    PutBase(5);
    PutWarriors(Us, 2, Node(5));
    PutOfficers(2);
  }
};

TEST_F(FenlowEvening, EachOfficerLeadsOneOperationAndThenTheBasesDraw) {
  PutBase(6);
  JumpTo(Us, Checkpoints::Evening);
  // While operations are left the button skips them. Once they are used up it disappears, though
  // declining still ends the turn.
  EXPECT_EQ(Button(), PhaseButtonTypes::Skip);
  Use(abilities::FenlowAllianceRecruitAbility, {&Node(6)});
  Reload();
  EXPECT_EQ(Operations(), 1) << "the officers aren't counted again";
  Use(abilities::FenlowAllianceRecruitAbility, {&Node(6)});
  EXPECT_EQ(Warriors(Us, Node(6)), 2);

  EXPECT_EQ(Prompt(), Prompts::EndTurn);
  EXPECT_EQ(Button(), PhaseButtonTypes::None);
  Decline();
  // One card, and one more for each of the two bases.
  EXPECT_EQ(Count(Fenlow().hand), 3);
  EXPECT_EQ(Asked(), Them);
}

TEST_F(FenlowEvening, OperationsThatAreSkippedLapse) {
  JumpTo(Us, Checkpoints::Evening);
  Decline();
  EXPECT_EQ(Operations(), 0);
  EXPECT_EQ(Asked(), Them);
}

TEST_F(FenlowEvening, ThereAreNoOperationsLeftInADaylightThatIsTakenBack) {
  const auto hand = Fill(*Fenlow().hand, {Mouse, Rabbit});
  JumpTo(Us, Checkpoints::Daylight);
  Use(abilities::MobilizeAbility, {hand[0]});
  Decline();
  Decline();
  // The operations were handed out on entering the evening, so undoing the pass has to withdraw
  // them again.
  ASSERT_EQ(Operations(), 2);
  Undo();
  EXPECT_EQ(Prompt(), FenlowPrompts::Daylight);
  EXPECT_EQ(Operations(), 0);
}

TEST_F(FenlowEvening, AMoveCostsAnOperationUnlessItIsCancelled) {
  PutSympathy({4});
  JumpTo(Us, Checkpoints::Evening);
  const auto before = Position();
  Use(abilities::FenlowAllianceMoveAbility, {&WarriorAt(5)});
  // Cancelling at the choice of a clearing must cost nothing and leave no ability in progress, or
  // the second attempt would start from a false state.
  Decline();
  EXPECT_EQ(Position(), before);
  EXPECT_EQ(Fenlow().GetAttributeValue(KavonAttributes::ChosenAbility), EntityID::Empty);

  Use(abilities::FenlowAllianceMoveAbility, {&WarriorAt(5)});
  Choose(Node(4));
  ChooseNumber(2);
  EXPECT_EQ(Warriors(Us, Node(4)), 2);
  EXPECT_EQ(Operations(), 1);
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowEvening, WithOneBaseRecruitingAsksForNoClearing) {
  JumpTo(Us, Checkpoints::Evening);
  const auto before = Position();
  // This refers into the open question, so it has to be read before the next answer replaces that
  // question.
  const auto& offered = Question<SelectionWithTargetsRequired>().targetMap;
  EXPECT_FALSE(offered.at(OfferedAbility(abilities::FenlowAllianceRecruitAbility)->entityID).front()->selected);
  Use(abilities::FenlowAllianceRecruitAbility);
  EXPECT_EQ(Warriors(Us, Node(5)), 3);
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowEvening, OrganizingTurnsAWarriorIntoSympathy) {
  PutWarriors(Us, 1, Node(0));
  PutWarriors(Us, 1, Node(8));
  JumpTo(Us, Checkpoints::Evening);
  const auto before = Position();
  // Clearing 5 has warriors too, but it is sympathetic already.
  EXPECT_THAT(Clearings(TargetsOf(*OfferedAbility(abilities::OrganizeAbility))), ElementsAre(8));

  Use(abilities::OrganizeAbility, {&WarriorAt(8)});
  EXPECT_TRUE(Node(8).HasSympathy());
  EXPECT_EQ(Warriors(Us, Node(8)), 0);
  // The rule went with the last warrior, so the stored ruler has to be updated as well.
  EXPECT_EQ(Node(8).GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid), Factions::Invalid);
  EXPECT_EQ(Points(Us), 1);
  EXPECT_EQ(Operations(), 1);
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowDaylight, AWarriorThatHasCraftedIsTheSameAfterOperationsAreTakenBack) {
  StartBare([](auto& seat) { seat.useWarriorsToCraft = true; });
  PutBase(5);
  for (const int clearing : {4, 5}) PutWarriors(Us, 1, Node(clearing));
  PutOfficers(3);
  SetHand(Us, {archetypes::ForgeHammerFox, archetypes::CrossbowMouse});
  JumpTo(Us, Checkpoints::Daylight);
  // The fox card is crafted by the warrior in clearing 5, which is exhausted from then on. The one
  // in 4 stays fresh, and this difference shows whether an undo returns the right piece to each
  // clearing.
  Use(abilities::CraftAbility, {Fenlow().hand->Children().front()});
  if (Prompt() == FenlowPrompts::Daylight) Decline();
  // Goes back to daylight, or as far as undoing allows, checks both warriors, and passes on to the
  // evening for the next round.
  const auto expectAsBefore = [this] {
    while (CanUndo() && Prompt() != FenlowPrompts::Daylight) Undo();
    EXPECT_TRUE(IsExhausted(WarriorAt(5)));
    EXPECT_FALSE(IsExhausted(WarriorAt(4)));
    if (Prompt() == FenlowPrompts::Daylight) Decline();
  };
  Use(abilities::FenlowAllianceMoveAbility, {&WarriorAt(5)});
  Choose(Node(4));
  // The first move brought both warriors together in 4, so this one asks for a number and sends
  // one of them to 5.
  Use(abilities::FenlowAllianceMoveAbility, {&WarriorAt(4)});
  Choose(Node(5));
  ChooseNumber(1);
  expectAsBefore();
  // This time the exhausted warrior leaves the map and a recruit takes its place in 5. Undoing has
  // to restore the exhaustion along with the warrior.
  Use(abilities::OrganizeAbility, {&WarriorAt(5)});
  Use(abilities::FenlowAllianceRecruitAbility);
  expectAsBefore();
}

TEST_F(FenlowEvening, WarriorsThatComeBackFromTheHospitalCountForTheNextOffer) {
  Clear(Node(5));
  // Buildings count towards rule, so they are moved away and warriors alone decide clearing 0. The
  // next line tops up the opponent to exactly two.
  for (Entity* building : Pieces(Them, PieceTypes::Building, Node(0))) building->MoveTo(Node(8));
  PutWarriors(Them, 2 - Warriors(Them, Node(0)), Node(0));
  PutWarriors(Us, 2, Node(0));
  Entity* card = Fill(*Player(Them).hand, {Fox}).front();
  JumpTo(Us, Checkpoints::Evening);
  // The dice are set before the battle starts: two hits on the defender and none on us, which
  // empties the clearing of its warriors.
  LoadDice(2, 0);
  Use(abilities::BattleAbility, {Pieces(Them, PieceTypes::Warrior, Node(0)).front()});
  ASSERT_TRUE(IsAt("FieldHospitalSelection"));
  ASSERT_EQ(Node(0).GetRulingFaction(), Us);

  // The two warriors return, and at two against two the insurgents no longer rule. The next offer
  // must be worked out after that and not from the state at the end of the battle.
  Choose(*card);
  EXPECT_TRUE(OfferedAbility(abilities::BattleAbility));
  EXPECT_FALSE(OfferedAbility(abilities::FenlowAllianceMoveAbility)) << "the insurgents rule nowhere any more";
}

TEST_F(FenlowEvening, AWinningOperationEndsTheGameWithoutADraw) {
  PutWarriors(Us, 1, Node(8));
  // Organizing scores one point here, so 29 becomes 30 and wins. The game ends with an operation
  // unused and without the card that the evening would have drawn.
  Fenlow().SetAttribute(KavonAttributes::VictoryPoints, 29);
  JumpTo(Us, Checkpoints::Evening);
  Use(abilities::OrganizeAbility, {&WarriorAt(8)});
  EXPECT_TRUE(IsOver());
  EXPECT_EQ(Count(Fenlow().hand), 0);
}

}  // namespace
}  // namespace game
