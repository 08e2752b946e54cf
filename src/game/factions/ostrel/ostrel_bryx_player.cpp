/*
 * Keeps the industrial faction's turn, building tracks, wood supply and losses, and connects them
 * to the rest of the game. The number of actions left is an attribute of the player: abilities
 * lower it through SpendAction(), GetChoiceAbilities() reads it to decide what to offer, and
 * BeforeUndo() puts it back. For building, the next slot of a track gives the cost, and a search
 * through connected clearings finds the wood for it. Lost warriors are handed on to the field
 * hospital functions, first before a removal and again after it. RegisterOstrelBryx() makes the
 * player, its abilities and its undo functions known by ID.
 */
#include "game/factions/ostrel/ostrel_bryx_player.h"

#include <algorithm>
#include <stdexcept>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/factions/equipment.h"
#include "game/factions/ostrel/field_hospital.h"
#include "game/factions/ostrel/ostrel_abilities.h"
#include "game/factions/ostrel/ostrel_setup.h"
#include "game/factions/ostrel/ostrel_turn.h"
#include "game/factions/ostrel/wood.h"
#include "game/factions/take_hits.h"
#include "game/factions/tracks.h"
#include "game/match_utility.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

namespace Utils = IOstrelPlayerPropertiesUtils;

// With the option "DefendKeep", warriors can only leave the keep if there are at least this many.
constexpr int warriorsToLeaveKeep = 4;

// Throws for a type without a track, so GetBuildingCost() and GetDrawRateForBuilding() may only be
// asked about types that have one.
TrackPositionInfo nextSlot(OstrelBryxPlayer& player, BuildingTypes type) {
  const KavonPlayArea* track = player.SupplyForBuildingType(type);
  if (!track) throw std::invalid_argument("The industrial faction doesn't build a " + EnumUtil::ToString(type));
  return Track(*track).Next();
}

// Crafting isn't offered together with the other abilities, because it comes before them in daylight.
bool isNoCrafting(const AbilityDefinition& ability) { return ability.GetAbilityID() != abilities::CraftAbility; }

// A step that isn't a list of entities can't be checked here, so it counts as having a target.
// Only an empty list is a dead end.
bool offersTarget(const std::shared_ptr<TargetInformation>& step) {
  const auto* list = dynamic_cast<const EntityListTargetInformation*>(step.get());
  return !list || !list->validTargets.empty();
}

}  // namespace

void OstrelBryxPlayer::Initialize() {
  Utils::CommonOstrelInitialize(*this, /*shouldCreateWood=*/true);
  // RemainingActions() falls back to ActionsPerTurn while this attribute is unset. Storing 0 keeps
  // the player from having actions before the attribute is changed.
  SetAttribute(KavonAttributes::RemainingActions, 0);
  SetAttribute(KavonAttributes::PossibleAvailableSelections, GetPossibleDaylightAbilities());
}

// ---- The turn

std::shared_ptr<PlayerSetupAction> OstrelBryxPlayer::GetSetupActions() { return Make<OstrelBryxSetup>(*this); }
ActionPtr OstrelBryxPlayer::GetBirdsongActions() { return OstrelBryxBirdsongAction(*this); }
ActionPtr OstrelBryxPlayer::GetDaylightActions() { return OstrelBryxDaylightAction(*this); }
ActionPtr OstrelBryxPlayer::GetEveningActions() { return OstrelBryxEveningAction(*this); }
bool OstrelBryxPlayer::AtEndOfTurn() { return CurrentTurnLocation() == OstrelCheckpoints::EveningDone; }

int OstrelBryxPlayer::RemainingActions() const {
  return GetAttributeValue(KavonAttributes::RemainingActions, ActionsPerTurn);
}

ActionPtr OstrelBryxPlayer::SpendAction() {
  return Make<ModifyAttribute>(*this, KavonAttributes::RemainingActions, -1);
}

// Steps that cost an action note the count from before the payment. If a march was started with 3
// actions, the node holds 3 and the player has 2 left, so undoing it sets 3 again. A node without
// a count leaves the actions as they are.
Steps<ActionPtr> OstrelBryxPlayer::BeforeUndo(UndoNode* node) {
  const auto actions = node->GetAttributeValue(KavonAttributes::RemainingActions);
  if (actions) co_yield ChangeAttribute(*this, KavonAttributes::RemainingActions, actions);
}

