/*
 * Checks one typed attribute as the Factory of its key makes it: how its value and original value
 * fill in for each other, when its version moves, and from which attributes it takes over values.
 */
#include "foundation/attributes/attribute.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/attributes/define_attributes.h"

namespace foundation {
namespace {

VORN_ENUM(Fruit, None, Apple, Pear);

// constinit makes the compiler reject a key that would need initialization at run time, so the
// keys are ready before other static objects.
constinit const IntKey amount(1, "Amount");
constinit const ValueKey<Fruit> fruit(2, "Fruit");
constinit const ListKey<int> numbers(3, "Numbers");

TEST(Attribute, AValueAloneIsAlsoTheOriginalAndTheOtherWayRound) {
  struct Case {
    std::optional<int> value, originalValue, modValue, expectedValue, expectedOriginalValue;
  };
  constexpr auto none = std::nullopt;
  // {none, 5} gives 5 for both and {3, none} gives 3 for both, while a modValue of 7 alone fills
  // neither. Creation counts as version 1.
  for (const Case& c :
       {Case{none, 5, none, 5, 5}, Case{3, none, 7, 3, 3}, Case{3, 5, none, 3, 5}, Case{none, none, 7, none, none}}) {
    auto attribute = amount.Factory(c.value, c.originalValue, c.modValue);
    EXPECT_EQ(attribute->Value(), c.expectedValue);
    EXPECT_EQ(attribute->OriginalValue(), c.expectedOriginalValue);
    EXPECT_EQ(attribute->ModValue(), c.modValue);
    EXPECT_EQ(attribute->Version(), 1);
  }
  EXPECT_EQ(fruit.Factory(Fruit::None, Fruit::Pear, Fruit::None)->Value(), Fruit::Pear);
}

TEST(Attribute, TheVersionCountsChangesOfEachValue) {
  auto attribute = amount.Factory(3);
  attribute->SetValue(3);
  EXPECT_EQ(attribute->Version(), 1);
  attribute->SetValue(4);
  attribute->SetModValue(1);
  EXPECT_EQ(attribute->Version(), 3);
  attribute->Clear();
  // Clear drops value, original value and modifier, and each counts: 3 + 3 = 6. The second call
  // finds nothing to drop.
  EXPECT_EQ(attribute->Version(), 6);
  attribute->Clear();
  EXPECT_EQ(attribute->Version(), 6);
}

TEST(Attribute, ObjectsChangeByIdentity) {
  auto list = std::make_shared<std::vector<int>>();
  auto attribute = numbers.Factory(list);
  // Changing the list in place goes unnoticed, as the pointer stays the same; an equal copy counts
  // as a change.
  list->push_back(1);
  attribute->SetValue(list);
  EXPECT_EQ(attribute->Version(), 1);
  attribute->SetValue(std::make_shared<std::vector<int>>(*list));
  EXPECT_EQ(attribute->Version(), 2);
}

TEST(Attribute, TakesOverOnlyFromItsOwnKind) {
  auto attribute = amount.Factory(1);
  auto other = amount.Factory(2);
  // Factory(2) filled in the original value, so it is removed to show that Set takes over absence
  // too.
  other->SetOriginalValue(std::nullopt);
  attribute->Set(*other);
  EXPECT_EQ(attribute->Value(), 2);
  EXPECT_EQ(attribute->OriginalValue(), std::nullopt);

  // Same number and same name but another type: the match is made on the type as well, and a
  // refused Set leaves the value alone.
  const TextKey namesake(amount.Key(), "Amount");
  EXPECT_THROW(attribute->Set(*fruit.Factory()), std::invalid_argument);
  EXPECT_THROW(attribute->Set(*namesake.Factory("2")), std::invalid_argument);
  EXPECT_THROW(namesake.Typed(*attribute), std::bad_cast);
  EXPECT_EQ(attribute->Value(), 2);
}

}  // namespace
}  // namespace foundation
