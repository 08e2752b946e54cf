/*
 * Sets up the decree faction's player, for a new match or from a save, and answers what the turn
 * phases and the general rules ask about its leader, its roosts and the board. Initialize()
 * creates the areas of a new match; in a resumed one they are found by name, and the constructor
 * then looks up the viziers. Later answers are read from these areas: the first child of
 * `activeLeader` decides the bonuses, and the roosts left on the track decide the extra draws and
 * whether building is possible.
 */
#include "game/factions/skerra/skerra_dynasties_player.h"

#include <algorithm>

#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/factions/equipment.h"
#include "game/factions/skerra/skerra_phases.h"
#include "game/factions/skerra/skerra_setup.h"
#include "game/factions/skerra/skerra_undo.h"
#include "game/factions/tracks.h"
#include "game/match/presentation_names.h"
#include "game/setup/player_init_data.h"
#include "runtime/log.h"

namespace game {
namespace {

// The area carries its column in its own attribute, as a list with one entry, so the column
// doesn't have to be derived from the area's name.
KavonPlayArea* createColumn(KavonPlayerEntity& player, std::string name, DecreeTypes column) {
  KavonPlayArea* area = CreateArea(player, std::move(name));
  area->SetAttribute(KavonAttributes::DecreeList, std::vector{column});
  return area;
}

}  // namespace

void RegisterSkerraDynasties() {
  Seats::Add<SkerraDynastiesPlayer>("SkerraDynastiesPlayer", {Factions::SkerraDynasties});
  RegisterSkerraUndoHandlers();
}

SkerraDynastiesPlayer::SkerraDynastiesPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : KavonPlayerEntity(match, stored, parent) {
  // The default member initializers have run by now, so the pointers to the areas are already set
  // when the search needs the decree.
  findViziers();
}

// Sets `vizierOne` and `vizierTwo` in a resumed match. The attribute Viziers names the two cards, because a scenario
// may have given the faction more cards of this kind. Older saves don't have the attribute. In these, the viziers are
// children of the player entity, or the only such cards in the decree.
void SkerraDynastiesPlayer::findViziers() {
  const auto viziersAmong = [](std::vector<Entity*> entities) {
    std::erase_if(entities, [](Entity* entity) { return ArchID(*entity) != archetypes::SwornVizier; });
    return entities;
  };
  std::vector<Entity*> viziers = AsEntities(GetAttributeValue(KavonAttributes::Viziers, {}), match);
  if (viziers.empty()) viziers = viziersAmong(Children());
  if (viziers.empty()) {
    // Virtual calls in a constructor don't reach overrides of derived classes, and the qualified
    // name makes that explicit.
    viziers = viziersAmong(SkerraDynastiesPlayer::DecreeCards());
    // With one card or three, nothing tells which ones are the pair, so both pointers stay
    // nullptr.
    if (viziers.size() != 2) return LogError("Unable to find our Viziers!");
  }
  vizierOne = viziers[0];
  // Only the search in the decree insists on two cards. If the attribute or the children yield
  // just one, `vizierTwo` stays nullptr.
  if (viziers.size() > 1) vizierTwo = viziers[1];
}

void SkerraDynastiesPlayer::Initialize() {
  roosts = CreateArea(*this, EntityNames::Roosts);
  // Each list has one entry for each of the seven roosts. Victory points aren't summed:
  // GetRoostPoints() reads the last uncovered space alone, so a space worth 3 replaces the 2
  // before it.
  SetTrack(*roosts, {.victoryPoints = {0, 1, 2, 3, 4, 4, 5}, .drawRate = {0, 0, 1, 0, 0, 1, 0}});

  vizierOne = &CreateEntityFor(archetypes::SwornVizier, *this);
  vizierTwo = &CreateEntityFor(archetypes::SwornVizier, *this);
  // The loop over `skerraStartingViziers` below may create more cards of this archetype. In a
  // resumed match, these IDs tell the pair apart from them.
  SetAttribute(KavonAttributes::Viziers, std::vector{vizierOne->entityID, vizierTwo->entityID});

  activeLeader = CreateArea(*this, EntityNames::ActiveLeader);
  recruitDecree = createColumn(*this, EntityNames::RecruitDecree, DecreeTypes::Recruit);
  moveDecree = createColumn(*this, EntityNames::MoveDecree, DecreeTypes::Move);
  battleDecree = createColumn(*this, EntityNames::BattleDecree, DecreeTypes::Battle);
  buildDecree = createColumn(*this, EntityNames::BuildDecree, DecreeTypes::Build);

  for (const ArchetypeID& leader : tpMatchInitData->LeadersToUse()) {
    // If the starting leader isn't among the leaders in use, all of them go to the deck and
    // `activeLeader` stays empty.
    CreateEntityFor(leader, leader == tpMatchInitData->skerraStartingLeader ? *activeLeader : *deck);
  }
  for (DecreeTypes column : tpMatchInitData->skerraStartingViziers) {
    // A column that is listed twice gets two cards; one without an area is skipped.
    if (KavonPlayArea* pile = DecreePileForDecreeType(column)) CreateEntityFor(archetypes::SwornVizier, *pile);
  }
  // Has to follow the creation of the track, because the roosts are put on it.
  ISkerraPlayerPropertiesUtils::CommonSkerraInitialize(*this);
}

// ---- Functions that the base classes declare

std::shared_ptr<PlayerSetupAction> SkerraDynastiesPlayer::GetSetupActions() {
  return Make<SkerraDynastiesSetup>(*this);
}
ActionPtr SkerraDynastiesPlayer::GetBirdsongActions() { return Make<SkerraDynastiesBirdsongAction>(*this); }
ActionPtr SkerraDynastiesPlayer::GetDaylightActions() { return Make<SkerraDynastiesDaylightAction>(*this); }
ActionPtr SkerraDynastiesPlayer::GetEveningActions() { return Make<SkerraDynastiesEveningAction>(*this); }
bool SkerraDynastiesPlayer::AtEndOfTurn() { return CurrentTurnLocation() == SkerraCheckpoints::TurnOver; }

ExtraHits SkerraDynastiesPlayer::GetExtraHits(bool isAttacker, int warriorsInCombat) {
  // The bonus is a flat one, whether one warrior attacks or ten. Defending, or attacking without
  // warriors, earns nothing.
  if (UsingLeader(archetypes::VanguardLeader) && isAttacker && warriorsInCombat > 0)
    return {1, FXNames::VanguardDamage};
  return {};
}

Steps<ActionPtr> SkerraDynastiesPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return ISkerraPlayerPropertiesUtils::GetDamageActions(this, damageAmt, source, nodeWhereBattleWas);
}

