#include "game/factions/fenlow/fenlow_pieces.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/pickers/target_picker.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"

namespace game::fenlow {
namespace {

Entity* firstIn(const Entity& clearing, PieceTypes type) {
  const auto found = std::ranges::find_if(clearing.Children(), [&](const Entity* piece) {
    return PieceType(*piece) == type && Faction(*piece) == Factions::FenlowAlliance;
  });
  return found == clearing.Children().end() ? nullptr : *found;
}

}  // namespace

FenlowAlliancePlayer& InsurgentsOf(const Entity& entity) {
  return *dynamic_cast<KavonMatch&>(entity.match).GetPlayerOfType<FenlowAlliancePlayer>();
}

Pieces FirstOf(const Pieces& pieces, int count) {
  return {pieces.begin(), pieces.begin() + std::min<std::ptrdiff_t>(count, std::ssize(pieces))};
}

Entity* SympathyIn(const Entity& clearing) { return firstIn(clearing, PieceTypes::Token); }
Entity* BaseIn(const Entity& clearing) { return firstIn(clearing, PieceTypes::Building); }
Entity* WarriorIn(const Entity& clearing) { return firstIn(clearing, PieceTypes::Warrior); }

ActionPtr MoveAll(Pieces pieces, Entity& destination) {
  return Targeting(Make<Move>(destination, destination.match), std::move(pieces));
}

std::vector<EntityID> IDsOf(const Pieces& pieces) {
  std::vector<EntityID> ids;
  for (const Entity* piece : pieces) ids.push_back(piece->entityID);
  return ids;
}

Entity* Noted(const Entity& node, const ValueKey<EntityID>& key) {
  return FindEntity(node.match, node.GetAttributeValue(key));
}

Pieces Noted(const Entity& node, const ListKey<EntityID>& key) {
  return AsEntities(node.GetAttributeValue(key, {}), node.match);
}

}  // namespace game::fenlow
