#pragma once

#include <memory>

#include "game/game.h"

namespace engine {
class AbilityDefinition;
class AIChoice;
}  // namespace engine

namespace game {

struct KavonAIChoiceContext;

// How a computer player judges the abilities of the trading faction. Each function returns the best use of `ability`
// that the question in `context` offers. The rank of a use is usually its value minus the value of the funds that it
// costs. So a use is worthwhile if its rank is above 0.
class IEbblingJudgement {
 public:
  using Choice = std::shared_ptr<AIChoice>;

  virtual ~IEbblingJudgement() = default;

  virtual Choice BestMove(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
  virtual Choice BestBattle(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
  virtual Choice BestDraw(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
  virtual Choice BestRecruit(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
  virtual Choice BestTradePost(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
  virtual Choice BestCraft(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
  virtual Choice BestExport(AbilityDefinition& ability, const KavonAIChoiceContext& context) = 0;
};

}  // namespace game
