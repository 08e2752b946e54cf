#pragma once

#include "game/entities/ai_judgement.h"

namespace game {

// A computer player for whom everything is worth 0, and who answers no question. A test overrides what it needs.
class IndifferentProfile : public IAIProfile {
 public:
  void MakeChoice(const std::shared_ptr<SelectionMessage>&) override {}
  int ProgressTowardsVictory() override { return 0; }
  int CardValue(const Entity&) override { return 0; }
  int GetCraftScore(const Entity&) override { return 0; }
  int EnemyClearingValue(const Entity&, Factions) override { return 0; }
  std::shared_ptr<AIChoiceSelectionWithTargets> EvaluateBattle(AbilityDefinition&,
                                                               const KavonAIChoiceContext&) override {
    return nullptr;
  }
  int FenlowBaseMinDefenders() override { return 0; }
};

}  // namespace game
