/*
 * Checks what the engine accepts as the answer to a question, and which fault it reports
 * otherwise. `verdict` turns the outcome of CheckAnswer into text, so one table can list good and
 * bad answers alike, with faults matched by a part of their message. Target lists come first, then
 * a button answer read from JSON, then plain numbers.
 */
#include "engine/pickers/answer_check.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/actions/action.h"
#include "engine/register.h"
#include "foundation/messages/selection_answers.h"

namespace engine {
namespace {

// What is wrong with the answer, or "fits".
std::string verdict(const SelectionMessage& question, const Value& answer) {
  try {
    CheckAnswer(question, answer);
    return "fits";
  } catch (const std::invalid_argument& fault) {
    return fault.what();
  }
}

TEST(AnswerCheck, TargetsMustBeThoseOnOffer) {
  const EntityID ability = EntityID::New(), a = EntityID::New(), b = EntityID::New(), c = EntityID::New();
  const EntityID stranger = EntityID::New();
  const auto step = Make<EntityListTargetInformation>();
  step->validTargets = {a, b, c};
  step->numberToSelect = 2;
  // With -1 the minimum follows `numberToSelect`: a single target is refused with "At least 2".
  step->minimumToSelect = -1;
  step->forced = true;
  SelectionWithTargetsRequired question;
  question.targetMap[ability] = {step};

  const auto list = [](std::vector<EntityID> ids) { return Make<EntityListTargetResponse>(std::move(ids)); };
  // `forced` is that of the question. When it is off, choosing no entity or sending an empty list
  // is a pass, although the step itself is forced. A single target is no pass and must meet the
  // minimum.
  const struct {
    bool forced;
    EntityID chosen;
    TargetResponses responses;
    const char* verdict;
  } cases[] = {
      {true, ability, {list({c, a})}, "fits"},
      {false, {}, {}, "fits"},
      {false, ability, {list({})}, "fits"},
      {true, {}, {}, "forced"},
      {true, ability, {}, "At least 2"},
      {false, ability, {list({a})}, "At least 2"},
      {false, ability, {list({a, b, c})}, "At most 2"},
      {false, ability, {list({a, a})}, "twice"},
      {false, ability, {list({a, stranger})}, "not among"},
      {false, ability, {list({a, b}), list({c})}, "not among"},
      {false, ability, {Make<IntTargetResponse>(0)}, "EntityListTargetResponse"},
      {false, ability, {nullptr}, "null"},
      {false, stranger, {list({a, b})}, "not on offer"},
  };
  for (const auto& each : cases) {
    question.forced = each.forced;
    EXPECT_THAT(verdict(question, Make<SelectionWithTargets>(question, each.chosen, each.responses)),
                testing::HasSubstr(each.verdict));
  }
}

TEST(AnswerCheck, AForcedListCannotBePassed) {
  const EntityID player = EntityID::New(), light = EntityID::New(), other = EntityID::New(), heavy = EntityID::New();
  const auto list = [&](bool forced, std::vector<EntityID> targets) {
    const auto step = Make<EntityListTargetInformation>();
    step->validTargets = std::move(targets);
    step->numberToSelect = step->minimumToSelect = 1;
    step->forced = forced;
    return step;
  };
  // The chosen weights are held to 2: `light` alone is 1 and too little, `light` with `heavy` is 3
  // and too much, while `light` with `other` or `heavy` alone fit.
  const auto weighted = Make<KnapsackEntityListTargetInformation>();
  weighted->validTargets = {{light, 1}, {other, 1}, {heavy, 2}};
  weighted->targetWeight = 2;
  weighted->forced = true;

  using IDs = std::vector<EntityID>;
  const struct {
    std::shared_ptr<TargetInformation> step;
    std::optional<IDs> chosen;  // nullopt for a pass
    const char* verdict;
  } cases[] = {
      {list(true, {light}), {}, "At least 1"},   {list(true, {light}), IDs{}, "At least 1"},
      {list(true, {light}), IDs{light}, "fits"}, {list(true, {}), {}, "fits"},
      {list(false, {light}), {}, "fits"},        {weighted, {}, "As many"},
      {weighted, IDs{light}, "As many"},         {weighted, IDs{light, heavy}, "at most"},
      {weighted, IDs{light, other}, "fits"},     {weighted, IDs{heavy}, "fits"},
  };
  for (const auto& each : cases) {
    SelectionWithTargetsRequired question;
    question.forced = false;
    // With this set and the question unforced, the step decides: a forced one refuses an empty
    // list, unlike in the test before, unless it has no targets to offer.
    question.ignoreFirst = true;
    question.targetMap[player] = {each.step};
    // A pass names no entity but still carries an empty list.
    const auto answer =
        Make<SelectionWithTargets>(question, each.chosen ? player : EntityID(),
                                   TargetResponses{Make<EntityListTargetResponse>(each.chosen.value_or(IDs()))});
    EXPECT_THAT(verdict(question, answer), testing::HasSubstr(each.verdict)) << &each - cases;
  }
}

TEST(AnswerCheck, AnAnswerWithoutASelectionPressesNoButton) {
  // The type name in the JSON can be resolved only after registration.
  RegisterEngine();
  CustomChoiceRequired question;
  question.buttons = {nullptr, nullptr};
  const auto read = [](std::string_view text) { return JSON::Parse<Value>(text); };
  EXPECT_EQ(verdict(question, read(R"({"name":"GameCustomChoice","value":{"selection":0,"counter":0}})")), "fits");
  // 0 is a valid button, so a missing selection must be a fault and not be read as 0.
  EXPECT_THAT(verdict(question, read(R"({"name":"GameCustomChoice","value":{"counter":0}})")),
              testing::HasSubstr("no \"selection\""));
}

TEST(AnswerCheck, NumbersMustLieWithinTheLimits) {
  IntChoiceRequired question;
  question.min = 1;
  question.amount = 3;
  const auto fits = [&](int number, int counter = 0) {
    return verdict(question, Make<GameCustomChoice>(GameID(), number, counter)) == "fits";
  };
  EXPECT_TRUE(fits(1) && fits(3));
  // Number 2 lies within the limits and is refused for its counter alone.
  EXPECT_FALSE(fits(0) || fits(4) || fits(-1) || fits(2, /*counter=*/5));
  question.forced = false;
  // -1 is a pass, so it fits only once the question is no longer forced.
  EXPECT_TRUE(fits(-1));
}

}  // namespace
}  // namespace engine
