#pragma once

#include <memory>

#include "game/game.h"

namespace engine {
class AbilityDefinition;
class AIChoice;
}  // namespace engine

namespace game {

struct KavonAIChoiceContext;

// What the abilities of the trading faction ask of a computer that plays it: the best use of each that the question
// offers. The ranks are net of what the funds are worth, so a use that ranks above 0 is better than none.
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
