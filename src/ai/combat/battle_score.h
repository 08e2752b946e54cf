#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ai/ai.h"
#include "foundation/util/decimal.h"

namespace ai {

// One reason for or against a battle.
struct BattleScoreModifier {
  std::string_view label;  // a string literal, for the log
  Decimal modifier;

  std::string ToString() const;
};

// Adds up the reasons for and against a battle. It keeps them in the order in which they were added, to explain the
// score in the log.
class BattleScoreAccumulator {
 public:
  void Add(BattleScoreModifier modifier) { modifiers.push_back(modifier); }
  void Add(std::string_view label, Decimal modifier) { Add({label, modifier}); }

  // Returns the sum of all modifiers, rounded.
  int Score() const;

  std::string ToString() const;

 private:
  std::vector<BattleScoreModifier> modifiers;
};

}  // namespace ai
