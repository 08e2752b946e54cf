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

// Which of the battles on offer a computer player likes best. One pass over them, without look-ahead or chance.
namespace BattleEvaluation {

struct Result {
  // Of rank 1 at least. It names the first target even when every battle is bad, and none only when none is offered.
  std::shared_ptr<AIChoiceSelectionWithTargets> choice;
  // Of the chosen battle; none when there is none.
  std::optional<BattlePredictions> predictions;
};

// Further reasons for or against attacking a piece.
using ExtraValuations = std::function<std::vector<BattleScoreModifier>(Entity& target, const BattlePredictions&)>;

// The targets of the ability's first step are enemy pieces on the board.
Result EvaluateReturningBattlePredictions(AIProfile& profile, AbilityDefinition& ability,
                                          const KavonAIChoiceContext& context,
                                          const ExtraValuations& extraValuations = {});

}  // namespace BattleEvaluation

}  // namespace ai
