/*
 * Totals the reasons for a battle and formats them for the log.
 */
#include "ai/combat/battle_score.h"

#include <fmt/format.h>

#include "foundation/util/text.h"

namespace ai {

std::string BattleScoreModifier::ToString() const {
  return fmt::format("[{}: {:.2f}]", label, static_cast<double>(modifier));
}

int BattleScoreAccumulator::Score() const {
  Decimal sum;
  for (const BattleScoreModifier& reason : modifiers) sum += reason.modifier;
  // Rounds only the total, so that small reasons add up: three of 0.4 give 1, not 0.
  return RoundToInt(sum);
}

std::string BattleScoreAccumulator::ToString() const {
  return fmt::format("Score: {} | Modifiers: {{ {} }}]]", Score(), JoinString(modifiers, ", "));
}

}  // namespace ai
