#include "foundation/util/seeded_random.h"

#include <cstdlib>
#include <limits>
#include <stdexcept>

namespace foundation {
namespace {

constexpr std::int32_t modulus = std::numeric_limits<std::int32_t>::max();
constexpr std::int32_t seedConstant = 161803398;

// Subtracts, and wraps around at an overflow. That can happen because `table` holds negative values while the
// constructor fills it.
std::int32_t difference(std::int32_t left, std::int32_t right) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(left) - static_cast<std::uint32_t>(right));
}

std::int32_t liftedAboveZero(std::int32_t value) { return value < 0 ? value + modulus : value; }

}  // namespace

SeededRandom::SeededRandom(std::int32_t seed) {
  const std::int32_t magnitude = seed == std::numeric_limits<std::int32_t>::min() ? modulus : std::abs(seed);
  std::int32_t last = seedConstant - magnitude;
  std::int32_t next = 1;
  table[55] = last;
  for (int i = 1; i < 55; ++i) {
    std::int32_t& entry = table[21 * i % 55];
    entry = next;
    next = liftedAboveZero(difference(last, next));
    last = entry;
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i < 56; ++i) table[i] = liftedAboveZero(difference(table[i], table[1 + (i + 30) % 55]));
  }
}

std::int32_t SeededRandom::step() {
  at = at % 55 + 1;
  behind = behind % 55 + 1;
  std::int32_t value = difference(table[at], table[behind]);
  if (value == modulus) --value;
  return table[at] = liftedAboveZero(value);
}

// Don't replace this by a division: the last bit can differ, and with it some of the drawn numbers.
double SeededRandom::sample() { return step() * 4.656612875245797e-10; }

std::int32_t SeededRandom::Next() { return step(); }

std::int32_t SeededRandom::Next(std::int32_t limit) {
  if (limit < 0) throw std::out_of_range("SeededRandom: the limit is negative");
  return static_cast<std::int32_t>(sample() * limit);
}

std::int32_t SeededRandom::Next(std::int32_t first, std::int32_t limit) {
  if (first > limit) throw std::out_of_range("SeededRandom: the first number is above the limit");
  const std::int64_t range = std::int64_t{limit} - first;
  if (range <= modulus) return static_cast<std::int32_t>(first + static_cast<std::int64_t>(sample() * range));

  // The range has more numbers than step() can return. So a second call of step() decides whether the first result is
  // made negative, which doubles the number of possible results.
  double wide = step();
  if (step() % 2 == 0) wide = -wide;
  const double fraction = (wide + 2147483646.0) / 4294967293.0;
  return static_cast<std::int32_t>(first + static_cast<std::int64_t>(fraction * range));
}

double SeededRandom::NextDouble() { return sample(); }

}  // namespace foundation