// With actions left, everything except crafting is due; with none, only SpendBirdForAction is,
// since it can buy another. An ability that is due must also be payable and have at least one step
// with a target, so an ability without any steps isn't offered.
std::vector<AbilityDefinition*> OstrelBryxPlayer::GetChoiceAbilities(Context context) {
  const bool hasAction = RemainingActions() > 0;
  return MatchUtility::SelectAbilities(this, [&](AbilityDefinition& ability) {
    const bool isDue = hasAction ? isNoCrafting(ability) : ability.GetAbilityID() == abilities::SpendBirdForAction;
    return isDue && ability.Cost(context)->CanBePaid(context) &&
           std::ranges::any_of(ability.Targets(context), offersTarget);
  });
}

std::vector<EntityID> OstrelBryxPlayer::GetPossibleDaylightAbilities() const {
  return PossibleSelections(*this, isNoCrafting);
}

// ---- The tracks

std::vector<TrackPositionInfo> OstrelBryxPlayer::GetTrackInfo(BuildingTypes type) const {
  // Entries at the same position in the lists describe one slot. The third recruiter slot, for
  // example, costs 2 wood, scores 2 points and draws 1 card.
  const std::vector<int> wood = {0, 1, 2, 3, 3, 4};
  switch (type) {
    case BuildingTypes::Sawmill:
      if (!match.matchInitData->scenarioRules.sawmillsScore) return TrackSlots({.cost = wood});
      return TrackSlots({.cost = wood, .victoryPoints = {0, 1, 2, 3, 4, 5}});
    case BuildingTypes::Workshop:
      return TrackSlots({.cost = wood, .victoryPoints = {0, 2, 2, 3, 4, 5}});
    case BuildingTypes::Recruiter:
      return TrackSlots({.cost = wood, .victoryPoints = {0, 1, 2, 3, 3, 4}, .drawRate = {0, 0, 1, 0, 1, 0}});
    default:
      return {};
  }
}

KavonPlayArea* OstrelBryxPlayer::SupplyForBuildingType(BuildingTypes type) {
  return Utils::SupplyForBuildingType(*this, type);
}

// Must return a track, so a piece whose type has none is sent to the sawmill track.
KavonPlayArea& OstrelBryxPlayer::GetBuildingHome(const Entity& building) {
  KavonPlayArea* track = SupplyForBuildingType(BuildingType(building));
  return track ? *track : *SupplyForBuildingType(BuildingTypes::Sawmill);
}

int OstrelBryxPlayer::GetBuildingCost(BuildingTypes type) { return nextSlot(*this, type).cost; }
int OstrelBryxPlayer::GetDrawRateForBuilding(BuildingTypes type) { return nextSlot(*this, type).drawRate; }
int OstrelBryxPlayer::GetVPForBuilding(BuildingTypes type) {
  return Utils::GetVPForBuilding(*this, type, Utils::WhichBuildingSlot::NextBuildingSlot);
}

int OstrelBryxPlayer::AdditionalDraws() {
  return Track(*SupplyForBuildingType(BuildingTypes::Recruiter)).UncoveredDraws();
}

std::vector<Entity*> OstrelBryxPlayer::GetCraftingLocations() { return GetActiveBuildings(BuildingTypes::Workshop); }

// ---- Building

bool OstrelBryxPlayer::EnabledBuildingType(BuildingTypes type) const {
  return std::ranges::count(OstrelBuildingTypes, type) > 0 && NotDisabled("Build" + EnumUtil::ToString(type));
}

// If there is no piece of this type to place, it returns before the cost is looked up. With
// nextTurn, sawmills count as wood too.
std::vector<KavonBoardNode*> OstrelBryxPlayer::ValidBuildLocationsForType(BuildingTypes type, bool nextTurn) {
  if (!Utils::EntityForBuildingType(*this, type)) return {};
  const int cost = GetBuildingCost(type);
  std::vector<KavonBoardNode*> clearings;
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(clearings), [&](KavonBoardNode* node) {
    // A free building skips the search for wood. With a cost of 0, WoodAttachedToNode() succeeds
    // at once but may return an empty list, which would look like a failure here.
    return node->GetRulingFaction() == faction && match.playmat->CanBuildAt(*node, *this) &&
           (cost == 0 || !WoodAttachedToNode(*node, cost, nextTurn).empty());
  });
  return clearings;
}

