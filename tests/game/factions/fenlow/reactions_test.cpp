/*
 * Checks what happens to the insurgents outside their own choices: the outrage that others cause,
 * and the loss of a base or sympathy. The outrage tests march a warrior into a sympathetic
 * clearing and follow the card from the hand or the deck to the supporters. The loss tests either
 * call the removal directly through Remove or reach it through a battle. Remove can be given an
 * undo entry, which then holds all that the removal did.
 */
#include "foundation/messages/sequence_messages.h"
#include "game/factions/fenlow/fenlow_test.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

class FenlowOutrage : public FenlowTest {
 protected:
  // One of their warriors marches into the sympathetic fox clearing.
  void Provoke(const SuitList& hand) {
    PutSympathy({5});
    PutWarriors(Them, 1, Node(4));
    Fill(*Player(Them).hand, hand);
    // The marcher's turn comes last, after the token, the warrior and the hand are in place.
    // Clearing 4 is next to 5, so a single march is enough.
    JumpTo(Them, Checkpoints::Daylight);
    PlayUntil("OstrelBryxChoicePhase");
    Use(abilities::MarchAbility, {Pieces(Them, PieceTypes::Warrior, Node(4)).front()});
    Choose(Node(5));
  }
  bool IsDue() { return !AbilityTriggerUtils::RemoveAbilityCanUndo(Player(Them)); }
};

TEST_F(FenlowOutrage, TheOnlyMatchingCardMovesUnasked) {
  StartBare();
  // The clearing is a fox clearing, so only the second card fits and there is nothing to ask.
  Provoke({Mouse, Fox});
  EXPECT_THAT(Supporters(), ElementsAre(Fox));
  EXPECT_EQ(Log().back(), "Outrage! Ostrel Bryx gives up a card.");
  EXPECT_EQ(Player(Them).causedOutrages, 1);
  EXPECT_FALSE(IsDue());
}

TEST_F(FenlowOutrage, OfSeveralTheCauseChoosesAlsoAfterAReload) {
  StartBare();
  Provoke({Bird, Mouse, Fox});
  ASSERT_TRUE(IsAt("FenlowAllianceActions.Outrage"));
  EXPECT_EQ(Asked(), Them);

  // Asking again must restore the same choice. The bird counts as a match, so the first and third
  // cards are offered and the mouse is not.
  AskAgain();
  ASSERT_TRUE(IsAt("FenlowAllianceActions.Outrage"));
  const std::vector<Entity*> hand = Player(Them).hand->Children();
  EXPECT_THAT(Offered(), ElementsAre(hand[0], hand[2]));
  Choose(*hand[2]);
  EXPECT_THAT(Supporters(), ElementsAre(Fox));
  EXPECT_FALSE(IsDue());
}

TEST_F(FenlowOutrage, NoEarlierStepIsTakenBackFromUnderTheMove) {
  StartBare();
  PutSympathy({5});
  PutBuilding(Them, BuildingTypes::Recruiter, Node(4));
  // Two equal fox cards still count as a choice, which keeps the outrage open while undo is
  // checked.
  Fill(*Player(Them).hand, {Fox, Fox});
  JumpTo(Them, Checkpoints::Daylight);
  PlayUntil("OstrelBryxChoicePhase");
  Use(abilities::RecruitAbility);
  ASSERT_TRUE(CanUndo());

  // The recruiting before this could be taken back. Undoing it now would remove the very warrior
  // that caused the outrage, so the march has to close off the earlier step as well.
  Use(abilities::MarchAbility, {Pieces(Them, PieceTypes::Warrior, Node(4)).front()});
  Choose(Node(5));
  ASSERT_TRUE(IsAt("FenlowAllianceActions.Outrage"));
  EXPECT_FALSE(CanUndo());
}

TEST_F(FenlowOutrage, WithoutOneTheHandIsShownAndTheInsurgentsDraw) {
  StartBare();
  // The top card is remembered before the march, since drawing it is the only way it can reach the
  // supporters.
  Entity* top = match->playmat->deck->Children().front();
  Provoke({Mouse, Rabbit});
  EXPECT_THAT(Fenlow().supporters->Children(), ElementsAre(top));
  EXPECT_EQ(Player(Them).GetAttributeValue(KavonAttributes::OutrageHand, {}).size(), 2u);

  std::vector<AccountID> shownTo;
  // The effect is nested: a sequence message holds an effect message, which holds the mark for the
  // outrage. Both casts must succeed, and other messages are passed over. Only the insurgents'
  // account may appear, because the effect reveals a hand.
  for (const auto& [to, message] : messages) {
    const auto* inSequence = dynamic_cast<SequenceMessage*>(message.get());
    const auto* played = inSequence ? dynamic_cast<EffectPlayed*>(inSequence->msg.get()) : nullptr;
    if (played && dynamic_cast<MarkForOutrage*>(played->effectMessage.get())) shownTo.push_back(to);
  }
  EXPECT_THAT(shownTo, ElementsAre(Fenlow().accountID));
}

