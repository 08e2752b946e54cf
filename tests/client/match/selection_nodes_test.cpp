/*
 * Puts the questions of a match to a Selection, plays the part of the player on its current node
 * and compares the text of the answers that come out. BeginOffer opens a question, Select, Advance
 * and Cancel lead through its nodes, and the finished answer reaches AnswerRecorder, which keeps
 * it as shortened JSON. The fixture holds both components on one scene object. A question has to
 * be answered, or closed with EndOffer, before BeginOffer accepts the next one.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/match/nodes/answer_writer.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/entity_roots.h"
#include "client/match/nodes/entity_target_nodes.h"
#include "client/match/nodes/selection.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "runtime/loop.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// AnswerRecorder shortens these identifiers to one letter.
template <class T = EntityID>
T letter(char digit) {
  return T(fmt::format("00000000-0000-0000-0000-00000000000{}", digit));
}
const EntityID a = letter('a'), b = letter('b'), c = letter('c');

struct AnswerRecorder : Component, IAnswerWriter {
  void WriteAnswer(Value message) override {
    std::string text = JSON::ToJSON(message);
    // An identifier has 36 characters, so cutting 35 of them leaves the last: the one that ends in
    // 00a becomes a. Each pass removes one match, so the loop ends.
    for (std::size_t at; (at = text.find("00000000-")) != text.npos;) text.erase(at, 35);
    // Without quotation marks, the expected answers below need no escapes.
    std::erase(text, '"');
    answers.push_back(text);
  }
  std::vector<std::string> answers;
};

// The game and the counter set here come back in the answers as gameID:1 and counter:7. The fill
// function runs last, so it can overrule them.
template <class Message>
std::shared_ptr<Message> ask(const std::function<void(Message&)>& fill = [](Message&) {}) {
  auto request = std::make_shared<Message>();
  request->gameID = letter<GameID>('1');
  request->counter = 7;
  fill(*request);
  return request;
}

// A minimum of -1 means that as many as numberToSelect are needed, so the defaults ask for exactly
// one target. If both numbers are -1, none is needed.
std::shared_ptr<EntityListTargetInformation> list(std::vector<EntityID> targets, int most = 1, int least = -1) {
  auto step = std::make_shared<EntityListTargetInformation>();
  step->validTargets = std::move(targets);
  step->numberToSelect = most;
  step->minimumToSelect = least;
  step->forced = true;
  return step;
}

// A step that isn't selected is passed over and leaves no response, so the three steps of entity a
// in withTargets below give two responses.
std::shared_ptr<TargetInformation> unasked() {
  auto step = list({c});
  step->selected = false;
  return step;
}

class SelectionNodes : public testing::Test {
 protected:
  SelectionNodes() { services.SetTag(Finder::Tag); }

  // A question that goes straight to these steps.
  void askSteps(TargetSteps steps, bool forced = true) {
    // BeginOffer throws while a question is open, so a test that asks several times in a row has
    // to close the last one first.
    selection.EndOffer();
    selection.BeginOffer(ask<SelectionWithTargetsRequired>([&](auto& request) {
      // There is one source, a, and ignoreFirst skips the choice between sources, so the first of
      // the steps is the first node that the player sees.
      request.targetMap[a] = steps;
      request.forced = forced;
      request.ignoreFirst = true;
    }));
  }
  template <class T>
  T& current() {
    // A cast to a reference throws std::bad_cast if the question has reached another kind of node,
    // so a test that is out of step fails here.
    return dynamic_cast<T&>(*selection.CurrentChoice());
  }
  IEntityListSelection& entities() { return current<IEntityListSelection>(); }
  bool mayAdvance() { return selection.CurrentChoice()->MayAdvance(); }
  void advance() { selection.CurrentOffer()->Advance(); }
  void cancel() { selection.CurrentOffer()->Cancel(); }
  void pick(EntityID entity) { entities().Select(entity), advance(); }
  void pick(int number) { current<ISingleIntegerChoice>().Select(number), advance(); }

  Loop loop{Clock::Kind::Simulated};
  // Members are initialised in the order of their declaration, so services has to come before the
  // two components that are added to it.
  SceneObject& services = Scenes::Main().Active().Create("Services");
  Selection& selection = services.Add<Selection>();
  std::vector<std::string>& answers = services.Add<AnswerRecorder>().answers;
};

TEST_F(SelectionNodes, EveryKindOfQuestionIsAnsweredInItsOwnForm) {
  const auto ability = letter<AbilityID>('d');
  const auto withTargets = ask<SelectionWithTargetsRequired>([](auto& request) {
    // Choosing a asks for the list and then for the number X, as the middle step is passed over.
    // Choosing b asks nothing more and answers at once.
    request.targetMap[a] = {list({b, c}), unasked(), std::make_shared<XTargetInformation>()};
    request.targetMap[b] = {unasked()};
  });
  const auto withActions = ask<SelectionWithTargetsAndActionsRequired>([&](auto& request) {
    // Both entries belong to entity a, so picking a isn't enough and ActionsNode has to tell them
    // apart. The chosen ability has no steps, hence the empty list in [[a,d],[]].
    request.targetMap = {{a, {.actionID = letter<AbilityID>('e')}, {list({b})}}, {a, {.actionID = ability}, {}}};
  });
  // Choice 0 has no steps and is answered at once. Choice 1 goes straight to its list, and a
  // cancel there, with nothing selected, leads back to the choices.
  const auto choices =
      ask<CustomChoiceWithTargetsRequired>([](auto& request) { request.choiceTargets = {{}, {unasked(), list({b})}}; });
  const auto multiple = ask<MultipleSelectionWithTargetsRequired>([](auto& request) {
    // Only a has a target, so the answer is {a:[b]}. The source c wants one target but has none to
    // offer, and it doesn't appear in the answer.
    request.targetMap[a].targets.emplace_back().entity = b;
    request.targetMap[a].numberToSelect = request.targetMap[c].numberToSelect = 1;
    request.forcedTargets = {a};
  });
  const auto atOnce = ask<MultipleSelectionWithTargetsRequired>([](auto& request) {
    // When no source needs targets, the sources themselves are the answer, given as one flat list
    // under another message name.
    for (const EntityID source : {a, b, c}) request.targetMap[source].numberToSelect = 0;
    request.forcedTargets = {b};
  });
  const auto prices = ask<EbblingPricesRequired>();
  // Each row holds a question, the moves of the player and the expected answer without the parts
  // that are the same everywhere. Declining gives -1 for plain choices, as does picking 4 when the
  // amount is 3, and leaves out the selection for SelectionWithTargets.
  const struct {
    std::shared_ptr<SelectionMessage> request;
    std::function<void()> play;
    std::string name, members;
  } cases[] = {
      {ask<CustomChoiceRequired>(), [&] { pick(1); }, "GameCustomChoice", "selection:1,counter:7"},
      {ask<CustomChoiceRequired>(), [&] { current<ICustomChoice>().Select(1), cancel(), cancel(); }, "GameCustomChoice",
       "selection:-1,counter:7"},
      {ask<ArchetypeCustomChoiceRequired>(), [&] { pick(0); }, "GameCustomChoice", "selection:0,counter:7"},
      {ask<IntChoiceRequired>([](auto& request) { request.amount = 3, request.forced = false; }), [&] { pick(4); },
       "GameCustomChoice", "selection:-1,counter:7"},
      {withTargets, [&] { pick(a), pick(c), pick(5); }, "SelectionWithTargets",
       "selection:{entityID:a,targetResponses:[{entityList:[c],name:EntityListTargetResponse},"
       "{amount:5,name:IntTargetResponse}]},counter:7"},
      {withTargets, [&] { pick(b); }, "SelectionWithTargets", "selection:{entityID:b,targetResponses:[]},counter:7"},
      {withTargets, [&] { advance(); }, "SelectionWithTargets", "counter:7"},
      {withActions, [&] { pick(a), current<ActionsNode>().Select(ability), advance(); },
       "SelectionWithTargetsAndActions", "selection:[[a,d],[]],counter:7"},
      {choices, [&] { pick(0); }, "CustomChoiceWithTargets", "counter:7,selection:[0,[]]"},
      {choices, [&] { pick(1), cancel(), pick(1), pick(b); }, "CustomChoiceWithTargets",
       "counter:7,selection:[1,[{entityList:[b],name:EntityListTargetResponse}]]"},
      {multiple, [&] { pick(a), pick(b), advance(); }, "MultipleSelectionWithTargets", "selection:{a:[b]},counter:7"},
      {atOnce,
       [&] {
         // The source c is chosen before b, and the answer [c,b] keeps that order.
         current<IEntityListSelection>().Select(c);
         // The forced source b is still missing, so the choice of c alone isn't accepted.
         EXPECT_THROW(advance(), std::logic_error);
         current<IEntityListSelection>().Select(b), advance();
       },
       "MultipleSimultaneousSelections", "selection:[c,b],counter:7"},
      {ask<MulliganChoiceRequired>(), [&] { current<MulliganChoiceNode>().MakeMulliganChoice(true), advance(); },
       "GameMulliganChoice", "mulligan:true,counter:7"},
      {prices, [&] { current<EbblingPricesRequiredNode>().Select({{EbblingService::Riverboats, 4}}), advance(); },
       "ChosenEbblingPrices", "selection:{Riverboats:4},counter:7"},
      {prices, [&] { cancel(); }, "ChosenEbblingPrices", "selection:{},counter:7"},
  };
  for (const auto& [request, play, name, members] : cases) {
    answers.clear();
    selection.BeginOffer(request);
    play();
    // Doubled braces are literal ones in a format string. ElementsAre with one text also demands
    // that exactly one answer was written.
    EXPECT_THAT(answers, ElementsAre(fmt::format("{{name:{},value:{{gameID:1,{}}}}}", name, members)));
    // An offer that stayed open would make the BeginOffer of the next row throw, so the test stops
    // here.
    ASSERT_FALSE(selection.CurrentOffer());
  }
}

TEST_F(SelectionNodes, AForcedQuestionCanBeNeitherSkippedNorDeclined) {
  const auto force = [](auto& request) { request.forced = true; };
  // The last two requests don't set forced: a choice of an archetype and a mulligan can't be
  // declined anyway.
  const std::shared_ptr<SelectionMessage> requests[] = {
      ask<SelectionWithTargetsRequired>(force),    ask<SelectionWithTargetsAndActionsRequired>(force),
      ask<CustomChoiceWithTargetsRequired>(force), ask<EbblingPricesRequired>(force),
      ask<ArchetypeCustomChoiceRequired>(),        ask<MulliganChoiceRequired>()};
  for (const auto& request : requests) {
    selection.BeginOffer(request);
    EXPECT_THROW(advance(), std::logic_error) << request->Class().name;
    EXPECT_THROW(cancel(), std::logic_error) << request->Class().name;
    // EndOffer closes the question without writing an answer, which the check after the loop
    // relies on.
    selection.EndOffer();
  }
  EXPECT_THAT(answers, IsEmpty());

  selection.BeginOffer(ask<EbblingPricesRequired>([](auto& request) {
    const auto attributes = std::make_shared<MutableAttributes>();
    // An ability for undoing gives even a forced question a way out, so MayCancel becomes true.
    attributes->SetAttribute(TCAttributes::UndoAbility, a);
    request.attributes = attributes;
    request.forced = true;
  }));
  EXPECT_TRUE(selection.CurrentChoice()->MayCancel()) << "undo is offered";
}

TEST_F(SelectionNodes, TheFirstCancelClearsAndTheSecondGoesBack) {
  std::vector<SelectionNode*> entered;
  const Subscription listening = selection.NodeEntered.Listen([&](SelectionNode& node) { entered.push_back(&node); });
  askSteps({list({a, b}), list({b, c})}, /*forced=*/false);
  SelectionNode* first = selection.CurrentChoice();
  pick(b);
  SelectionNode* second = selection.CurrentChoice();
  entities().Select(c);

  // The first cancel takes back c and stays on the second node. The next one finds nothing
  // selected and returns to the first node, where b can be chosen again. Clearing doesn't count as
  // entering a node, hence first, second, first.
  cancel();
  EXPECT_EQ(selection.CurrentChoice(), second);
  EXPECT_THAT(entities().PreviousSelections(), IsEmpty());
  cancel();
  EXPECT_THAT(entities().AvailableSelections(), ElementsAre(a, b));
  cancel();  // the root isn't shown, so going back to it declines
  EXPECT_THAT(answers, ElementsAre("{name:SelectionWithTargets,value:{gameID:1,counter:7}}"));
  EXPECT_THAT(entered, ElementsAre(first, second, first));

  // The skipped root leaves nothing to go back to, and a forced question can't be declined, so its
  // first node has no cancel.
  askSteps({list({a})}, /*forced=*/true);
  EXPECT_FALSE(selection.CurrentChoice()->MayCancel());
}

