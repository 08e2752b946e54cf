/*
 * Runs the Draw action and the evening steps around it, then compares the events they report,
 * where the cards end up and which question is left open. Drawing covers single draws, with the
 * deck full, empty or without any discards to refill it. HandLimitTest covers giving up surplus
 * cards: a test fills the hand, runs the step, answers with Choose or Decline and looks at the
 * next question. After Resume the same step is run again and has to find its way back to where it
 * stood.
 */
#include "game/cards/draw.h"

#include "engine/actions/events.h"
#include "engine/undo/undo_ability.h"
#include "game/cards/cards_test.h"
#include "game/rules/first_time_hints.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

using namespace archetypes;
using enum Factions;
using testing::Contains;
using testing::EndsWith;
using testing::UnorderedElementsAreArray;

class Drawing : public CardsTest {
 protected:
  KavonPlaymat& Table() { return *match->playmat; }
  void EmptyDeck() {
    // The children are copied first, because MoveTo takes each card out of the very list that
    // would otherwise be walked.
    for (Entity* card : std::vector(Table().deck->Children())) card->MoveTo(Table().box);
  }
};

TEST_F(Drawing, TakesTheTopCardToTheHandOrWhereItIsTold) {
  const std::vector<Entity*> deck = Table().deck->Children();
  EXPECT_THAT(Run(Make<Draw>(Current())), ElementsAre("Playable to Hand"));
  Run(Make<Draw>(Current(), *Current().persistentArea));
  // A chooser that returns null falls back to the hand, so the third card joins the first there.
  Run(Make<Draw>(Current(), [](Entity&) { return nullptr; }));
  EXPECT_THAT(Current().hand->Children(), ElementsAre(deck[0], deck[2]));
  EXPECT_THAT(Current().persistentArea->Children(), ElementsAre(deck[1]));
}

TEST_F(Drawing, RefillsAnEmptyDeckWithTheShuffledDiscards) {
  const std::vector<Entity*> cards = Table().deck->Children();
  for (Entity* card : cards) card->MoveTo(Table().discard);

  const auto told = Run(Make<Draw>(Current()));
  EXPECT_EQ(told.front(), "RefillDeckFromDiscard {");
  EXPECT_THAT(std::vector(told.end() - 3, told.end()), ElementsAre("Log.Reshuffle", "}", "Playable to Hand"));
  std::vector<Entity*> after = Table().deck->Children();
  // Putting the drawn card back in front restores the full order after the shuffle: it must hold
  // the same cards as before, but in another sequence.
  after.insert(after.begin(), Current().hand->Children().at(0));
  EXPECT_THAT(after, UnorderedElementsAreArray(cards));
  EXPECT_NE(after, cards);
}

TEST_F(Drawing, GivesNothingWhenThereAreNoCards) {
  EmptyDeck();
  // The refill still runs and logs with nothing to shuffle; only the card's move is absent from
  // the events.
  EXPECT_THAT(Run(Make<Draw>(Current())), ElementsAre("RefillDeckFromDiscard {", "Log.Reshuffle", "}"));
}

TEST_F(Drawing, AnAutomatedOpponentScoresInPlaceOfHoldingACard) {
  Begin({MechanicalOstrel, SkerraDynasties});
  Entity* top = Table().deck->Children().front();
  EXPECT_THAT(Run(Make<Draw>(Current())), Contains("log.given.card"));
  EXPECT_EQ(top->Parent(), Table().discard);
  EXPECT_EQ(VictoryPoints(Current()), 1);

  // With an explicit destination the card goes there and scores nothing, so the total stays at the
  // 1 point of the first draw.
  Run(Make<Draw>(Current(), *Current().deck));
  EXPECT_EQ(Current().deck->Children().size(), 1u);
  EXPECT_EQ(VictoryPoints(Current()), 1);
}

class HandLimitTest : public Drawing {
 protected:
  HandLimitTest() { Current().SetAttribute(KavonAttributes::PlayerTurnLocation, Checkpoints::Evening); }
  // The hooks outlive a test, while the lambdas put into them refer to its local variables, so
  // they must be cleared here.
  ~HandLimitTest() override { tellFirstTimeHint = hideFirstTimeHint = nullptr; }

  // Only adds cards, so a later call with a larger number tops the hand up. The list is returned
  // by value and keeps its order when cards leave the hand.
  std::vector<Entity*> Hold(int cards) {
    while (std::ssize(Current().hand->Children()) < cards) Give(AmbushFox);
    return Current().hand->Children();
  }
  // The last word of the prompt, and how many cards it asks for.
  std::string Asked() {
    // A prompt without a dot is kept whole, since npos + 1 wraps to 0. Without a count, as in
    // "NoActions", no number is added.
    const int* count = question->prompt->textVars.numberMap.Find("[count]");
    return Prompt().substr(Prompt().rfind('.') + 1) + (count ? " " + std::to_string(*count) : "");
  }
  // The last question stays stored after its answer, so the match must also still be waiting for
  // that question's counter.
  bool IsAsking() { return question && match->HasPendingResponse(question->counter); }
};

