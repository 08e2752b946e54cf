#pragma once

#include <array>
#include <memory>
#include <vector>

#include "game/entities/kavon_player_entity.h"
#include "game/factions/ostrel/ostrel_properties.h"

namespace game {

// The types of buildings of the industrial faction, in the order in which they are offered.
inline constexpr std::array OstrelBuildingTypes = {BuildingTypes::Workshop, BuildingTypes::Sawmill,
                                                   BuildingTypes::Recruiter};

// The industrial faction. Its sawmills make wood, wood pays for buildings, and each building scores the points of the
// slot that it uncovers on its track. It has three actions a day, and more for bird cards.
class OstrelBryxPlayer : public KavonPlayerEntity, public IOstrelPlayerProperties {
 public:
  using KavonPlayerEntity::KavonPlayerEntity;

  static constexpr int ActionsPerTurn = 3;

  KavonPlayerEntity& self() override { return *this; }
  void Initialize() override;

  // ---- The turn

  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;

  int RemainingActions() const;
  // Uses up one of the remaining actions.
  ActionPtr SpendAction();
  // Restores the number of remaining actions that is recorded on the undo node, if any.
  Steps<ActionPtr> BeforeUndo(UndoNode* node) override;
  // The abilities of the faction that the player can use now.
  std::vector<AbilityDefinition*> GetChoiceAbilities(Context context);
  // Returns the faction's own abilities except for crafting, usable or not, and the undo ability. If a lesson limits
  // the abilities, returns only the allowed ones.
  std::vector<EntityID> GetPossibleDaylightAbilities() const;

  // ---- The tracks

  std::vector<TrackPositionInfo> GetTrackInfo(BuildingTypes type) const override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  // The track that a building came from.
  KavonPlayArea& GetBuildingHome(const Entity& building);

  // Return what the next building of a type costs, scores and adds to the evening's draw, or 0 once all are built. The
  // functions for cost and draw throw std::invalid_argument for a type that the faction doesn't build.
  int GetBuildingCost(BuildingTypes type);
  int GetVPForBuilding(BuildingTypes type);
  int GetDrawRateForBuilding(BuildingTypes type);

  int AdditionalDraws() override;
  std::vector<Entity*> GetCraftingLocations() override;

  // ---- Building

  // Whether the faction builds that type, and no lesson forbids it.
  bool EnabledBuildingType(BuildingTypes type) const;
  // Returns the clearings that the player rules, with a free building slot and enough connected wood. With `nextTurn`,
  // each sawmill counts as the wood that it will make.
  std::vector<KavonBoardNode*> ValidBuildLocationsForType(BuildingTypes type, bool nextTurn = false);
  // Returns the wood that can pay for a building in the clearing. The search begins at the clearing, and spreads step
  // by step to connected clearings that the player rules. It stops as soon as it has found enough. The result contains
  // all wood found until then, which may be more than `amountNeeded`. Usually, wood that is farther away comes first.
  // If there isn't enough wood, the result is empty.
  std::vector<Entity*> WoodAttachedToNode(KavonBoardNode& clearing, int amountNeeded, bool nextTurn = false);

  // ---- Warriors and losses

  std::vector<Entity*> GetNodeToMoveFromWarriors() override;
  // Awards an achievement if the player's supply has no warriors left.
  ActionPtr MightyArmyAchievement();

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  Steps<ActionPtr> BeforeCombatRemoval(Entity* piece) override;
  Steps<ActionPtr> SettleLosses() override;
  Steps<ActionPtr> DeferredFieldHospital() override;
};

// Returns the seat of the industrial faction in the match of `entity`. There must be one.
OstrelBryxPlayer& OstrelOf(const Entity& entity);

// Registers the faction's player class, its abilities, and the functions that undo its steps.
void RegisterOstrelBryx();

}  // namespace game