TEST_F(SelectionNodes, AQuestionThatIsOverReportsNothingAndAnswersNoMore) {
  int entered = 0;
  const Subscription listening = selection.NodeEntered.Listen([&](SelectionNode&) { ++entered; });
  // Without steps there is nothing to choose, so the answer is written inside BeginOffer and no
  // listener hears of a node.
  askSteps({});  // answers itself
  EXPECT_EQ(entered, 0);
  EXPECT_EQ(answers.size(), 1u);

  selection.BeginOffer(ask<CustomChoiceRequired>());
  const auto stale = selection.CurrentOffer();
  EXPECT_THROW(selection.BeginOffer(ask<CustomChoiceRequired>()), std::logic_error);
  // Starting this routine closes the open question, but its own question appears only with the
  // next frame. The cancel of the old offer falls in between and must not write a second answer.
  loop.Start(nullptr, SelectionOffer(ask<IntChoiceRequired>()));
  EXPECT_FALSE(selection.CurrentOffer());
  stale->Cancel();
  loop.RunFrame();
  EXPECT_TRUE(selection.CurrentChoice()->As<IntChoiceRequiredNode>());
  EXPECT_EQ(answers.size(), 1u);
}

TEST_F(SelectionNodes, AQuestionThatCantBePutIsNotLeftOpen) {
  // Skipping the choice of a source makes sense for a single source only. With a and b the
  // question is refused, and no offer may remain.
  const auto twoToIgnore = ask<SelectionWithTargetsRequired>([](auto& request) {
    request.targetMap = {{a, {}}, {b, {}}};
    request.ignoreFirst = true;
  });
  EXPECT_THROW(selection.BeginOffer(twoToIgnore), std::logic_error);
  EXPECT_FALSE(selection.CurrentOffer());

  struct UnknownStep : TargetInformation {};
  EXPECT_THROW(askSteps({std::make_shared<UnknownStep>()}), std::invalid_argument);
  EXPECT_FALSE(selection.CurrentOffer());
}

