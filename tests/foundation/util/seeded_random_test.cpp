/*
 * Pins down the numbers and shuffles that a seed produces, so that a change of the algorithm is
 * noticed. The generator is checked for exact sequences, for limits including the full range of
 * 32-bit integers, and for the virtual function sample() from which limited draws are computed.
 * The shuffles build on seeds in the same way and are compared with exact orders.
 */
#include "foundation/util/seeded_random.h"

#include <gmock/gmock.h>

#include <limits>
#include <numeric>
#include <stdexcept>
#include <vector>

#include "foundation/util/shuffle.h"
#include "runtime/entropy.h"

namespace foundation {
namespace {

using testing::ElementsAre;

// Starts a new generator on each call, so the numbers are the first ones of the seed.
std::vector<std::int32_t> numbersOf(std::int32_t seed, int count) {
  SeededRandom random(seed);
  std::vector<std::int32_t> numbers(count);
  for (std::int32_t& number : numbers) number = random.Next();
  return numbers;
}

TEST(SeededRandom, ASeedGivesItsNumbers) {
  EXPECT_THAT(numbersOf(0, 3), ElementsAre(1559595546, 1755192844, 1649316166));
  EXPECT_THAT(numbersOf(42, 3), ElementsAre(1434747710, 302596119, 269548474));
  EXPECT_THAT(numbersOf(1234, 4), ElementsAre(857019877, 1923929452, 685483091, 2033103372));
  // The sign of a seed doesn't matter. The least integer has no positive counterpart in 32 bits,
  // and counts as the greatest one.
  EXPECT_EQ(numbersOf(-42, 200), numbersOf(42, 200));
  EXPECT_EQ(numbersOf(std::numeric_limits<std::int32_t>::min(), 200),
            numbersOf(std::numeric_limits<std::int32_t>::max(), 200));
}

TEST(SeededRandom, DrawsWithinLimits) {
  SeededRandom random(7);
  for (int draw = 0; draw < 1000; ++draw) {
    EXPECT_THAT(random.Next(3), testing::AllOf(testing::Ge(0), testing::Lt(3)));
    EXPECT_THAT(random.Next(-2, 2), testing::AllOf(testing::Ge(-2), testing::Lt(2)));
  }
  // An empty range isn't an error: the lower limit is returned.
  EXPECT_EQ(random.Next(0), 0);
  EXPECT_EQ(random.Next(5, 5), 5);

  // A call with impossible limits throws, and doesn't use up a random number.
  SeededRandom other(7);
  // Both generators have seed 7 and make one valid draw. If the failing calls in between used up a
  // number, the last comparison would differ.
  other.Next(3);
  SeededRandom same(7);
  EXPECT_THROW(same.Next(-1), std::out_of_range);
  EXPECT_THROW(same.Next(2, 1), std::out_of_range);
  same.Next(3);
  EXPECT_EQ(same.Next(), other.Next());
}

TEST(SeededRandom, CoversTheWholeRangeOfIntegers) {
  constexpr std::int32_t least = std::numeric_limits<std::int32_t>::min();
  constexpr std::int32_t greatest = std::numeric_limits<std::int32_t>::max();
  SeededRandom random(42);
  // The distance between these limits doesn't fit into 32 signed bits. The result is one below the
  // first number of seed 42 above, 1434747710.
  EXPECT_EQ(random.Next(least, greatest), 1434747709);
  int negative = 0;
  // Half of the draws should be negative; the wide bounds leave room for chance, and the fixed
  // seed keeps the count the same on every run.
  for (int draw = 0; draw < 1000; ++draw) negative += random.Next(least, greatest) < 0;
  EXPECT_THAT(negative, testing::AllOf(testing::Gt(400), testing::Lt(600)));
}

// Whatever is drawn within limits is computed from the fraction that sample() returns.
TEST(SeededRandom, DrawsFollowAReplacedFraction) {
  class Loaded : public SeededRandom {
   public:
    Loaded() : SeededRandom(0) {}

   private:
    double sample() override { return 0.5; }
  };
  Loaded random;
  // With the fraction 0.5 a limit of 10 gives 5, and the range from 10 to 20 gives 10 + 5 = 15.
  EXPECT_EQ(random.Next(10), 5);
  EXPECT_EQ(random.Next(10, 20), 15);
  EXPECT_EQ(random.NextDouble(), 0.5);
  // Next without limits doesn't go through sample(). It gives the first number of seed 0, so the
  // draws before it have used up none.
  EXPECT_EQ(random.Next(), 1559595546);
}

std::vector<int> shuffledDigits(std::int32_t startingIndex, std::int32_t seed) {
  std::vector<int> digits(10);
  std::iota(digits.begin(), digits.end(), 0);
  Shuffle(digits, startingIndex, seed);
  return digits;
}

TEST(Shuffle, ASeedGivesItsOrder) {
  EXPECT_THAT(shuffledDigits(0, 42), ElementsAre(9, 0, 4, 2, 5, 7, 3, 8, 1, 6));
  // Items before the starting index stay put, here 0, 1 and 2.
  EXPECT_THAT(shuffledDigits(3, 42), ElementsAre(0, 1, 2, 4, 6, 9, 5, 8, 3, 7));
  EXPECT_THAT(shuffledDigits(0, 0), ElementsAre(0, 4, 5, 8, 2, 1, 3, 6, 9, 7));
  EXPECT_THAT(shuffledDigits(0, 1923929452), ElementsAre(5, 3, 7, 2, 4, 6, 0, 9, 8, 1));
  // From index 9 only one item is left to shuffle, and index 12 lies past the end; both leave the
  // list as it was.
  EXPECT_THAT(shuffledDigits(9, 42), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
  EXPECT_THAT(shuffledDigits(12, 42), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
}

TEST(Shuffle, WithoutASeedOrdersDiffer) {
  runtime::entropy::Fix(1);
  std::vector<int> first{1, 2, 3, 4, 5, 6, 7, 8, 9}, second = first;
  Shuffle(first);
  Shuffle(second);
  // Both lists start out equal, so a difference can only come from the shuffles. Nine items have
  // 362880 orders, which makes a match by chance unlikely.
  EXPECT_NE(first, second);
}

}  // namespace
}  // namespace foundation
