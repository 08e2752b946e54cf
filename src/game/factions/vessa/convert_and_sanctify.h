#pragma once

#include "game/factions/vessa/conspiracy.h"
#include "game/factions/vessa/vessa_prompts.h"

// The conspiracies that put a piece of the cult in the place of an enemy's. Neither works where the cult may place
// none.
namespace game {

// A warrior for a warrior. The enemy's goes even when the supply has none to take its place.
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

// A garden for a building.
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
