#pragma once

#include <vector>

#include "game/abilities/kavon_ability.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"

// What the industrial faction does with its actions, beside the battle. Each ability uses up its action by itself, and
// can be taken back.
namespace game {

class OstrelAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  OstrelBryxPlayer& ostrel() const { return OstrelOf(*this); }
};

// Places a building in a ruled clearing, pays for it with connected wood, and scores the slot that it uncovers.
class BuildAbility : public OstrelAbility {
 public:
  explicit BuildAbility(KavonMatch& match) : OstrelAbility(match, abilities::BuildAbility, "BuildAbility") {}
  using OstrelAbility::OstrelAbility;

  // Where the player may build a type now; nowhere when a lesson forbids it.
  static std::vector<KavonBoardNode*> GetValidEnabledBuildLocations(OstrelBryxPlayer& player, BuildingTypes type);
  // The same for one type after the other: a clearing once for each type that fits there.
  static std::vector<KavonBoardNode*> GetAllValidEnabledBuildLocations(OstrelBryxPlayer& player);

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
  int GetPossibleVPFromAbility(KavonPlayerEntity& player) override;

 private:
  Steps<ActionPtr> chooseBuilding(KavonBoardNode* clearing);
  Steps<ActionPtr> build(BuildingTypes type, KavonBoardNode* clearing);
};

// Two moves for one action; the second may be skipped. Both are taken back together, unless somebody has reacted to the
// first.
class MarchAbility : public OstrelAbility, public IResumableAbility {
 public:
  explicit MarchAbility(KavonMatch& match) : OstrelAbility(match, abilities::MarchAbility, "MarchAbility") {}
  using OstrelAbility::OstrelAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> offerSecondMove(UndoNode* firstMove);
};

// Once a turn, a warrior at each recruiter. With fewer warriors in the supply, the player places them one by one.
class RecruitAbility : public OstrelAbility, public IResumableAbility {
 public:
  explicit RecruitAbility(KavonMatch& match) : OstrelAbility(match, abilities::RecruitAbility, "RecruitAbility") {}
  using OstrelAbility::OstrelAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> placeRecruits(std::vector<KavonBoardNode*> clearings, UndoNode* undoNode);
  Steps<ActionPtr> recruitOneByOne(std::vector<KavonBoardNode*> served, UndoNode* undoNode);
  Steps<ActionPtr> finish(std::vector<KavonBoardNode*> served, UndoNode* undoNode);
};

// A card that matches the clearing of a sawmill has it make one more wood.
class OverworkAbility : public OstrelAbility {
 public:
  explicit OverworkAbility(KavonMatch& match) : OstrelAbility(match, abilities::OverworkAbility, "OverworkAbility") {}
  using OstrelAbility::OstrelAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> overwork(Entity* card, KavonBoardNode* clearing);
};

// A bird card buys one more action.
class SpendBirdForAction : public OstrelAbility {
 public:
  explicit SpendBirdForAction(KavonMatch& match)
      : OstrelAbility(match, abilities::SpendBirdForAction, "SpendBirdForAction") {}
  using OstrelAbility::OstrelAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
