/*
 * Plays the birdsong phase of the decree faction: the draw for an empty hand, the cards added to
 * the decree, and the new roost for a player who has none. SetUp starts a match with a fixed
 * leader, after which a test arranges hand, deck or board and jumps to a checkpoint. Offers,
 * targets, buttons and log are then compared, often again after a reload or an undo.
 */
#include "game/factions/pieces.h"
#include "game/factions/skerra/skerra_test.h"
#include "runtime/entropy.h"

namespace game {
namespace {

using enum DecreeTypes;

class SkerraBirdsong : public SkerraTest {
 protected:
  void SetUp() override { Lead(archetypes::WreckerLeader); }

  std::optional<PhaseButtonTypes> Button() {
    const auto& attributes = Question().attributes;
    return attributes ? attributes->GetAttributeValue(KavonAttributes::GeneralPhaseButton) : std::nullopt;
  }
  // Without a roost, and with an enemy in every clearing but these.
  void ExileAllBut(const std::vector<int>& empty) {
    // Sends the first roost and its warriors back before the enemies are placed. Clearing 0 is
    // left out of the loop because the keep stands there.
    Clear(Node(8));
    for (int index = 1; index < 12; ++index) {
      if (!std::ranges::count(empty, index)) PutWarriors(Ostrel, 1, Node(index));
    }
    JumpTo(Skerra, SkerraCheckpoints::RestoreRoosts);
  }
};

TEST_F(SkerraBirdsong, AnEmptyHandDrawsACardThatMustBeAdded) {
  JumpTo(Skerra);
  ASSERT_TRUE(IsAt("ChooseDecrees"));
  EXPECT_EQ(LogKeys().back(), "Log.Special.Birdsong.Draw");
  EXPECT_EQ(Offered(), Seat().hand->Children());
  EXPECT_THAT(TargetsOf(*Offered().at(0)),
              ElementsAre(&Column(Move), &Column(Recruit), &Column(Battle), &Column(Build)));
  EXPECT_TRUE(Question<SelectionWithTargetsRequired>().forced);
}

TEST_F(SkerraBirdsong, ADrawIsToldOnlyWhenThereIsACardToDraw) {
  // The loop runs over a copy, since MoveTo changes the list of children it would otherwise be
  // walking.
  for (Entity* card : std::vector(match->playmat->deck->Children())) card->MoveTo(match->playmat->box);
  JumpTo(Skerra, Checkpoints::Birdsong);
  EXPECT_THAT(LogKeys(), Not(Contains("Log.Special.Birdsong.Draw")));
  EXPECT_FALSE(CanUndo()) << "there was no card to add either";

  Entity& discarded = PutCard(Fox, *match->playmat->discard);
  JumpTo(Skerra, Checkpoints::Birdsong);
  EXPECT_THAT(Offered(), ElementsAre(&discarded));
  EXPECT_EQ(LogKeys().back(), "Log.Special.Birdsong.Draw");
}

TEST_F(SkerraBirdsong, NoStepBeforeTheDrawCanBeTakenBack) {
  PutCard(archetypes::SharedDrawRabbit, *Seat().persistentArea);
  JumpTo(Skerra);
  Decline();
  ASSERT_EQ(LogKeys().back(), "Log.Special.Birdsong.Draw");
  // The draw comes after the declined card, yet it bars the way back to that step too.
  EXPECT_FALSE(CanUndo());
}

TEST_F(SkerraBirdsong, WhoeverLeavesAfterADrawFindsTheSameHand) {
  PutCard(archetypes::RuleTallyBird, *Seat().persistentArea);
  const struct {
    int checkpoint;
    std::size_t held;
  } cases[] = {{Checkpoints::Birdsong, 0}, {Checkpoints::Evening, 5}};
  for (const auto& [checkpoint, held] : cases) {
    SCOPED_TRACE(checkpoint);
    SetHand(Skerra, std::vector(held, Fox));
    // The deck is empty, so the draw shuffles the discard pile.
    for (Entity* card : std::vector(match->playmat->deck->Children())) card->MoveTo(match->playmat->discard);
    JumpTo(Skerra, checkpoint);
    const std::vector<EntityID> hand = IDsOf(Seat().hand->Children());
    ASSERT_EQ(hand.size(), held + 1);
    // The loading runs under a fixed random value, so a hand that was drawn anew instead of read
    // from the save could differ from the one noted above.
    entropy::Fix(2);
    Reload();
    EXPECT_EQ(IDsOf(Seat().hand->Children()), hand);
  }
}

TEST_F(SkerraBirdsong, AddsTwoCardsOfWhichOneMayBeABirdAndTakesBackTheLastOfAColumn) {
  const auto cards = SetHand(Skerra, {Bird, Bird, Fox});
  Entity &bird = *cards[0], &otherBird = *cards[1], &fox = *cards[2];
  JumpTo(Skerra);
  Choose(bird, {&Column(Recruit)});
  // The other bird is missing because one bird is already added. The first one is offered so that
  // it can be taken back.
  EXPECT_THAT(Offered(), ElementsAre(&fox, &bird));
  EXPECT_EQ(Button(), PhaseButtonTypes::Skip);

  Choose(fox, {&Column(Recruit)});
  // Two cards are in, so the hand offers nothing more. The bird lies under the fox in the same
  // column and can be taken back only after it.
  EXPECT_THAT(Offered(), ElementsAre(&fox));
  EXPECT_EQ(Button(), PhaseButtonTypes::MoveToDaylight);

  Choose(fox, {Seat().hand});
  Choose(bird, {Seat().hand});
  EXPECT_THAT(Offered(), ElementsAre(&otherBird, &fox, &bird));
  EXPECT_TRUE(Question<SelectionWithTargetsRequired>().forced);
  EXPECT_THAT(LogKeys(), Not(Contains("Log.Decree.Assignment")));
}

TEST_F(SkerraBirdsong, GoesOnWithTheSecondCardAfterAReloadAndAfterAnUndo) {
  const auto cards = SetHand(Skerra, {Fox, Mouse, Rabbit});
  // Ids are kept instead of references, because the cards are looked up again after the reload and
  // the undo.
  const EntityID fox = cards[0]->entityID, mouse = cards[1]->entityID;
  JumpTo(Skerra);
  Choose(Find(fox), {&Column(Battle)});
  Reload();
  EXPECT_THAT(TargetsOf(Find(fox)), ElementsAre(Seat().hand));
  Decline();
  EXPECT_THAT(Log(), Contains(testing::EndsWith("card to the decree: Battle.")));
  EXPECT_GE(Seat().CurrentTurnLocation(), Checkpoints::Daylight);

  Undo();
  ASSERT_TRUE(IsAt("ChooseDecrees"));
  EXPECT_THAT(LogKeys(), Not(Contains("Log.Decree.Assignment")));
  Choose(Find(mouse), {&Column(Move)});
  // The fox is still in its column after the undo, so the mouse is the second addition and the
  // rabbit is no longer offered. Each of the two is the last of its own column.
  EXPECT_THAT(Offered(), ElementsAre(&Find(fox), &Find(mouse)));
}

TEST_F(SkerraBirdsong, GoingBackToTheStartOfBirdsongGrantsNoAdditionsYet) {
  SetHand(Skerra, {Fox});
  SetHand(Ostrel, {Fox});
  PutCard(archetypes::SharedDrawRabbit, *Seat().persistentArea);
  PutCard(archetypes::CardSnatchFox, *Seat().persistentArea);
  Seat().SetAttribute(KavonAttributes::RemainingActions, 0);  // as a turn leaves it
  JumpTo(Skerra);
  Decline();
  ASSERT_TRUE(IsAt("BirdsongActivations"));
  Undo();
  EXPECT_TRUE(IsAt("ChooseInterruptCards"));
  // A value above 0 here would mean that the additions were granted before their step was reached.
  EXPECT_EQ(Seat().GetAttributeValue(KavonAttributes::RemainingActions, 0), 0);
}

TEST_F(SkerraBirdsong, ANewRoostGoesWhereTheFewestWarriorsStandAndCanBeTakenBack) {
  ExileAllBut({4, 10});
  ASSERT_TRUE(IsAt("RestoreSkerraChoice"));
  EXPECT_THAT(Clearings(Offered()), testing::UnorderedElementsAre(4, 10));
  Choose(Node(10));
  EXPECT_NE(RoostIn(Node(10)), nullptr);
  EXPECT_EQ(Warriors(Skerra, Node(10)), 3);

  Undo();
  EXPECT_TRUE(IsAt("RestoreSkerraChoice"));
  EXPECT_THAT(Node(10).Children(), IsEmpty());
  // Six roosts remain after the set-up, and clearing the board returned the seventh.
  EXPECT_EQ(Seat().roosts->Children().size(), 7);
}

TEST_F(SkerraBirdsong, TheOnlySiteIsTakenForGoodWithTheWarriorsThatAreLeft) {
  // The clearing must be emptied before the supply is cut. Otherwise its six warriors would return
  // later, and the new roost would get the usual three instead of two.
  Clear(Node(8));
  LeaveInSupply(2);
  ExileAllBut({4});
  EXPECT_NE(RoostIn(Node(4)), nullptr);
  EXPECT_EQ(Warriors(Skerra, Node(4)), 2);
  EXPECT_FALSE(CanUndo());
}

}  // namespace
}  // namespace game
