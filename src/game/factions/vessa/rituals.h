#pragma once

#include "game/factions/vessa/cult_ability.h"

// Rituals are what the cult does in daylight with the cards of its hand.
namespace game {

class KavonBoardNode;

class Ritual : public CultAbility, public IAbilityDefinitionWithUndo {
 public:
  Ritual(KavonMatch& match, const AbilityID& id, std::string name)
      : CultAbility(match, id, std::move(name), {.type = AbilityTypes::DaylightActivated}) {}
  Ritual(KavonMatch& match, const SerializedEntity& stored, Entity* parent) : CultAbility(match, stored, parent) {}
};

// Reveals a card to place a garden in a clearing of its suit that the cult rules.
class CultBuildAbility : public Ritual {
 public:
  explicit CultBuildAbility(KavonMatch& match) : Ritual(match, abilities::CultBuildAbility, "CultBuildAbility") {}
  using Ritual::Ritual;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  std::vector<KavonBoardNode*> clearings() const;
};

// Reveals a card to place a warrior in any clearing of its suit.
class CultRecruitAbility : public Ritual {
 public:
  explicit CultRecruitAbility(KavonMatch& match) : Ritual(match, abilities::CultRecruitAbility, "CultRecruitAbility") {}
  using Ritual::Ritual;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// Discards a card to score the gardens of its suit, once a turn for each suit.
class CultScoreAbility : public Ritual {
 public:
  explicit CultScoreAbility(KavonMatch& match) : Ritual(match, abilities::CultScoreAbility, "CultScoreAbility") {}
  using Ritual::Ritual;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// Reveals bird cards. For each one, a warrior from the supply becomes an acolyte. All cards of one use are undone
// together.
class CultSacrificeAbility : public Ritual, public IResumableAbility {
 public:
  explicit CultSacrificeAbility(KavonMatch& match)
      : Ritual(match, abilities::CultSacrificeAbility, "CultSacrificeAbility") {}
  using Ritual::Ritual;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context&) override { return {}; }
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> sacrifice(Entity* card, UndoNode* undo);
  Steps<ActionPtr> sacrificeMore(UndoNode* undo);
};

}  // namespace game
