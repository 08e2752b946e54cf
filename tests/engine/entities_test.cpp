/*
 * Tests the tree of entities and what depends on it: moves, archetypes, saving and rebuilding,
 * triggers that a second publisher finds in the match, and the answers that a seat gives at
 * random. EntitiesTest sets up a small tree, which the tests rearrange and read back as a list of
 * names. DefaultAnswers builds on it with helpers that put a question to the first player and
 * unwrap the answer. The test of failing rules also needs the loop, because a computer player
 * answers later and not while the rules are on the stack.
 */
#include <numeric>

#include "engine/entities/ability.h"
#include "engine/entities/archetype.h"
#include "engine/entities/entity.h"
#include "engine/entities/entity_factory.h"
#include "engine/entities/trigger.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

namespace card_game {
namespace {

using CardGameAttributes::CardValue;

class EntitiesTest : public RulesTest {
 protected:
  // Lists an entity before its children, and everything below one child before the next child. The
  // tree of the fixture gives top, a, c, b.
  std::vector<std::string> names(Entity& top) {
    std::vector<std::string> names;
    for (const Entity* entity : top.Descendents()) names.push_back(entity->name);
    return names;
  }

  // The order of these members matters: they are initialized from top to bottom, and an entity
  // must exist before something is placed in it.
  Entity& top = Create<Entity>(*match, "top");
  Entity& a = Place("a", top);
  Entity& b = Place("b", top);
  Entity& c = Place("c", a);
};

TEST_F(EntitiesTest, AnEntityStandsInOnePlaceOfTheTree) {
  EXPECT_THAT(names(top), ElementsAre("top", "a", "c", "b"));
  std::vector<std::pair<Entity*, Entity*>> moves;
  a.onMoveTo = [&](Entity&, Entity* from, Entity* to) { moves.emplace_back(from, to); };
  // Moving an entity to the parent it already has puts it last, and index 0 brings it to the
  // front. c travels along with a.
  a.MoveTo(top);
  EXPECT_THAT(names(top), ElementsAre("top", "b", "a", "c"));
  a.MoveTo(top, 0);
  EXPECT_THAT(names(top), ElementsAre("top", "a", "c", "b"));
  // b has no children, so index 1 lies beyond the end.
  EXPECT_THROW(a.MoveTo(b, 1), std::out_of_range);
  a.MoveTo(nullptr);
  EXPECT_THAT(names(top), ElementsAre("top", "b"));
  // Just one of the two moves within top is reported. The last move starts from b, because a
  // already counted b as its parent when the move above threw.
  EXPECT_THAT(moves, ElementsAre(std::pair(&top, &top), std::pair(&b, nullptr)));
  EXPECT_EQ(match->entities.at(a.entityID), &a);

  // Puts a below its own child, which makes a ring. MoveTo() lets this happen, and it is
  // Serialize() that notices it.
  a.MoveTo(c);
  EXPECT_THAT([this] { a.Serialize(); },
              testing::ThrowsMessage<std::runtime_error>("Serializing Entity a that is it's own ancestor"));
  // Opens the ring again before the fixture is taken down.
  a.MoveTo(nullptr);
}

// Without a Name attribute, the entity's own name is shown. Once b has answered "bear", it keeps
// to that, although the attribute has changed to "bee".
TEST_F(EntitiesTest, TheNameThatPeopleSeeStays) {
  EXPECT_EQ(a.EntityName(), "a");
  b.SetAttribute(TCAttributes::Name, Make<LocalizableText>("bear"));
  EXPECT_EQ(b.EntityName(), "bear");
  b.SetAttribute(TCAttributes::Name, Make<LocalizableText>("bee"));
  EXPECT_EQ(b.EntityName(), "bear");
}

// An ability without effect or cost. Its fixed identifier is what the test follows through the
// factory, the save and the rebuilding.
class Strike : public AbilityDefinition {
 public:
  static inline const engine::AbilityID AbilityID{"11111111-2222-3333-4444-555555555555"};

  explicit Strike(Match& match) : AbilityDefinition(match, "Strike", nullptr) {}
  using AbilityDefinition::AbilityDefinition;

  engine::AbilityID GetAbilityID() const override { return AbilityID; }
  Steps<ActionPtr> Action(Context) override { co_return; }
  std::shared_ptr<CostAction> Cost(const Context&) override { return nullptr; }
};

// A card whose ability comes from a factory.
class StrikeCard : public Archetype {
 public:
  StrikeCard() { SetAttribute(CardValue, 4); }

  Entity& Build(Match& match, PlayerEntity* owner, Entity& parent) const override {
    // Passing `this` links the card to the archetype. That is how a card on which CardValue was
    // not set still reads 4.
    Entity& card = Create<Entity>(match, owner, this, "StrikeCard");
    card.MoveTo(parent);
    Factory().CreateEntity(Strike::AbilityID, match, owner, card);
    return card;
  }

