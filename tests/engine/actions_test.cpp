/*
 * Checks how actions pass contexts to one another, undo themselves and react to events, and which
 * messages the entity and attribute actions send. Recorder writes its runs and undos into `notes`,
 * so that list shows their order, and the name after the @ shows which context arrived. The
 * message tests run an action and then read what the match kept of the messages sent.
 */
#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/target_picker.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"

namespace card_game {
namespace {

// Records the entities that it ran on, and the order in which it was undone.
class Recorder : public Action {
 public:
  Recorder(std::string name, std::vector<std::string>& notes, Match& match)
      : Action(match), name(std::move(name)), notes(notes) {}

 private:
  Steps<ActionPtr> execute() override {
    notes.push_back(name + "@" + context->Target().name);
    co_return;
  }
  // Notes the target of the context handed in, not of the one it ran on, so a test can tell the
  // two apart.
  Steps<ActionPtr> undo(Context undone) override {
    notes.push_back("undo " + name + "@" + undone.Target().name);
    co_return;
  }

  std::string name;
  std::vector<std::string>& notes;
};

class ActionsTest : public RulesTest {
 protected:
  ActionPtr Record(std::string name) { return Make<Recorder>(std::move(name), notes, *match); }
  ActionPtr Fire(std::string event) { return FireEvent(std::move(event), *match); }

