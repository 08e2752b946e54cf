#pragma once

#include <algorithm>
#include <vector>

#include "game/entities/kavon_entity.h"

// A card counts for a clearing of its own suit, and a bird for any.
namespace game {

constexpr bool FitsSuit(Suits card, Suits clearing) { return card == Suits::Bird || card == clearing; }

// Those of a hand or another pile that do, in their order.
inline std::vector<Entity*> CardsThatFit(const Entity& pile, Suits clearing) {
  std::vector<Entity*> cards = pile.Children();
  std::erase_if(cards, [&](const Entity* card) { return !FitsSuit(Suit(*card), clearing); });
  return cards;
}

// Whether a card of that very suit lies there: here a bird is only a bird.
inline bool HoldsSuit(const Entity& pile, Suits suit) {
  return std::ranges::any_of(pile.Children(), [&](const Entity* card) { return Suit(*card) == suit; });
}

}  // namespace game
