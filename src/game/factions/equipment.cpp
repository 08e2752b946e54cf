/*
 * Fills a player's supplies for a new game and lists the abilities that the player may select.
 * Warriors, buildings and tokens go through one helper that sets type and faction, and buildings
 * and tokens then get their subtype. The abilities have to be created before the selection list is
 * built, because the list is gathered from those that exist.
 */
#include "game/factions/equipment.h"

#include <algorithm>

#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

namespace game {
namespace {

KavonEntity& createPiece(KavonPlayerEntity& player, PieceTypes type, std::string name, Entity& supply) {
  KavonEntity& piece = player.CreatePiece(supply, std::move(name));
  piece.SetAttribute(KavonAttributes::PieceType, type);
  piece.SetAttribute(KavonAttributes::Faction, player.faction);
  return piece;
}

}  // namespace

void CreateWarriors(KavonPlayerEntity& player, int count, Entity& supply) {
  for (int made = 0; made < count; ++made) createPiece(player, PieceTypes::Warrior, EntityNames::Warrior, supply);
}

KavonEntity& CreateBuilding(KavonPlayerEntity& player, BuildingTypes type, std::string name, Entity& supply) {
  KavonEntity& building = createPiece(player, PieceTypes::Building, std::move(name), supply);
  building.SetAttribute(KavonAttributes::BuildingType, type);
  return building;
}

KavonEntity& CreateToken(KavonPlayerEntity& player, TokenTypes type, std::string name, Entity& supply) {
  KavonEntity& token = createPiece(player, PieceTypes::Token, std::move(name), supply);
  token.SetAttribute(KavonAttributes::TokenType, type);
  return token;
}

void CreateFactionAbilities(KavonPlayerEntity& player, const std::vector<AbilityID>& leftOut) {
  const auto& factory = KavonArchetypes::Instance().abilityFactory;
  for (const AbilityID& id : player.archetype.GetAttributeValue(KavonAttributes::AbilityIDs, {})) {
    // A skipped ability isn't created for this player at all, so PossibleSelections() can't return
    // it either.
    if (std::ranges::count(leftOut, id)) continue;
    factory.CreateEntity(id, player.match, &player, *player.abilities);
  }
}

// The result follows the order of the player's abilities, not that of the lesson's list. If a
// lesson names two abilities and one of them fails `inLesson`, one ID is returned.
std::vector<EntityID> PossibleSelections(const KavonPlayerEntity& player, const AbilityCondition& usually,
                                         const AbilityCondition& inLesson) {
  const auto named = player.GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {});
  const AbilityCondition& condition = named.empty() ? usually : inLesson;
  std::vector<EntityID> possible;
  for (const Entity* child : player.abilities->Children()) {
    const auto* ability = dynamic_cast<const AbilityDefinition*>(child);
    // An empty std::function converts to false, so it isn't called and the ability passes.
    if (!ability || (condition && !condition(*ability))) continue;
    if (named.empty() || std::ranges::count(named, ability->GetAbilityID())) possible.push_back(ability->entityID);
  }
  if (named.empty()) possible.push_back(player.match.playmat->undo->entityID);
  return possible;
}

}  // namespace game
