#pragma once

#include <boost/json/fwd.hpp>
#include <cstddef>
#include <random>
#include <string>
#include <vector>

namespace fuzz {

// Returns "VORN_SEED" from the environment, or 1. A long run consists of many short ones, each with a seed of its own.
unsigned Seed();

// Damages what a service sends, in the same way for the same seed.
class Damage {
 public:
  explicit Damage(unsigned seed) : dice(seed) {}

  // Changes, cuts and repeats bytes. What comes of it is seldom JSON.
  std::string Bytes(std::string text);
  // Changes one value of the JSON in a text, which stays JSON: to null, another id, a huge number, a list with too few
  // or too many items. What stands before the JSON stays, and so does a text without any.
  std::string Shape(const std::string& text);

  // Returns a random number from 0 to below `count`.
  std::size_t Roll(std::size_t count) { return dice() % count; }

 private:
  void spoil(boost::json::value& value);
  std::string otherText(const std::string& text);

  std::mt19937 dice;
  // The latest identifiers that it has seen. When they are swapped, the wrong thing moves, or a thing becomes its own
  // parent.
  std::vector<std::string> ids;
};

}  // namespace fuzz
