#pragma once

#include "game/factions/vessa/conspiracy.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/match/prompts.h"

// The crusades, which are conspiracies that lead to a battle.
namespace game {

// A battle in an outcast clearing.
class CultCrusadeBattleAbility : public Conspiracy {
 public:
  static constexpr int AcolyteCost = 2;

  explicit CultCrusadeBattleAbility(KavonMatch& match)
      : Conspiracy(match, abilities::CultCrusadeBattleAbility, "CultCrusadeBattleAbility", AcolyteCost) {}
  using Conspiracy::Conspiracy;

  int BaseAcolyteCost() const override { return AcolyteCost; }
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  const char* prompt() const override { return VessaPrompts::Crusade; }
  Pieces targetsIn(KavonBoardNode& clearing) const override;
  bool isPossibleIn(KavonBoardNode& clearing) const override;
  Steps<ActionPtr> conspire(Entity* defender) override;
};

// Moves warriors out of an outcast clearing. The player may then fight a battle at their destination. While that battle
// is on offer, the player's ChosenEntity is the destination.
class CultCrusadeMoveAndBattleAbility : public Conspiracy, public IAbilityDefinitionWithUndo {
 public:
  static constexpr int AcolyteCost = 2;

  explicit CultCrusadeMoveAndBattleAbility(KavonMatch& match)
      : Conspiracy(match, abilities::CultCrusadeMoveAndBattleAbility, "CultCrusadeMoveAndBattleAbility", AcolyteCost) {}
  using Conspiracy::Conspiracy;

  int BaseAcolyteCost() const override { return AcolyteCost; }
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  const char* prompt() const override { return Prompts::Origin; }
  Pieces targetsIn(KavonBoardNode& clearing) const override;
  Steps<ActionPtr> conspire(Entity* warrior) override;
  Steps<ActionPtr> arriveIn(Entity* destination);
};

}  // namespace game
