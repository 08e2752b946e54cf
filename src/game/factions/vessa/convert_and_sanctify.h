#pragma once

#include "game/factions/vessa/conspiracy.h"
#include "game/factions/vessa/vessa_prompts.h"

// Two conspiracies that replace an enemy's piece by a piece of the cult. Both are impossible in a clearing where the
// cult may not place pieces.
namespace game {

// Replaces an enemy's warrior by one of the cult. The enemy's warrior is removed even if the cult's supply is empty.
class CultConvertAbility : public Conspiracy, public IAbilityDefinitionWithUndo {
 public:
  static constexpr int AcolyteCost = 2;

  explicit CultConvertAbility(KavonMatch& match)
      : Conspiracy(match, abilities::CultConvertAbility, "CultConvertAbility", AcolyteCost) {}
  using Conspiracy::Conspiracy;

  int BaseAcolyteCost() const override { return AcolyteCost; }
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  const char* prompt() const override { return VessaPrompts::Convert; }
  Pieces targetsIn(KavonBoardNode& clearing) const override;
  Steps<ActionPtr> conspire(Entity* warrior) override;
};

// Replaces an enemy's building by a garden.
class CultSanctifyAbility : public Conspiracy, public IAbilityDefinitionWithUndo {
 public:
  static constexpr int AcolyteCost = 3;

  explicit CultSanctifyAbility(KavonMatch& match)
      : Conspiracy(match, abilities::CultSanctifyAbility, "CultSanctifyAbility", AcolyteCost) {}
  using Conspiracy::Conspiracy;

  int BaseAcolyteCost() const override { return AcolyteCost; }
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  const char* prompt() const override { return VessaPrompts::Sanctify; }
  Pieces targetsIn(KavonBoardNode& clearing) const override;
  Steps<ActionPtr> conspire(Entity* building) override;
};

}  // namespace game