TEST_F(SelectionNodes, AListIsSatisfiedByItsMinimumOrByAllThatThereIs) {
  const struct {
    // Of three targets, {3, 1} needs one because the minimum counts, while {5, 5} and {5, -1} need
    // just the three that exist.
    int most, least, needed;
  } cases[] = {{2, -1, 2}, {-1, -1, 0}, {3, 1, 1}, {5, 5, 3}, {5, -1, 3}};
  for (const auto& [most, least, needed] : cases) {
    askSteps({list({a, b, c}, most, least)});
    int chosen = 0;
    // If the targets ran out before the list was satisfied, at(0) would throw instead of looping
    // forever.
    for (; !mayAdvance(); ++chosen) entities().Select(entities().AvailableSelections().at(0));
    EXPECT_EQ(chosen, needed) << most << " " << least;
  }

  askSteps({list({a, b, c}, 2)});
  // Two is the maximum, so c is no longer offered although it is free. Taking back b makes room
  // again, and b rejoins at the end of the list, after c.
  entities().Select(b), entities().Select(a);
  EXPECT_THAT(entities().AvailableSelections(), IsEmpty());
  EXPECT_THROW(entities().Select(a), std::logic_error);
  entities().Unselect(b);
  EXPECT_THAT(entities().AvailableSelections(), ElementsAre(c, b));
}

