#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "ai/combat/battle_predictions.h"
#include "ai/combat/battle_score.h"
#include "game/entities/ai_judgement.h"

namespace ai {

class AIProfile;

// Finds the battle that a computer player likes best among those on offer, without look-ahead or chance.
namespace BattleEvaluation {

struct Result {
  // The best battle on offer. If no battle scores more than 1, this is the first one, with the rank 1. If no battle is
  // on offer, the choice has no target.
  std::shared_ptr<AIChoiceSelectionWithTargets> choice;
  // The predictions for the chosen battle, or nullopt if no battle is on offer.
  std::optional<BattlePredictions> predictions;
};

// Returns further reasons for or against attacking `target`.
using ExtraValuations = std::function<std::vector<BattleScoreModifier>(Entity& target, const BattlePredictions&)>;

// Scores the battles that `ability` offers. The targets of its first step must be enemy pieces on the board.
Result EvaluateReturningBattlePredictions(AIProfile& profile, AbilityDefinition& ability,
                                          const KavonAIChoiceContext& context,
                                          const ExtraValuations& extraValuations = {});

}  // namespace BattleEvaluation

}  // namespace ai
