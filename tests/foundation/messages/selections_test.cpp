/*
 * Checks how selection requests, the answers to them and target responses turn into JSON and log
 * text, and what comes back when that JSON is parsed. A round trip goes from an object through
 * JSON::ToJSON to text, through JSON::Parse to a Value, and through AsObject to a shared pointer
 * of the wanted type. The suite calls RegisterFoundation once before its tests, and the fixture
 * gives each test a fresh request with counter 7. Many expectations are exact texts, so member
 * order and spacing count as part of the result.
 */
#include <gtest/gtest.h>

#include "foundation/json/value.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/register.h"

namespace foundation {
namespace {

// The expected texts below spell these IDs out, so a change here has to be repeated there.
constexpr GameID match{"2cd1a4d4-0000-0000-0000-0000000000aa"};
constexpr EntityID a{"00000000-0000-0000-0000-00000000000a"};
constexpr EntityID b{"00000000-0000-0000-0000-00000000000b"};

class SelectionsTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterFoundation(); }

  // googletest builds a new fixture for every test, so what one test adds to the request doesn't
  // reach the next.
  SelectionsTest() {
    request.gameID = match;
    request.counter = 7;
  }

  SelectionWithTargetsRequired request;
};

TEST_F(SelectionsTest, ARequestKeepsItsTargetsAndTheirOrder) {
  auto list = std::make_shared<RevealEntityListTargetInformation>();
  // b stands before a, against their ascending order, here and in the target map. A container that
  // sorted its keys or items would be noticed.
  list->validTargets = {b, a};
  list->hintTargetMap[TargetStrength::Weak] = {a};
  // GetKind answers with this text instead of the class name; the XTargetInformation below has no
  // override and answers with its class name.
  list->overrideKind = "PickCard";
  request.targetMap[b] = {list, std::make_shared<XTargetInformation>()};
  request.targetMap[a] = {};
  request.targetPreferences = {{b, TargetPreference::Suboptimal}};
  request.selectionParams["limit"] = 3;

  const std::string text = JSON::ToJSON(request);
  // The preferences are written under the name optimalPlayMap, as a list of key and value pairs
  // rather than as a JSON object.
  EXPECT_NE(text.find(R"("optimalPlayMap":[["00000000-0000-0000-0000-00000000000b","Suboptimal"]])"), text.npos);
  auto read = JSON::Parse<Value>(text).AsObject<SelectionWithTargetsRequired>();
  ASSERT_TRUE(read);
  // Writing the parsed request again must give the same text, which covers the members that aren't
  // compared one by one below.
  EXPECT_EQ(JSON::ToJSON(*read), text);
  EXPECT_EQ(read->targetMap.begin()->first, b);
  const auto& steps = read->targetMap.at(b);
  // The steps are held by a base pointer. The cast gives null unless the reader has built the
  // derived class, so it is asserted before the pointer is used.
  auto readList = std::dynamic_pointer_cast<RevealEntityListTargetInformation>(steps[0]);
  ASSERT_TRUE(readList);
  EXPECT_EQ(readList->validTargets, list->validTargets);
  EXPECT_EQ(readList->GetKind(), "PickCard");
  EXPECT_EQ(steps[1]->GetKind(), "XTargetInformation");
  EXPECT_EQ(*read->Params().at("limit").As<int>(), 3);
}

// The reader names the type it hopes for after parsing to a Value. That type may be the class that
// was sent or, as with ISelectionCounter, an interface of it.
TEST_F(SelectionsTest, AnswersArriveAsObjectsWithoutBeingExpected) {
  auto chosen = std::make_shared<EntityListTargetResponse>(std::vector{a, b});
  auto sent = std::make_shared<SelectionWithTargets>(request, b, TargetResponses{chosen});
  auto answer = JSON::Parse<Value>(JSON::ToJSON(sent)).AsObject<SelectionWithTargets>();
  ASSERT_TRUE(answer);
  EXPECT_EQ(answer->GetCounter(), 7);
  EXPECT_EQ(answer->selection->entityID, b);
  ASSERT_EQ(answer->selection->targetResponses.size(), 1);
  // The response that was read is another object than the one sent, so contents are compared and
  // not pointers.
  EXPECT_TRUE(answer->selection->targetResponses[0]->Equals(*chosen));

  // Counter 8 differs from the fixture's 7, so the value read at the end must come from this
  // choice.
  auto choice = std::make_shared<GameCustomChoice>(match, -1, 8);
  auto read = JSON::Parse<Value>(JSON::ToJSON(choice)).AsObject<ISelectionCounter>();
  ASSERT_TRUE(read);
  EXPECT_EQ(read->GetCounter(), 8);
}