TEST_F(SelectionNodes, AWeightedListMustBeFilledAsFarAsItGoes) {
  auto step = std::make_shared<KnapsackEntityListTargetInformation>();
  // The target weight is 5 and d weighs nothing, so d isn't offered. After a (3) there is room for
  // 2, so b still fits and must be added. After c (4) there is room for 1, which fits neither a
  // nor b, so the list is full.
  step->validTargets = {{a, 3}, {b, 2}, {c, 4}, {letter('d'), 0}};
  step->targetWeight = 5;
  // The entity a has two hints and the stronger one counts. An entity without a hint, such as b,
  // is Weak.
  step->hintTargetMap = {{TargetStrength::Forced, {a}}, {TargetStrength::Strong, {a}}};
  askSteps({step});

  EXPECT_EQ(current<IHintedEntitySelection>().HintStrength(a), TargetStrength::Forced);
  EXPECT_EQ(current<IHintedEntitySelection>().HintStrength(b), TargetStrength::Weak);
  EXPECT_THAT(entities().AvailableSelections(), ElementsAre(a, b, c));
  EXPECT_TRUE(mayAdvance()) << "it isn't forced";
  entities().Select(a);
  EXPECT_THAT(entities().AvailableSelections(), ElementsAre(b));
  EXPECT_FALSE(mayAdvance());
  entities().Unselect(a), entities().Select(c);
  EXPECT_TRUE(mayAdvance());
}

TEST_F(SelectionNodes, GroupsAreAnsweredInTheOrderOfChoosing) {
  auto step = std::make_shared<EntityGroupingTargetInformation>();
  step->validTargets = {{{a}}, {{b, c}}};
  step->forced = true;
  // The minimum counts entities and not groups: the group of b and c gives two, and a makes it
  // three.
  step->minimumToSelect = 3;
  askSteps({step});
  auto& groups = current<EntityGroupingTargetNode>();
  groups.Select(groups.Available()[1]);
  EXPECT_FALSE(mayAdvance());
  groups.Select(groups.Available()[0]);
  advance();
  EXPECT_THAT(answers, ElementsAre(testing::HasSubstr("entityList:[b,c,a]")));
}

}  // namespace
}  // namespace client::match
