#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ai/ai.h"
#include "foundation/util/decimal.h"

namespace ai {

// One reason for or against a battle.
struct BattleScoreModifier {
  std::string_view label;  // a literal, for the log
  Decimal modifier;

  std::string ToString() const;
};

// The reasons in the order in which they were found: the score and its account in the log come from the same list.
class BattleScoreAccumulator {
 public:
  void Add(BattleScoreModifier modifier) { modifiers.push_back(modifier); }
  void Add(std::string_view label, Decimal modifier) { Add({label, modifier}); }

  // Their sum, rounded.
  int Score() const;

  std::string ToString() const;

 private:
  std::vector<BattleScoreModifier> modifiers;
};

}  // namespace ai
