/*
 * Implements the building tracks and the losses of an automated opponent that ranks its buildings
 * in a fixed order. That one ranking decides both which types have a track and which buildings
 * fall first in battle. Supplies and the destinations of removed pieces are left to the helpers in
 * IOstrelPlayerPropertiesUtils.
 */
#include "game/factions/tickwell/mechanical_ostrel_player.h"

#include <algorithm>
#include <functional>

#include "foundation/util/sequences.h"
#include "game/content/archetype_ids.h"
#include "game/factions/tracks.h"

namespace game {
namespace {

constexpr BuildingTypes buildingTypePriority[] = {BuildingTypes::Sawmill, BuildingTypes::Recruiter,
                                                  BuildingTypes::Workshop};

}  // namespace

void MechanicalOstrelPlayer::Initialize() {
  IOstrelPlayerPropertiesUtils::CommonOstrelInitialize(*this, false);
  commonVornbotInitialize();
}

std::vector<TrackPositionInfo> MechanicalOstrelPlayer::GetTrackInfo(BuildingTypes type) const {
  // A type outside the ranking scores -1 and has no track.
  if (BuildingTypePriorityScore(type) < 0) return {};
  TrackRows rows = {.cost = {0, 1, 2, 3, 3, 4}, .victoryPoints = {0, 1, 2, 3, 4, 5}};
  if (type == BuildingTypes::Recruiter) rows.drawRate = {0, 0, 1, 0, 1, 0};
  return TrackSlots(rows);
}

KavonPlayArea* MechanicalOstrelPlayer::SupplyForBuildingType(BuildingTypes type) {
  return IOstrelPlayerPropertiesUtils::SupplyForBuildingType(*this, type);
}

BuildingTypes MechanicalOstrelPlayer::BuildingTypeForOrderSuit(Suits suit) {
  switch (suit) {
    case Suits::Rabbit:
      return BuildingTypes::Workshop;
    case Suits::Fox:
      return BuildingTypes::Sawmill;
    case Suits::Mouse:
      return BuildingTypes::Recruiter;
    default:
      return BuildingTypes::None;
  }
}

int MechanicalOstrelPlayer::BuildingTypePriorityScore(BuildingTypes type) {
  return FirstIndexOf(buildingTypePriority, [type](BuildingTypes other) { return other == type; });
}

Steps<ActionPtr> MechanicalOstrelPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  if (damageAmt < 1) co_return;
  std::vector<Entity*> fallen;
  std::vector<Entity*> others;
  for (Entity* piece : nodeWhereBattleWas->Children()) {
    if (Faction(*piece) != faction) continue;
    // Warriors are taken only up to the number of hits, while all other pieces are collected and
    // cut down later.
    if (PieceType(*piece) != PieceTypes::Warrior) {
      others.push_back(piece);
    } else if (std::ssize(fallen) < damageAmt) {
      fallen.push_back(piece);
    }
  }
  const std::size_t hitsPerPiece = HasTickwellTrait(archetypes::MechanicalOstrelSturdy) ? 2 : 1;
  // At most `damageAmt` warriors have fallen, so the subtraction can't go below zero. With 5 hits
  // and 2 warriors, 3 hits remain: they remove 3 other pieces, or just 1 with Sturdy, where the
  // odd hit is lost.
  const std::size_t othersLost = (damageAmt - fallen.size()) / hitsPerPiece;
  if (othersLost < others.size()) {
    // In descending order, workshops (2) come first, then recruiters (1), sawmills (0) and
    // whatever has no rank (-1). The order matters only if some of these pieces survive.
    std::ranges::stable_sort(others, std::greater(),
                             [](const Entity* piece) { return BuildingTypePriorityScore(BuildingType(*piece)); });
    others.resize(othersLost);
  }
  std::ranges::copy(others, std::back_inserter(fallen));
  co_yield RemoveThesePieces(fallen, dynamic_cast<KavonPlayerEntity&>(*source->owningPlayer), true, true, nullptr);
}

Entity& MechanicalOstrelPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  return IOstrelPlayerPropertiesUtils::GetRemoveDestination(*this, piece, causePlayer);
}

}  // namespace game
