#pragma once

#include <array>
#include <memory>
#include <vector>

#include "game/entities/kavon_player_entity.h"
#include "game/factions/ostrel/ostrel_properties.h"

namespace game {

// What the industrial faction builds, in the order in which it is offered.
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
  // Uses up one of them.
  ActionPtr SpendAction();
  // Gives the player the actions that a step has noted down on its undo node.
  Steps<ActionPtr> BeforeUndo(UndoNode* node) override;
  // The abilities of the faction that the player can use now.
  std::vector<AbilityDefinition*> GetChoiceAbilities(Context context);
  // All that daylight may ever offer, or what a lesson allows of it.
  std::vector<EntityID> GetPossibleDaylightAbilities() const;

  // ---- The tracks

  std::vector<TrackPositionInfo> GetTrackInfo(BuildingTypes type) const override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  // The track that a building goes back to.
  KavonPlayArea& GetBuildingHome(const Entity& building);

  // What the next building of a type costs, scores and adds to the evening's draw; 0 once all are built. Cost and draw
  // throw std::invalid_argument for a type that the faction doesn't build.
  int GetBuildingCost(BuildingTypes type);
  int GetVPForBuilding(BuildingTypes type);
  int GetDrawRateForBuilding(BuildingTypes type);

  int AdditionalDraws() override;
  std::vector<Entity*> GetCraftingLocations() override;

  // ---- Building

  // Whether the faction builds that type, and no lesson forbids it.
  bool EnabledBuildingType(BuildingTypes type) const;
  // The ruled clearings with a free slot that enough wood can reach. With `nextTurn`, each sawmill counts as the wood
  // that it will make.
  std::vector<KavonBoardNode*> ValidBuildLocationsForType(BuildingTypes type, bool nextTurn = false);
  // The wood that may pay for a building there. The search widens ring by ring through ruled clearings, and answers
  // all that it has found as soon as that is enough: the outer wood first. Nothing where it never is.
  std::vector<Entity*> WoodAttachedToNode(KavonBoardNode& clearing, int amountNeeded, bool nextTurn = false);

  // ---- Warriors and losses

  std::vector<Entity*> GetNodeToMoveFromWarriors() override;
  // The achievement for having all warriors on the board, if the player has.
  ActionPtr MightyArmyAchievement();

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  Steps<ActionPtr> BeforeCombatRemoval(Entity* piece) override;
  Steps<ActionPtr> SettleLosses() override;
  Steps<ActionPtr> DeferredFieldHospital() override;
};

// The seat of the industrial faction in the match of that entity. There must be one.
OstrelBryxPlayer& OstrelOf(const Entity& entity);

// Enters the seat, its abilities and what takes back its steps.
void RegisterOstrelBryx();

}  // namespace game
