/*
 * Pays a crafting cost suit by suit, and gives up at the first suit that finds no piece.
 */
#include "game/entities/craft_cost.h"

#include <algorithm>

#include "game/entities/kavon_entity.h"

namespace game {

std::optional<std::vector<Entity*>> PiecesToCraftWith(std::vector<Suits> cost, std::vector<Entity*> pieces) {
  // Birds must choose last. With the cost Bird, Fox and pieces in a Fox and a Mouse clearing, a
  // Bird going first would take the Fox piece.
  std::ranges::stable_partition(cost, [](Suits suit) { return suit != Suits::Bird; });
  std::vector<Entity*> used;
  for (Suits suit : cost) {
    const auto found = std::ranges::find_if(
        pieces, [&](const Entity* piece) { return suit == Suits::Bird || Suit(*piece->Parent()) == suit; });
    if (found == pieces.end()) return std::nullopt;
    used.push_back(*found);
    pieces.erase(found);
  }
  return used;
}

}  // namespace game
