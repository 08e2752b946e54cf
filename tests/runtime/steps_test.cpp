/*
 * Checks that a Steps coroutine yields its own values and those of sources handed on with Each in
 * one unbroken order. The helpers build small generators, and all() drains one into a vector for
 * comparison. The tests also follow exceptions and the release of nested frames.
 */
#include "runtime/steps.h"

#include <gmock/gmock.h>

#include <memory>
#include <stdexcept>
#include <vector>

namespace runtime {
namespace {

using testing::ElementsAre;

Steps<int> count(int from, int to) {
  for (int number = from; number <= to; ++number) co_yield number;
}

Steps<int> failAfter(int steps) {
  co_yield Each(count(1, steps));
  throw std::runtime_error("It failed.");
}

std::vector<int> all(Steps<int> steps) {
  std::vector<int> values;
  for (int value : steps) values.push_back(value);
  return values;
}

TEST(Steps, HandOnOtherStepsAndListsInTheirOrder) {
  const auto steps = []() -> Steps<int> {
    co_yield 0;
    co_yield Each(count(1, 2));
    // Counting from 1 to 0 ends without a value, and the outer steps must carry on after it.
    co_yield Each(count(1, 0));
    co_yield Each(Steps<int>());
    co_yield Each(std::vector{3, 4});
    co_yield 5;
  };
  EXPECT_THAT(all(steps()), ElementsAre(0, 1, 2, 3, 4, 5));
}

TEST(Steps, WhatInnerStepsThrowComesOutWhereTheyAreHandedOn) {
  const auto steps = [](int before) -> Steps<int> {
    try {
      co_yield Each(failAfter(before));
    } catch (const std::runtime_error&) {
    }
    co_yield 9;
  };
  EXPECT_THAT(all(steps(0)), ElementsAre(9));
  EXPECT_THAT(all(steps(2)), ElementsAre(1, 2, 9));
  EXPECT_THROW(all(failAfter(1)), std::runtime_error);
}

TEST(Steps, InnerStepsAreDroppedWithTheOuterOnes) {
  const auto inner = [](std::shared_ptr<int> held) -> Steps<int> { co_yield *held; };
  // The coroutine reaches inner through this lambda's capture, so both lambdas must outlive steps.
  const auto outer = [&](std::shared_ptr<int> held) -> Steps<int> { co_yield Each(inner(std::move(held))); };
  const auto held = std::make_shared<int>(1);
  Steps<int> steps = outer(held);
  // Runs outer up to inner's value. The pointer has then moved on into inner, which leaves two
  // owners.
  steps.Step();
  EXPECT_EQ(held.use_count(), 2);
  steps = {};
  EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
}  // namespace runtime