  static const EntityFactory<AbilityID, AbilityDefinition>& Factory() {
    // Filled once, on the first call. The lambda is needed because entries can't be added to the
    // factory once it is const.
    static const EntityFactory<AbilityID, AbilityDefinition> factory = [] {
      EntityFactory<AbilityID, AbilityDefinition> factory;
      factory.AddEntry<Strike>(Strike::AbilityID);
      return factory;
    }();
    return factory;
  }
};

TEST_F(EntitiesTest, EntitiesReadTheirArchetypeAndOutliveItInASave) {
  Archetypes content;
  auto archetype = std::make_unique<StrikeCard>();
  // Has to be read before the archetype is moved into `content`, since the pointer is null
  // afterwards.
  const ArchetypeID id = archetype->archetypeID;
  content.Add(std::move(archetype));
  Entity& card = content.Get(id).Build(*match, match->players[0], top);
  Entity& other = content.Get(id).Build(*match, nullptr, top);
  // An attribute set on one card hides the archetype's value for that card alone: the other card
  // and the archetype still say 4.
  card.SetAttribute(CardValue, 5);
  EXPECT_EQ(other.GetAttributeValue(CardValue, 0), 4);
  EXPECT_EQ(content.Get(id).GetAttributeValue(CardValue, 0), 4);

  const SerializedEntity stored = other.Serialize();
  EXPECT_THROW(Create<Entity>(*match, stored, nullptr), std::invalid_argument) << "Its identifier is taken";
  // Frees the identifiers of the card and of its ability, because an entity can't be rebuilt while
  // its identifier is registered.
  for (const Entity* gone : other.Descendents()) match->entities.erase(gone->entityID);
  Entity& rebuilt = Create<Entity>(*match, stored, nullptr);
  EXPECT_EQ(rebuilt.GetAttributeValue(CardValue, 0), 4);
  // The parent comes from the stored data, as the call passes nullptr. The link goes one way: the
  // last child of top is still `other`.
  EXPECT_EQ(rebuilt.Parent(), &top);
  EXPECT_EQ(top.Children().back(), &other) << "Whoever rebuilds an entity adds it to the children";
  const SerializedEntity& ability = stored.children.at(0);
  EXPECT_EQ(ability.attributes->GetAttributeValue(CoreAttributes::AbilityIDAttribute), Strike::AbilityID);
  // The identifier must be free again before the factory rebuilds the ability.
  match->entities.erase(ability.entityID);
  Entity& strike = StrikeCard::Factory().CreateDeserializedEntity(Strike::AbilityID, *match, ability, &rebuilt);
  EXPECT_NE(dynamic_cast<Strike*>(&strike), nullptr);
  EXPECT_THROW(StrikeCard::Factory().CreateEntity(AbilityID::Empty, *match, nullptr, top), std::out_of_range);
}

class Alarm : public TriggerDefinition {
 public:
  Alarm(Match& match, std::vector<std::string>& notes) : TriggerDefinition(match, "Alarm", nullptr), notes(notes) {}

  // The callback holds a plain `this`, so the Alarm has to live as long as the trigger may fire.
  void InitializeTrigger(Trigger& trigger) override {
    trigger.onTrigger = [this](int phase, Context context) { return OnPhase(phase, context); };
  }
  Steps<ActionPtr> GetEffects(Context) override {
    notes.push_back("phase " + std::to_string(trigger));
    co_return;
  }
  std::shared_ptr<CostAction> Cost(const Context&) override { return nullptr; }
  EntityID GetEntityID() const override { return entityID; }

 private:
  std::vector<std::string>& notes;
};

TEST_F(EntitiesTest, TriggersAreFoundAgainInAResumedMatch) {
  Alarm& alarm = Create<Alarm>(*match, notes);
  auto trigger = Make<Trigger>(Trigger{.phase = 3, .source = alarm.entityID});
  TriggerPublisher before(*match);
  before.AddSubscriber(trigger);
  // Adding the same trigger twice has no further effect: the effect is noted once below.
  before.AddSubscriber(trigger);

  TriggerPublisher publisher(*match);
  // This publisher was told of no trigger. Init() finds it through the match, as after loading a
  // game. Then phase 2 leaves it alone and phase 3 fires it.
  publisher.Init();
  for (const int phase : {2, 3}) {
    for (const ActionPtr& effect : publisher.OnTrigger(phase, Context(alarm))) Run(effect);
  }
  EXPECT_THAT(notes, ElementsAre("phase 3"));
  publisher.RemoveSubscriber(trigger);
  EXPECT_THAT(match->playmat->GetAttributeValue(TCAttributes::Triggers, {}), IsEmpty());
}

// The answers that a seat gives at random.
class DefaultAnswers : public EntitiesTest {
 protected:
  template <class Answer>
  Answer answer(const SelectionMessage& question) {
    // AsObject() gives a pointer that is dereferenced unchecked, so `Answer` must be the type that
    // the question leads to.
    return *player.DetermineDefaultRandomChoice(question).AsObject<Answer>();
  }
  // Asks a question in which a is the only first choice and `step` follows it, and returns what
  // was chosen in that step.
  std::vector<EntityID> chosen(std::shared_ptr<TargetInformation> step) {
    SelectionWithTargetsRequired question;
    question.targetMap[a.entityID] = {std::move(step)};
    const auto selection = answer<SelectionWithTargets>(question).selection;
    EXPECT_EQ(selection->entityID, a.entityID);
    return dynamic_cast<EntityListTargetResponse&>(*selection->targetResponses.at(0)).entityList;
  }

