#pragma once

#include <array>
#include <cstdint>

namespace foundation {

// The generator behind everything that chance decides in a match. A seed gives the same numbers on every machine and in
// every version: stored matches and other players' programs rely on it, so its arithmetic must never change.
//
// It is a subtractive generator: each number is the difference of two of the last 55.
class SeededRandom {
 public:
  // A seed and its negative give the same numbers.
  explicit SeededRandom(std::int32_t seed);
  virtual ~SeededRandom() = default;

  // A number from 0 up to, but not including, 2147483647.
  virtual std::int32_t Next();
  // A number from 0 up to, but not including, the limit; 0 when the limit is 0. A negative limit throws
  // std::out_of_range.
  virtual std::int32_t Next(std::int32_t limit);
  // A number from `first` up to, but not including, `limit`; `first` if they are equal. Throws std::out_of_range if
  // `first` is above `limit`.
  virtual std::int32_t Next(std::int32_t first, std::int32_t limit);
  // A fraction from 0 up to, but not including, 1.
  virtual double NextDouble();

 protected:
  // Returns a random fraction from 0 up to, but not including, 1. The functions above compute their results from it,
  // except Next() and, for ranges of more than 2147483647 numbers, Next(first, limit).
  virtual double sample();

 private:
  std::int32_t step();

  std::array<std::int32_t, 56> table{};  // index 0 is never used
  int at = 0;
  int behind = 21;
};

}  // namespace foundation