// Widens the search round by round through clearings that the faction rules, and stops as soon as
// they hold enough. Returns all the wood found, which can be more than needed. If 3 are needed,
// the clearing and its neighbor hold 1 each and the clearing behind them holds 2, the first round
// finds 2 and the second returns all 4. With nextTurn, each sawmill counts as one wood, so the
// result can contain buildings. Empty if the wood doesn't suffice.
std::vector<Entity*> OstrelBryxPlayer::WoodAttachedToNode(KavonBoardNode& clearing, int amountNeeded, bool nextTurn) {
  const auto pays = [nextTurn](const Entity* piece) {
    return IsWood(piece) || (nextTurn && BuildingType(*piece) == BuildingTypes::Sawmill);
  };
  // Each round reaches at least one more clearing, or else is the last.
  for (std::vector<KavonBoardNode*> reached = {&clearing};;) {
    std::vector<KavonBoardNode*> wider;
    const auto reach = [&](KavonBoardNode* node) {
      if (std::ranges::count(wider, node) == 0 && node->GetRulingFaction() == faction) wider.push_back(node);
    };
    for (KavonBoardNode* node : reached) std::ranges::for_each(GetConnectedNeighborsFrom(*node), reach);
    // In the first round, the starting clearing isn't among its own neighbors, so its wood would
    // be missed without this. It must be ruled by the faction as well to count.
    std::ranges::for_each(reached, reach);

    std::vector<Entity*> wood;
    for (const KavonBoardNode* node : wider) std::ranges::copy_if(node->Children(), std::back_inserter(wood), pays);
    if (std::ssize(wood) >= amountNeeded) return wood;
    // No new clearing was reached, so another round would find the same wood again.
    if (Without(wider, reached).empty()) return {};
    reached = std::move(wider);
  }
}

// ---- Warriors and losses

std::vector<Entity*> OstrelBryxPlayer::GetNodeToMoveFromWarriors() {
  // MarchAbility uses this list for its cost as well as its targets, so a march can't be paid for
  // when the list is empty. With "DefendKeep", 3 movable warriors at the keep are all taken off
  // the list, while 4 all stay on it.
  std::vector<Entity*> movable = KavonPlayerEntity::GetNodeToMoveFromWarriors();
  if (!match.matchInitData->options.contains("DefendKeep")) return movable;
  const auto isAtKeep = [keep = ClearingWithKeep()](const Entity* piece) { return piece->Parent() == keep; };
  if (std::ranges::count_if(movable, isAtKeep) < warriorsToLeaveKeep) std::erase_if(movable, isAtKeep);
  return movable;
}

// The supply is checked when this is called, not when the action runs, so call it after the
// warrior has left the supply. Returns an action that does nothing rather than null, so that
// callers can yield the result unchecked.
ActionPtr OstrelBryxPlayer::MightyArmyAchievement() {
  if (!warriorArea->Children().empty()) return Make<NoopAction>(match);
  return GeneralAchievementEvent(accountID, {"mighty_army"}, match);
}

Steps<ActionPtr> OstrelBryxPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return TakeHits(this, damageAmt, source, nodeWhereBattleWas, Casualties::ChosenByWeight);
}

Entity& OstrelBryxPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  return Utils::GetRemoveDestination(*this, piece, causePlayer);
}

// Has to run while the piece is still in its clearing, because the field hospital compares the
// piece's parent with the clearing of the keep. SettleLosses() follows after the removal.
Steps<ActionPtr> OstrelBryxPlayer::BeforeCombatRemoval(Entity* piece) { return KeepFieldHospitalAction(this, piece); }
Steps<ActionPtr> OstrelBryxPlayer::SettleLosses() { return FieldHospitalAtKeepChoice(this); }
Steps<ActionPtr> OstrelBryxPlayer::DeferredFieldHospital() { return DeferredFieldHospitalChoice(this); }

// Finds the player through the match, not through the owner of the entity, so abilities and undo
// nodes work too. The match must have an OstrelBryxPlayer.
OstrelBryxPlayer& OstrelOf(const Entity& entity) {
  return *dynamic_cast<KavonMatch&>(entity.match).GetPlayerOfType<OstrelBryxPlayer>();
}

void RegisterOstrelBryx() {
  Seats::Add<OstrelBryxPlayer>("OstrelBryxPlayer", {Factions::OstrelBryx});

  RegisterAbility<MarchAbility>(abilities::MarchAbility);
  RegisterAbility<BuildAbility>(abilities::BuildAbility);
  RegisterAbility<RecruitAbility>(abilities::RecruitAbility);
  RegisterAbility<SpendBirdForAction>(abilities::SpendBirdForAction);
  RegisterAbility<OverworkAbility>(abilities::OverworkAbility);

  // An undo node notes only an ID, such as OstrelFieldHospital for a decision about lost warriors.
  // These entries lead from the ID to the function that takes the step back.
  KavonUndoActions::Add(ActionUndoIDs::KeepUndoAction, OstrelUndoKeepAction);
  KavonUndoActions::Add(ActionUndoIDs::SetupBuildingUndo, OstrelSetupBuildingUndo);
  KavonUndoActions::Add(ActionUndoIDs::OstrelFieldHospital, OstrelFieldHospitalUndo);
  KavonUndoActions::Add(ActionUndoIDs::OstrelPlaceBirdsongWood, UndoPlaceBirdsongWood);
}

}  // namespace game