// Declining and choosing without targets are different answers: with an empty entity the selection
// member is left out, while entity a without responses gives a selection with an empty list.
TEST_F(SelectionsTest, AnAnswerWithoutAnEntityDeclines) {
  EXPECT_EQ(JSON::ToJSON(SelectionWithTargets(request, EntityID(), {})),
            R"({"name":"SelectionWithTargets","value":{"gameID":"2cd1a4d4-0000-0000-0000-0000000000aa","counter":7}})");
  EXPECT_EQ(JSON::ToJSON(SelectionWithTargets(request, a, {}).selection),
            R"({"entityID":"00000000-0000-0000-0000-00000000000a","targetResponses":[]})");
}

// Entity lists are equal if they hold the same entities equally often, in whatever order. {a, b,
// a} matches {b, a, a}, but not {a, b, b}, which has the same size and the same distinct entities.
TEST_F(SelectionsTest, ResponsesAreEqualWhenTheyMeanTheSame) {
  const EntityListTargetResponse aba({a, b, a});
  EXPECT_TRUE(aba.Equals(EntityListTargetResponse({b, a, a})));
  EXPECT_FALSE(aba.Equals(EntityListTargetResponse({a, b, b})));
  EXPECT_FALSE(aba.Equals(EntityListTargetResponse({a, b})));
  // An empty list and the number 0 are still different kinds of response. Both directions are
  // tried because the call goes to the class on the left.
  EXPECT_FALSE(EntityListTargetResponse().Equals(IntTargetResponse(0)));
  EXPECT_FALSE(IntTargetResponse(0).Equals(EntityListTargetResponse()));
  EXPECT_TRUE(IntTargetResponse(2).Equals(IntTargetResponse(2)));
}

// The Outgoing functions give a Value with the same name and value members as the classes above. A
// selection is a pair: first the entity with its ability, then the list of responses.
TEST_F(SelectionsTest, AnswersWithoutAClass) {
  constexpr AbilityID ability{"00000000-0000-0000-0000-0000000000ab"};
  const TargetResponses targets = {std::make_shared<IntTargetResponse>(2)};
  // The prefix stops inside the gameID string, so each text appended to it starts with the closing
  // quote.
  const std::string prefix = R"({"name":"SelectionWithTargetsAndActions","value":{"gameID":")" + match.ToString();
  EXPECT_EQ(JSON::ToJSON(Outgoing::SelectionWithTargetsAndActions(request, a, ability, targets)),
            prefix +
                R"(","selection":[["00000000-0000-0000-0000-00000000000a","00000000-0000-0000-0000-0000000000ab"],)"
                R"([{"amount":2,"name":"IntTargetResponse"}]],"counter":7}})");
  // Without an entity the selection is written as null here, whereas SelectionWithTargets leaves
  // the member out.
  EXPECT_EQ(JSON::ToJSON(Outgoing::SelectionWithTargetsAndActions(request, EntityID(), AbilityID(), {})),
            prefix + R"(","selection":null,"counter":7}})");
  EXPECT_EQ(JSON::ToJSON(Outgoing::GameMulliganChoice(request, true).at("value").As<Value::Map>()->at("mulligan")),
            "true");
  // The selection becomes an object whose keys keep the given order, b before a, and an entity
  // without targets keeps its empty list.
  EXPECT_EQ(JSON::ToJSON(Outgoing::MultipleSelectionWithTargets(request, {{b, {a}}, {a, {}}})
                             .at("value")
                             .As<Value::Map>()
                             ->at("selection")),
            R"({"00000000-0000-0000-0000-00000000000b":["00000000-0000-0000-0000-00000000000a"],)"
            R"("00000000-0000-0000-0000-00000000000a":[]})");
}

// In the log text the entities of the target map are separated by line breaks and the steps of one
// entity by commas. Entity b has no steps, so the text ends right after its colon.
TEST_F(SelectionsTest, RequestsInLogs) {
  request.targetType = "Move";
  request.sourceID = b;
  auto list = std::make_shared<EntityListTargetInformation>();
  list->validTargets = {a, b};
  request.targetMap = {{a, {list, std::make_shared<XTargetInformation>()}}, {b, {}}};
  EXPECT_EQ(request.ToString(),
            "[SelectionWithTargetsRequired] Counter 7, Kind Move, SourceID 00000000-0000-0000-0000-00000000000b), "
            "TargetMap 00000000-0000-0000-0000-00000000000a: [EntityListTargetInformation] ValidTargets "
            "(00000000-0000-0000-0000-00000000000a, 00000000-0000-0000-0000-00000000000b), XTargetInformation\n"
            "00000000-0000-0000-0000-00000000000b: ");

  // A choice without a prompt can be logged too: the text ends after the label.
  ArchetypeCustomChoiceRequired choice;
  EXPECT_EQ(choice.ToString(), "[ArchetypeCustomChoiceRequired] Counter: 0 Prompt: ");
  choice.prompt = std::make_shared<LocalizableTextVariables>("pick.one");
  EXPECT_EQ(choice.ToString(), "[ArchetypeCustomChoiceRequired] Counter: 0 Prompt: pick.one");
}

}  // namespace
}  // namespace foundation
