/*
 * Answers what a wanderer can find in a clearing's ruin and whether it may take it. The ruin
 * passed to ItemsToFind() must lie in a clearing, because its parent is searched too.
 */
#include "game/factions/wendrik/ruins.h"

#include <algorithm>

#include "game/factions/wendrik/wendrik_properties.h"

namespace game {

Entity* RuinIn(const Entity& clearing) {
  const std::vector<Entity*>& pieces = clearing.Children();
  const auto ruin =
      std::ranges::find(pieces, BuildingTypes::Ruin, [](const Entity* one) { return BuildingType(*one); });
  return ruin == pieces.end() ? nullptr : *ruin;
}

std::vector<Entity*> ItemsToFind(const Entity& ruin) {
  std::vector<Entity*> items = ruin.Children();
  std::ranges::copy_if(ruin.Parent()->Children(), std::back_inserter(items), [](const Entity* piece) {
    return PieceType(*piece) == PieceTypes::Item && ItemType(*piece) != ItemTypes::Torch;
  });
  return items;
}

bool MayTakeFromRuin(const IWendrikPlayerProperties& wanderer, const Entity& item) {
  // A held boot from the ruins rules out another one, but a boot from any other source doesn't.
  return std::ranges::none_of(wanderer.AllItems(), [&](const Entity* held) {
    return ItemSource(*held) == ItemSources::Ruins && ItemType(*held) == ItemType(item);
  });
}

}  // namespace game
