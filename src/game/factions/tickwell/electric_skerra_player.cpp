/*
 * Holds the decree of the automated faction as four play areas, one for each suit, and keeps track
 * of two viziers that move between these columns and the player. Initialize() creates the areas
 * and the cards, while the constructor for a stored match finds the viziers among the restored
 * entities. The decree functions read the columns directly, and supply, damage and removal are
 * left to ISkerraPlayerPropertiesUtils.
 */
#include "game/factions/tickwell/electric_skerra_player.h"

#include <algorithm>

#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/factions/equipment.h"
#include "game/factions/tracks.h"
#include "game/match/kavon_match.h"
#include "game/match/presentation_names.h"
#include "runtime/log.h"

namespace game {
namespace {

KavonPlayArea* createColumn(KavonPlayerEntity& player, std::string name, DecreeTypes column, Suits suit) {
  KavonPlayArea* area = CreateArea(player, std::move(name));
  area->SetAttribute(KavonAttributes::DecreeList, std::vector{column});
  // DecreeFor() finds a column by this attribute, so each column needs its own suit.
  area->SetAttribute(KavonAttributes::Suit, suit);
  return area;
}

}  // namespace

ElectricSkerraPlayer::ElectricSkerraPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : VornboticPlayer(match, stored, parent) {
  std::vector<Entity*> viziers;
  // Searches the player entity too, because the viziers return there when PurgeDecreeActs() moves
  // them. The order of the places decides which card becomes `vizierOne`, so the two can change
  // roles after loading.
  for (const Entity* place : std::initializer_list<Entity*>{this, foxDecree, rabbitDecree, mouseDecree, birdDecree}) {
    std::ranges::copy_if(place->Children(), std::back_inserter(viziers),
                         [](const Entity* card) { return ArchID(*card) == archetypes::SwornVizier; });
  }
  // The indexing below needs two entries, so any other number is logged and neither pointer is
  // assigned here.
  if (viziers.size() != 2) {
    LogError("Unable to find our Viziers!");
    return;
  }
  vizierOne = viziers[0];
  vizierTwo = viziers[1];
}

void ElectricSkerraPlayer::Initialize() {
  roosts = CreateArea(*this, EntityNames::Roosts);
  SetTrack(*roosts, {.victoryPoints = {0, 1, 2, 3, 4, 5, 6}});
  // Both viziers start as children of the player, outside the decree, so DecreeCards() doesn't
  // include them yet.
  vizierOne = &CreateEntityFor(archetypes::SwornVizier, *this);
  vizierTwo = &CreateEntityFor(archetypes::SwornVizier, *this);
  foxDecree = createColumn(*this, EntityNames::FoxDecree, DecreeTypes::Fox, Suits::Fox);
  mouseDecree = createColumn(*this, EntityNames::MouseDecree, DecreeTypes::Mouse, Suits::Mouse);
  rabbitDecree = createColumn(*this, EntityNames::RabbitDecree, DecreeTypes::Rabbit, Suits::Rabbit);
  birdDecree = createColumn(*this, EntityNames::BirdDecree, DecreeTypes::Bird, Suits::Bird);
  ISkerraPlayerPropertiesUtils::CommonSkerraInitialize(*this);
  commonVornbotInitialize();
}

std::vector<Entity*> ElectricSkerraPlayer::DecreeCards() {
  // The result is a separate list, so a caller can discard or move the cards while looping over
  // it.
  std::vector<Entity*> cards;
  for (const Entity* column : {foxDecree, mouseDecree, rabbitDecree, birdDecree}) {
    std::ranges::copy(column->Children(), std::back_inserter(cards));
  }
  return cards;
}

KavonPlayArea& ElectricSkerraPlayer::DecreeFor(Suits suit) const {
  for (KavonPlayArea* column : {foxDecree, mouseDecree, rabbitDecree}) {
    if (Suit(*column) == suit) return *column;
  }
  // Every suit other than the three above ends up here, not just birds, so there is no failure
  // value.
  return *birdDecree;
}

KavonPlayArea* ElectricSkerraPlayer::SupplyForBuildingType(BuildingTypes type) {
  return ISkerraPlayerPropertiesUtils::SupplyForBuildingType(*this, type);
}

ExtraHits ElectricSkerraPlayer::GetExtraHits(bool isAttacker, int warriorsInCombat) {
  // The bonus needs an attack with at least one warrior, and the attribute counts as false until
  // it is set.
  const bool hits =
      isAttacker && warriorsInCombat > 0 && GetAttributeValue(KavonAttributes::ElectricSkerraExtraHit, false);
  return hits ? ExtraHits{1, FXNames::ElectricSkerraDamage} : ExtraHits();
}

Steps<ActionPtr> ElectricSkerraPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return ISkerraPlayerPropertiesUtils::GetDamageActions(this, damageAmt, source, nodeWhereBattleWas);
}

Entity& ElectricSkerraPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  return ISkerraPlayerPropertiesUtils::GetRemoveDestination(*this, piece, causePlayer);
}

}  // namespace game