  Entity& deck = *match->deck;
  Entity& hand = *match->players[0]->hand;
};

// The outer chain runs on the table, and that context displaces both the deck given to the inner
// chain and the hand given to `a`. Undo uses the deck passed to it and goes from the last child to
// the first.
TEST_F(ActionsTest, AChainRunsAllOnItsOwnContextAndIsUndoneBackwards) {
  const ActionPtr chain = AsAction({WithContext(Record("a"), hand), Record("b")}, *match);
  Run(AsAction({WithContext(chain, deck), chain->Undo(Context(deck))}, *match));
  EXPECT_THAT(notes, ElementsAre("a@Table", "b@Table", "undo b@Deck", "undo a@Deck"));
}

TEST_F(ActionsTest, ParametersOfAChildReachTheLaterChildrenOfItsChain) {
  const auto marked = [this](Context context) {
    const Value* mark = context.parameters.Find("mark");
    notes.push_back(mark ? *mark->As<std::string>() : "none");
  };
  // Only the second child sets `mark`, yet the third sees it too; the first ran too early.
  Run(AsAction({Rule(marked), WithContext(Rule(marked), Context(deck).Where("mark", "set")), Rule(marked)}, *match));
  EXPECT_THAT(notes, ElementsAre("none", "set", "set"));
}

TEST_F(ActionsTest, AChainWithoutAContextFailsAtItsFirstChild) {
  // Pushed straight onto the thread, the chain has no context. The fault shows only when the
  // thread runs, and it names the child rather than the chain.
  Thread().PushAction(AsAction({Record("a")}, *match));
  EXPECT_THAT([this] { Thread().Run(); },
              testing::ThrowsMessage<std::invalid_argument>("WithContext called on a null context on Recorder"));
}

TEST_F(ActionsTest, ReactionsRunWhenTheirEventHappens) {
  const auto ofTheDeck = [this](const Context& context) { return context.source == &deck; };
  // Setting up runs only the action inside Until; the others wait. Two one-time reactions follow
  // each other, so it would show if dropping the first while the event is handled skipped the
  // second.
  Run(AsAction({When(Record("always"), "Drawn"), WhenOnce(Record("once"), "Drawn"), WhenOnce(Record("twice"), "Drawn"),
                When(Record("deck"), Event("Drawn").Where(ofTheDeck)), Until(Record("until"), "Drawn")},
               *match));
  EXPECT_THAT(notes, ElementsAre("until@Table"));
  notes.clear();

  Run(Fire("Shuffled"));
  EXPECT_THAT(notes, IsEmpty());
  // This makes the hand the target but not the deck the source, so the reaction that wants the
  // deck stays silent. Until undoes its action on the table, where it ran.
  Run(Targeting(Fire("Drawn"), hand));
  EXPECT_THAT(notes, ElementsAre("always@Hand", "once@Hand", "twice@Hand", "undo until@Table"));
  notes.clear();
  Run(WithContext(Fire("Drawn"), deck));
  EXPECT_THAT(notes, ElementsAre("always@Deck", "deck@Deck"));
}

// A new event takes the place of a removed one. A reaction that is added while others run waits for the next event.
TEST_F(ActionsTest, ReactionsKeepTheirPlaces) {
  EventReactor& reactor = match->eventReactor;
  const Event first = "Drawn";
  const ActionPtr gone = Record("gone");
  reactor.When(first, gone);
  // The first event adds one `late`, which waits. The second runs it and adds another, so it is
  // noted once, after `new`, which took the place of `gone`.
  reactor.When("Drawn", When(Record("late"), "Drawn"));
  reactor.Remove(first, gone.get());
  reactor.When("Drawn", Record("new"));
  Run(Fire("Drawn"));
  EXPECT_THAT(notes, ElementsAre("new@Table"));
  Run(Fire("Drawn"));
  EXPECT_THAT(notes, ElementsAre("new@Table", "new@Table", "late@Table"));
}

TEST_F(ActionsTest, AnEntityIsAnnouncedBeforeItsChildren) {
  Entity& parent = Place("P", deck);
  Place("grandchild", Place("first", parent));
  Place("second", parent);
  Run(Make<AddEntity>(parent));
  std::vector<std::string> names;
  for (const auto& message : match->Sent<EntityIntroduced>()) names.push_back(message->entityName);
  EXPECT_THAT(names, ElementsAre("P", "first", "grandchild", "second"));
  EXPECT_EQ(match->Sent<EntityAdded>().front()->parentEntityID, deck.entityID);
  for (const auto& [account, message] : match->sent) {
    EXPECT_FALSE(account);
    EXPECT_FALSE(dynamic_cast<SequenceMessage&>(*message).sequenceID);
  }
}

TEST_F(ActionsTest, MovingTellsThePlaceWhereTheEntityStandsNow) {
  // A copy, since the moves below change the deck. Of its 12 cards, the first goes to the end at
  // 11, then to the hand at 0; the second enters the hand in front at 0; the drawn third lands
  // behind both at 2. The empty pile causes no message.
  const std::vector<Entity*> cards = deck.Children();
  Run(AsAction(
      {Make<Move>(*cards[0], deck, *match), Make<Move>(*cards[0], hand, *match), Make<Move>(*cards[1], hand, *match, 0),
       Make<DrawCard>(deck, hand, *match), Make<DrawCard>(Place("empty", *match->playmat), hand, *match)},
      *match));
  EXPECT_THAT(hand.Children(), ElementsAre(cards[1], cards[0], cards[2]));
  std::vector<int> positions;
  for (const auto& message : match->Sent<EntityMoved>()) positions.push_back(message->positionInParent);
  EXPECT_THAT(positions, ElementsAre(11, 0, 0, 2));
}

TEST_F(ActionsTest, ADestroyedEntityLeavesTheTableButStaysAlive) {
  Entity& parent = Place("parent", deck);
  Entity& child = Place("child", parent);
  Run(Make<DestroyEntity>(parent));
  EXPECT_FALSE(match->entities.contains(parent.entityID));
  EXPECT_TRUE(match->entities.contains(child.entityID));
  EXPECT_EQ(child.Parent(), &parent);
  EXPECT_EQ(parent.Parent(), nullptr);
}

TEST_F(ActionsTest, ChangingAnAttributeReplacesAllThreeValues) {
  using CardGameAttributes::CardValue;
  const auto modified = Make<MutableAttributes>();
  modified->SetAttribute(CardValue.Factory(5, 7, 2));
  SerializedEntity stored;
  stored.entityID = EntityID::New();
  stored.attributes = modified;
  Entity& card = Create<Entity>(*match, stored, nullptr);
  Run(ChangeAttribute(card, CardValue, 3));
  EXPECT_EQ(card.GetAttribute(CardValue).OriginalValue(), 3);
  EXPECT_EQ(card.GetAttribute(CardValue).ModValue(), std::nullopt);

  // 3 - 4 gives -1; the hand has no such value and counts from 0, giving -2.
  Run(AsAction({Make<ModifyAttribute>(card, CardValue, -4), Make<ModifyAttribute>(hand, CardValue, -2),
                ChangeAttribute(card, CardValue, std::nullopt)},
               *match));
  std::vector<std::optional<int>> told;
  for (const auto& message : match->Sent<AttributeModified>()) {
    const auto& attribute = CardValue.Typed(*message->attribute);
    EXPECT_EQ(attribute.OriginalValue(), attribute.Value());
    told.push_back(attribute.Value());
  }
  EXPECT_THAT(told, ElementsAre(3, -1, -2, std::nullopt));
  EXPECT_EQ(card.GetAttributeValue(CardValue), std::nullopt);
}

TEST_F(ActionsTest, WhatThePlayersWereToldDoesNotChangeLater) {
  using CardGameAttributes::Notes;
  Run(ChangeAttribute(deck, Notes, {1}));
  // Changes the list of the entity directly, which sends nothing. The first message still holds 1
  // alone, so it has its own copy; the second takes in the 2 along with the 7.
  deck.GetAttributeValue(Notes)->push_back(2);
  Run(Make<AddToIntListAttribute>(deck, Notes, 7));
  const auto told = match->Sent<AttributeModified>();
  EXPECT_THAT(*Notes.Typed(*told[0]->attribute).Value(), ElementsAre(1));
  EXPECT_THAT(*Notes.Typed(*told[1]->attribute).Value(), ElementsAre(1, 2, 7));
}

}  // namespace
}  // namespace card_game