TEST_F(FenlowOutrage, ASixthSupporterNeedsABase) {
  // The fox hand gives up its own card, while the mouse hand makes the insurgents draw from the
  // deck. The limit of five without a base has to hold on both ways.
  for (const SuitList& hand : {SuitList{Fox}, SuitList{Mouse}}) {
    for (bool hasBase : {false, true}) {
      StartBare();
      if (hasBase) PutBase(8);
      Fill(*Fenlow().supporters, {Mouse, Mouse, Mouse, Mouse, Mouse});
      // Adds up both places a discarded card can end in, so the check doesn't depend on which card
      // the deck yields.
      const auto discarded = [&] { return Count(match->playmat->discard) + Count(match->playmat->dominanceArea); };
      const int before = discarded();
      Provoke(hand);
      EXPECT_EQ(Count(Fenlow().supporters), hasBase ? 6 : 5);
      EXPECT_EQ(discarded() - before, hasBase ? 0 : 1);
    }
  }
}

class FenlowLosses : public FenlowTest {
 protected:
  void Remove(Entity& piece, UndoNode* undo = nullptr) {
    // Whatever the match was about to do is dropped first, so that only the removal runs.
    match->GetThread(MatchThread::Main).Clear();
    Run(WithContext(Fenlow().RemoveThesePieces({&piece}, Player(Them), false, false, undo), Player(Them)));
  }
};

TEST_F(FenlowLosses, ABaseTakesSupportersAndHalfOfTheOfficers) {
  const struct {
    bool hasOtherBase;
    int officers;
    SuitList supporters;
    int officersLeft;
    SuitList supportersLeft;
  } cases[] = {
      {false, 0, {}, 0, {}},
      {false, 1, {Fox, Mouse, Bird}, 0, {Mouse}},
      {false, 2, {Rabbit, Fox, Mouse, Mouse, Mouse, Mouse, Mouse}, 1, {Mouse, Mouse, Mouse, Mouse, Mouse}},
      {true, 5, {Rabbit, Fox, Mouse, Mouse, Mouse, Mouse, Mouse}, 2, {Rabbit, Mouse, Mouse, Mouse, Mouse, Mouse}},
  };
  for (const auto& one : cases) {
    StartBare();
    Entity& base = PutBase(5);
    if (one.hasOtherBase) PutBase(8);
    PutOfficers(one.officers);
    Fill(*Fenlow().supporters, one.supporters);
    Remove(base);
    EXPECT_EQ(Supporters(), one.supportersLeft);
    EXPECT_EQ(Count(Fenlow().officerPile), one.officersLeft);
    EXPECT_EQ(Count(Fenlow().warriorArea), 10 - one.officersLeft);
    EXPECT_EQ(base.Parent(), Fenlow().buildingsArea);
  }
  // Each case starts a new match, so this log belongs to the last one: three of five officers and
  // the one fox.
  EXPECT_THAT(
      Log(), testing::Contains("Fenlow Alliance loses a base. Officers lost with it: 3. Matching supporters lost: 1."));
}

TEST_F(FenlowLosses, WhatABaseTookComesBackWithTheRemoval) {
  StartBare();
  Entity& base = PutBase(5);
  PutOfficers(3);
  const auto cards = Fill(*Fenlow().supporters, {Rabbit, Fox, Mouse, Mouse, Mouse, Mouse, Mouse});
  UndoNode& removal = match->CreateNewUndoEntry(Player(Them)).node;
  Remove(base, &removal);
  Run(WithContext(AsAction([&] { return KavonUndoActions::UndoChildNodes(&removal); }, *match), Player(Them)));
  // Compares the cards themselves and not just their suits, so the undo must bring back the same
  // cards. Their order in the pile is free.
  EXPECT_THAT(Fenlow().supporters->Children(), testing::UnorderedElementsAreArray(cards));
  EXPECT_EQ(Count(Fenlow().officerPile), 3);
}

TEST_F(FenlowLosses, InBattleThePlayerChoosesBetweenBaseAndSympathy) {
  StartBare();
  PutSympathy({5});
  Entity& base = PutBase(5);
  PutWarriors(Us, 1, Node(5));
  PutWarriors(Them, 3, Node(5));
  JumpTo(Them, Checkpoints::Daylight);
  PlayUntil("OstrelBryxChoicePhase");
  // Two hits fall on one warrior, a base and a token. The warrior goes first without a question,
  // and the second hit leaves the player to choose.
  LoadDice(2, 2);
  Use(abilities::BattleAbility, {&WarriorAt(5)});
  PlayUntil("ChoosePiecesToRemove");
  EXPECT_EQ(Asked(), Us);
  EXPECT_EQ(Warriors(Us, Node(5)), 0);

  Choose(*Pieces(Us, PieceTypes::Token, Node(5)).front());
  PlayUntil("OstrelBryxChoicePhase");
  EXPECT_EQ(base.Parent(), &Node(5));
  EXPECT_EQ(Count(Fenlow().tokensArea), 10);
  EXPECT_EQ(Count(Fenlow().supporters), 1) << "removing sympathy causes outrage";
}

}  // namespace
}  // namespace game