TEST_F(HandLimitTest, AsksCardByCardAndLetsEachBeTakenBack) {
  // Seven cards are two over the limit of five, hence the count of 2 below.
  const std::vector<Entity*> hand = Hold(7);
  Entity& undo = *Table().undo;
  Run(DiscardDownToHandLimit(Current()));
  EXPECT_EQ(Asked(), "DrawThenDiscard 2");
  EXPECT_EQ(Offered(), hand);

  Choose(*hand[0]);
  EXPECT_EQ(Asked(), "DrawThenDiscard 1");
  EXPECT_EQ(hand[0]->Parent(), Table().discard);
  EXPECT_EQ(Offered().back(), &undo);

  Choose(undo);
  EXPECT_EQ(Asked(), "DrawThenDiscard 2");
  // The card taken back need not return to its old place in the hand, so the order is left open;
  // undo is no longer offered.
  EXPECT_THAT(Offered(), UnorderedElementsAreArray(hand));

  // Declining is no way out while cards are still owed: the same question comes back.
  Decline();
  EXPECT_EQ(Asked(), "DrawThenDiscard 2");
  Choose(*hand[1]);
  Choose(*hand[2]);
  // Once enough cards are gone, one more question offers nothing but undo, with a skip button.
  // Declining it settles the discards, writes the log line and ends the chance to take them back.
  EXPECT_EQ(Asked(), "NoActions");
  EXPECT_THAT(Offered(), ElementsAre(&undo));
  EXPECT_EQ(question->attributes->GetAttributeValue(KavonAttributes::GeneralPhaseButton), PhaseButtonTypes::Skip);

  EXPECT_THAT(Decline(), Contains("Log.Discard.eot"));
  EXPECT_THAT(LastLogLine(), EndsWith("discards 2 cards over the hand limit."));
  EXPECT_THAT(Table().discard->Children(), ElementsAre(hand[1], hand[2]));
  EXPECT_FALSE(IsAsking());
  EXPECT_FALSE(CanTakeBack());
}

TEST_F(HandLimitTest, AMatchThatIsLeftAtTheLastChanceStillOffersIt) {
  Entity& card = *Hold(6).front();
  Run(DiscardDownToHandLimit(Current()));
  Choose(card);
  // The card is found again by its id after Resume, not through the earlier reference.
  const EntityID id = card.entityID;

  Resume();
  // The hand is already down to five here, yet the step asks again because its last question was
  // still unanswered.
  Run(DiscardDownToHandLimit(Current()));
  EXPECT_EQ(Asked(), "NoActions");
  Choose(*Table().undo);
  EXPECT_EQ(Asked(), "DrawThenDiscard 1");
  EXPECT_EQ(match->entities.at(id)->Parent(), Current().hand);
}

TEST_F(HandLimitTest, ComputerPlayersRememberTheDominanceCardsThatLieOpen) {
  Player(SkerraDynasties).SetAttribute(TCAttributes::IsAIPlayer, true);
  const auto remembers = [&](Factions faction) {
    return Player(faction).GetAttributeValue(KavonAttributes::RememberedDominanceCards, {}).contains(Suits::Fox);
  };
  Entity& dominance = Give(DominanceFox);
  Hold(6);
  Run(DiscardDownToHandLimit(Current()));
  Choose(dominance);
  // A dominance card given up goes to the open area instead of the discards. Only the player
  // marked as AI remembers it, and undo removes that memory too.
  EXPECT_EQ(dominance.Parent(), Table().dominanceArea);
  EXPECT_TRUE(remembers(SkerraDynasties));
  EXPECT_FALSE(remembers(OstrelBryx));

  Choose(*Table().undo);
  EXPECT_FALSE(remembers(SkerraDynasties));
}

TEST_F(HandLimitTest, AsksNothingWithinTheLimitBeforeTheEveningOrAfterTheGame) {
  std::vector<std::string> hints;
  const auto teller = [&](std::string what) {
    // The parameter is captured by copy because it ends with the call to teller, while the list of
    // hints is shared by reference.
    return [&, what](FirstTimeHints, PlayerEntity& player, const Aim&) {
      hints.push_back(what);
      return Make<NoopAction>(player.match);
    };
  };
  tellFirstTimeHint = teller("show");
  hideFirstTimeHint = teller("hide");

  Hold(5);
  EXPECT_THAT(Run(DiscardDownToHandLimit(Current())), IsEmpty());
  EXPECT_THAT(hints, IsEmpty());

  Hold(6);
  // One card too many outside the evening leads to no question, but both hint hooks are still
  // called, show before hide.
  Current().SetAttribute(KavonAttributes::PlayerTurnLocation, Checkpoints::Daylight);
  EXPECT_THAT(Run(DiscardDownToHandLimit(Current())), IsEmpty());
  EXPECT_THAT(hints, ElementsAre("show", "hide"));

  match->forceGameOver = true;
  EXPECT_THAT(Run(DiscardDownToHandLimit(Current())), ElementsAre("Log.DiscardOne.eot"));
  EXPECT_FALSE(IsAsking());
}

TEST_F(HandLimitTest, TheEveningDrawIsFinalAndHappensOnce) {
  Hold(4);
  Run(match->CreateNewUndoEntry(Current()).add);
  EXPECT_THAT(Run(DrawThenDiscard(Current(), 2)), Contains("Log.Draw"));
  // Four cards and two drawn make six. The offer is the hand alone, so the undo entry made before
  // the draw can't take it back.
  EXPECT_EQ(Offered(), Current().hand->Children());

  Resume();
  // Run again after Resume, the step draws nothing and only asks for the 1 surplus card.
  EXPECT_THAT(Run(DrawThenDiscard(Current(), 2)), IsEmpty());
  EXPECT_EQ(Asked(), "DrawThenDiscard 1");
  Choose(*Offered().front());
  Decline();

  // With the discard settled, the step may draw again: four cards are left and one is drawn, which
  // reaches the limit without a question.
  Current().hand->Children().front()->MoveTo(Table().box);
  EXPECT_THAT(Run(DrawThenDiscard(Current(), 1)), ElementsAre("Playable to Hand", "Log.DrawOne"));
}

}  // namespace
}  // namespace game