  PlayerEntity& player = *match->players[0];
};

TEST_F(DefaultAnswers, ChooseAsManyEntitiesAsFit) {
  auto list = Make<EntityListTargetInformation>();
  list->validTargets = {a.entityID, b.entityID, c.entityID};
  list->numberToSelect = 2;
  EXPECT_EQ(chosen(list).size(), 2u);
  // Asking for 9 of 3 entities gives all three.
  list->numberToSelect = 9;
  EXPECT_THAT(chosen(list), testing::UnorderedElementsAre(a.entityID, b.entityID, c.entityID));

  auto weighted = Make<KnapsackEntityListTargetInformation>();
  weighted->validTargets = {{a.entityID, 5}, {b.entityID, 2}, {c.entityID, 1}};
  // a weighs 5 and is too heavy for 3, while b and c weigh 2 + 1 = 3 and fit exactly.
  weighted->targetWeight = 3;
  EXPECT_THAT(chosen(weighted), testing::UnorderedElementsAre(b.entityID, c.entityID));
  // Nothing is on offer, so the answer exists but holds a null selection.
  EXPECT_EQ(answer<SelectionWithTargets>(SelectionWithTargetsRequired()).selection, nullptr);
}

TEST_F(DefaultAnswers, StayWithinTheNumbersOffered) {
  IntChoiceRequired number;
  number.amount = 3;
  number.min = 2;
  number.counter = 8;
  std::set<int> numbers;
  // Both limits count, so 2 and 3 must turn up. If they are equally likely, 50 draws will
  // practically always contain both.
  for (int i = 0; i < 50; ++i) numbers.insert(answer<GameCustomChoice>(number).selection);
  EXPECT_THAT(numbers, ElementsAre(2, 3));
  EXPECT_EQ(answer<GameCustomChoice>(number).counter, 8);
}

// Wraps `first` in this many rules. Each of them runs what it wraps, and then throws.
ActionPtr failing(ActionPtr first, int rules, Match& match) {
  for (; rules > 0; --rules) {
    // `first` is captured by value, because it is then overwritten with the new rule. By
    // reference, the rule would no longer find the action that it is meant to wrap.
    first = AsAction(
        [first]() -> Steps<ActionPtr> {
          co_yield first;
          throw std::runtime_error("A rule has failed");
        },
        match);
  }
  return first;
}

TEST_F(DefaultAnswers, TheGameGoesOnAfterARuleThatFailsAndIsGivenUpAfterMany) {
  int timesStuck = 0;
  match->host.reportStuckMatch = [&] { ++timesStuck; };
  player.SetAttribute(TCAttributes::IsAIPlayer, true);
  // After one failure the waiting rule goes on and leaves a note. After nine it doesn't, and the
  // host is told once that the match is stuck.
  for (const int failures : {1, 9}) {
    const auto pick = Make<SelectedFrom>(std::vector<Entity*>{&a, &b}, *match);
    pick->Ask(player, "how.many");
    const ActionPtr rules = failing(pick, failures, *match);
    Run(AsAction(
        [&]() -> Steps<ActionPtr> {
          co_yield rules;
          notes.push_back("went on");
        },
        *match));
    loop.RunUntil([&] { return !notes.empty() || timesStuck > 0; }, 5);
    // The exchange also empties the notes, which the condition of the loop needs in the next
    // round.
    EXPECT_EQ(std::exchange(notes, {}).size(), failures == 1 ? 1u : 0u);
    EXPECT_EQ(timesStuck, failures == 1 ? 0 : 1);
  }
}

TEST_F(DefaultAnswers, AQuestionOfUnknownKindStaysOpen) {
  struct Riddle : SelectionMessage {};
  // The seat logs an error and doesn't throw.
  player.DefaultRandomChoice(Riddle());
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], testing::StartsWith("DetermineDefaultRandomChoice found no handling for selection message"));
}

}  // namespace
}  // namespace card_game
