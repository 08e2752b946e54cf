#pragma once

#include <vector>

#include "game/abilities/kavon_ability.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"

// The abilities of the industrial faction in daylight, besides crafting and battles. Those that cost an action also
// subtract it from the player's remaining actions. All of them can be undone.
namespace game {

class OstrelAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  OstrelBryxPlayer& ostrel() const { return OstrelOf(*this); }
};

// Places a building in a clearing that the player rules, and pays for it with wood that is connected to the clearing.
// The player scores the points of the slot that becomes free on the building's track.
class BuildAbility : public OstrelAbility {
 public:
  explicit BuildAbility(KavonMatch& match) : OstrelAbility(match, abilities::BuildAbility, "BuildAbility") {}
  using OstrelAbility::OstrelAbility;

  // Returns the clearings where the player can build this type now. Empty if a lesson forbids the type.
  static std::vector<KavonBoardNode*> GetValidEnabledBuildLocations(OstrelBryxPlayer& player, BuildingTypes type);
  // Like GetValidEnabledBuildLocations(), but for all types. A clearing is listed once for each type that can be built
  // there.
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

// Makes two moves for one action. The player may skip the second. Both are undone together, unless the first has
// caused outrage.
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

// Places a warrior at each recruiter, once a turn. If the supply has too few warriors, the player chooses the
// recruiters one by one.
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

// Discards a card that matches the clearing of a sawmill, which then makes one more wood.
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
