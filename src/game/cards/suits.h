#pragma once

#include <algorithm>
#include <vector>

#include "game/entities/kavon_entity.h"

// A card fits a clearing of its own suit, and a bird card fits any clearing.
namespace game {

constexpr bool FitsSuit(Suits card, Suits clearing) { return card == Suits::Bird || card == clearing; }

// Returns the cards of a hand or another pile that fit the suit of a clearing, in their order.
inline std::vector<Entity*> CardsThatFit(const Entity& pile, Suits clearing) {
  std::vector<Entity*> cards = pile.Children();
  std::erase_if(cards, [&](const Entity* card) { return !FitsSuit(Suit(*card), clearing); });
  return cards;
}

// Returns whether the pile has a card of exactly this suit. A bird card doesn't count as any other suit.
inline bool HoldsSuit(const Entity& pile, Suits suit) {
  return std::ranges::any_of(pile.Children(), [&](const Entity* card) { return Suit(*card) == suit; });
}

}  // namespace game
