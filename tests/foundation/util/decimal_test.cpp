/*
 * Checks rounding to integers, the digits kept from floats, and division of Decimal, which goes on
 * to twelve places here and throws for a zero divisor.
 */
#include "foundation/util/decimal.h"

#include <gtest/gtest.h>

namespace foundation {
namespace {

TEST(Decimal, HalvesGoToTheEvenNeighbour) {
  const std::pair<double, int> cases[] = {{0.5, 0},  {1.25, 1}, {1.5, 2},   {2.5, 2},
                                          {2.51, 3}, {3.5, 4},  {-2.5, -2}, {-3.5, -4}};
  for (const auto& [number, rounded] : cases) {
    // The overloads for Decimal and double must agree, so both get the same cases.
    EXPECT_EQ(RoundToInt(Decimal(number)), rounded) << number;
    EXPECT_EQ(RoundToInt(number), rounded) << number;
  }
}

TEST(Decimal, AFloatCountsWithSevenDigits) {
  EXPECT_EQ(Decimal(0.1F) * 25, Decimal(2.5));  // as a binary fraction it is a little more, which rounds to 3
  EXPECT_EQ(Decimal(-0.6666F).ToString(), "-0.6666");
  // The eighth digit is rounded away: 1234.5678 becomes 1234.568.
  EXPECT_EQ(Decimal(1234.5678F).ToString(), "1234.568");
  EXPECT_EQ(Decimal(0.0F), 0);
}

TEST(Decimal, Divides) {
  EXPECT_EQ(Decimal(34) / 16, Decimal(2.125));
  EXPECT_EQ((Decimal(2) / -3).ToString(), "-0.666666666667");
  EXPECT_THROW(Decimal(1) / 0, std::domain_error);
}

}  // namespace
}  // namespace foundation
