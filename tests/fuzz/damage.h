#pragma once

#include <boost/json/fwd.hpp>
#include <cstddef>
#include <random>
#include <string>
#include <vector>

namespace fuzz {

// A long run is many short ones, each with a seed of its own: "VORN_SEED" in the environment.
unsigned Seed();

// Spoils what a service sends, by dice that fall alike for the same seed.
class Damage {
 public:
  explicit Damage(unsigned seed) : dice(seed) {}

  // Changes, cuts and repeats bytes. What comes of it is seldom JSON.
  std::string Bytes(std::string text);
  // Changes one value of the JSON in a text, which stays JSON: to null, another id, a huge number, a list with too few
  // or too many items. What stands before the JSON stays, and so does a text without any.
  std::string Shape(const std::string& text);

  // From 0 to below `count`.
  std::size_t Roll(std::size_t count) { return dice() % count; }

 private:
  void spoil(boost::json::value& value);
  std::string otherText(const std::string& text);

  std::mt19937 dice;
  // The latest that it has seen. In each other's place they make the wrong thing move, or a thing its own parent.
  std::vector<std::string> ids;
};

}  // namespace fuzz