Entity& SkerraDynastiesPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  return ISkerraPlayerPropertiesUtils::GetRemoveDestination(*this, piece, causePlayer);
}

KavonPlayArea* SkerraDynastiesPlayer::SupplyForBuildingType(BuildingTypes type) {
  return ISkerraPlayerPropertiesUtils::SupplyForBuildingType(*this, type);
}

// Counts only what the track adds. The evening phase adds the basic draw of one card itself.
int SkerraDynastiesPlayer::AdditionalDraws() { return Track(*roosts).UncoveredDraws(); }

int SkerraDynastiesPlayer::GetCraftingVP(const Entity& card) {
  // A card worth 3 scores 3 under this leader, but 1 under any other.
  return UsingLeader(archetypes::ArtificerLeader) ? VictoryPoints(card) : 1;
}

// ---- The leader

Entity* SkerraDynastiesPlayer::CurrentLeader() const {
  if (!activeLeader->Children().empty()) return activeLeader->Children().front();
  LogError("No Skerra Dynasties leader found when one expected! {}", match.GetThread("match").DebugInfo());
  return nullptr;
}

bool SkerraDynastiesPlayer::UsingLeader(const ArchetypeID& leader) const {
  const Entity* current = CurrentLeader();
  return current && ArchID(*current) == leader;
}

int SkerraDynastiesPlayer::GetNumberToRecruit() const {
  // Looks at the area before calling UsingLeader(), so that a missing leader is logged here
  // together with the deck and the discard pile.
  if (!activeLeader->Children().empty()) return UsingLeader(archetypes::RallierLeader) ? 2 : 1;
  LogError("Called GetNumberToRecruit while Skerra had no leader! {} (Active: ) (Available: {}) (Discarded: {}) {}",
           TextOf(match.gameID), JoinString(deck->Children(), ", "), JoinString(discard->Children(), ", "),
           match.GetThread("match").DebugInfo());
  return 1;
}

// ---- The board

Entity* RoostIn(const Entity& clearing) {
  const auto& pieces = clearing.Children();
  const auto roost =
      std::ranges::find(pieces, BuildingTypes::Roost, [](Entity* piece) { return BuildingType(*piece); });
  return roost == pieces.end() ? nullptr : *roost;
}

bool SkerraDynastiesPlayer::HasRoostOnBoard() const {
  return std::ranges::any_of(match.playmat->board->nodes, [](KavonBoardNode* node) { return RoostIn(*node); });
}

std::vector<Entity*> SkerraDynastiesPlayer::GetPossibleRecruitNodes() {
  std::vector<Entity*> clearings;
  if (warriorArea->Children().empty()) return clearings;
  for (KavonBoardNode* node : match.playmat->board->nodes) {
    // A keep rules the clearing out even if a roost stands there.
    if (RoostIn(*node) && !node->HasKeep()) clearings.push_back(node);
  }
  return clearings;
}

std::vector<Entity*> SkerraDynastiesPlayer::GetPossibleBuildNodes(const std::vector<KavonBoardNode*>& extraNodes) {
  std::vector<Entity*> clearings;
  // Roosts are built from the track, so an empty track means that no clearing qualifies.
  if (roosts->Children().empty()) return clearings;
  const auto hasRoom = [this](KavonBoardNode* node) {
    return !RoostIn(*node) && !node->HasKeep() && match.playmat->CanBuildAt(*node, *this);
  };
  std::ranges::copy_if(GetControlledNodes(/*includeMercenaries=*/true), std::back_inserter(clearings), hasRoom);
  // Only the need to rule the clearing is waived here; the tests for room still apply. A clearing
  // that is in both lists appears twice in the result.
  std::ranges::copy_if(extraNodes, std::back_inserter(clearings), hasRoom);
  return clearings;
}

}  // namespace game
