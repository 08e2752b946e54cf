/*
 * Builds constraint rules from JSON and evaluates them against three subjects, then lets the
 * solver change those subjects until the rules hold. The fixture makes the subjects anew for every
 * test, and the solver writes into them, so within one test the order of calls matters. The last
 * test instead runs a tester component for one frame and reads its findings from the log.
 */
#include "foundation/widgets/constraint.h"

#include <gmock/gmock.h>

#include "foundation/json/json.h"
#include "foundation/widgets/constraint_tester.h"
#include "runtime/loop_test.h"

namespace foundation {
namespace {

using testing::ElementsAre;

class ConstraintTest : public testing::Test {
 protected:
  static ConstraintRule rule(const char* left, const char* op, const char* right) {
    // The operands go in as raw JSON, so they must be whole objects, while the operator is a bare
    // word that gets its quotes here.
    return JSON::Parse<ConstraintRule>(std::string(R"({"leftOperand":)") + left + R"(,"operator":")" + op +
                                       R"(","rightOperand":)" + right + R"(,"failedMessage":"no"})");
  }
  std::vector<int> colors() const {
    std::vector<int> colors;
    for (const auto& subject : subjects) colors.push_back(subject->GetPropertyValue("color"));
    return colors;
  }

  static constexpr auto color = R"({"operandType":"Variable","variableName":"color"})";
  static constexpr auto index = R"({"operandType":"Variable","variableName":"index"})";
  static constexpr auto two = R"({"operandType":"Constant","constantValue":2})";
  static constexpr auto one = R"({"operandType":"Constant","constantValue":1})";
  // Leaves out constantValue and so relies on the default, which the And, Or and Implies cases
  // need to count as false.
  static constexpr auto zero = R"({"operandType":"Constant"})";
  // The number of subjects with the color 2. At first there are two.
  static constexpr auto twos = R"({"operandType":"Count","countPredicate":{"leftOperand":{"variableName":"color"},
      "operator":"Equals","rightOperand":{"operandType":"Constant","constantValue":2}}})";

  ConstraintSubjects subjects{std::make_shared<ConstraintSubjectTestData>(6, ConstraintTestColor::Red, 0),
                              std::make_shared<ConstraintSubjectTestData>(7, ConstraintTestColor::Green, 1),
                              std::make_shared<ConstraintSubjectTestData>(8, ConstraintTestColor::Green, 2)};
};

TEST_F(ConstraintTest, OperatorsCompareAndCombine) {
  // And and Or take only 1 for true: 2 And 1 fails, and so does 2 Or 0. Implies also takes 2 for a
  // fulfilled premise, because 2 Implies 0 fails where 0 Implies 0 holds.
  const std::tuple<const char*, const char*, const char*, bool> cases[] = {
      {one, "Equals", two, false},
      {one, "NotEquals", two, true},
      {one, "LessThan", two, true},
      {two, "LessThan", two, false},
      {two, "LessThanOrEqual", two, true},
      {two, "GreaterThan", two, false},
      {twos, "GreaterThan", one, true},
      {one, "GreaterThanOrEqual", two, false},
      {one, "And", one, true},
      {two, "And", one, false},
      {one, "Or", zero, true},
      {two, "Or", zero, false},
      {zero, "Implies", zero, true},
      {two, "Implies", one, true},
      {two, "Implies", zero, false},
  };
  for (const auto& [left, op, right, holds] : cases) {
    const ConstraintRule checked = rule(left, op, right);
    EXPECT_EQ(checked.Evaluate(subjects, *subjects[0]), holds) << checked.ToString();
  }
  EXPECT_EQ(rule(twos, "LessThanOrEqual", index).ToString(), "Count of (color equals 2) lessthanorequal index");
}

TEST_F(ConstraintTest, ARuleWithoutAnOperandIsAnError) {
  // A rule that cannot be evaluated throws instead of returning false, which would look like a
  // rule that merely fails.
  EXPECT_THROW(ConstraintRule().Evaluate(subjects, *subjects[0]), std::logic_error);
  EXPECT_THROW(rule(R"({"operandType":"Child"})", "Equals", one).Evaluate(subjects, *subjects[0]), std::logic_error);
}

// Only the first subject has another color than 2, so one change is enough. The second call to
// Solve returns false although the rule holds: its result tells whether a repair succeeded, and
// IsSolved tells whether the rules hold.
TEST_F(ConstraintTest, RepairsOnePropertyAtATime) {
  const ConstraintRule allTwo = rule(color, "Equals", two);
  EXPECT_THAT(ConstraintSolver::GetFailingRules(subjects, {allTwo}), testing::SizeIs(1));
  EXPECT_TRUE(ConstraintSolver::Solve(subjects, {allTwo}));
  EXPECT_THAT(colors(), ElementsAre(2, 2, 2));
  EXPECT_TRUE(ConstraintSolver::IsSolved(subjects, {allTwo}));
  EXPECT_FALSE(ConstraintSolver::Solve(subjects, {allTwo})) << "there was nothing to repair";
}

TEST_F(ConstraintTest, WhatCannotBeRepairedStaysAsItWas) {
  EXPECT_FALSE(rule(index, "Equals", one).AttemptSolve(subjects));
  // Color can be set, as the test above shows, but no attempt gets it above 2, and the colors must
  // then be the old ones.
  EXPECT_FALSE(rule(color, "GreaterThan", two).AttemptSolve(subjects));
  EXPECT_THAT(colors(), ElementsAre(0, 2, 2));
  EXPECT_EQ(subjects[0]->GetPropertyValue("index"), 0);

  // Repairs that were made stay, even when the rest fails.
  const ConstraintRules rules{rule(color, "Equals", one), rule(index, "Equals", one)};
  EXPECT_FALSE(ConstraintSolver::Solve(subjects, rules));
  EXPECT_THAT(colors(), ElementsAre(1, 1, 1));
  // The indices are still 0, 1 and 2, so the second rule fails for two subjects, yet it is listed
  // once.
  EXPECT_THAT(ConstraintSolver::GetFailingRules(subjects, rules), testing::SizeIs(1));
}

class ConstraintTesterTest : public runtime::LoopTest {};

TEST_F(ConstraintTesterTest, TellsWhatFailsAndWhetherItCanBeRepaired) {
  auto tester = std::make_unique<ConstraintTester>();
  tester->rulesJson = R"([{"leftOperand":{"variableName":"id"},"operator":"GreaterThan",
      "rightOperand":{"operandType":"Constant","constantValue":1000},"failedMessage":"The id is too small"}])";
  NewObject().Add(std::move(tester));
  // One frame is enough for the check and the repair. The list below must match the whole log in
  // order, so one more entry from this frame would break the test.
  Frame();
  std::vector<std::string> texts;
  for (const runtime::LogEntry& entry : log.TakeAll()) texts.push_back(entry.Text);
  EXPECT_THAT(texts, ElementsAre("The id is too small", "Rule failed: id greaterthan 1000",
                                 "Solver has succeeded in solving, yay!"));
}

}  // namespace
}  // namespace foundation
