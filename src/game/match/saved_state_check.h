#pragma once

#include "game/game.h"

namespace foundation {
struct SerializedEntity;
}

namespace game {

class KavonMatch;
class KavonMatchInitData;

// Twice as many entities as a long match has. Each costs time and memory until the match ends.
inline constexpr int MostEntities = 2000;

// Counts the entity and everything below it in the tree.
int CountEntities(const SerializedEntity& entity);

// The rules trust the tree of entities, but a saved state may have been edited or damaged. Both of these functions
// throw std::invalid_argument with a sentence that says what is wrong.

// Call this before the saved entities are rebuilt. The state in `settings` must have everything that a new match with
// the same seats has: each area and ability in its place, and each piece and card somewhere. Only cards of the draw
// deck may be missing, because cards may have been added to the deck since the match began.
void CheckSavedTree(const KavonMatchInitData& settings);

// Call this after the saved entities were rebuilt. Checks that the match knows whose turn it is and how far the game
// has come, that a battle in progress has both sides and a clearing, and that no player is using another player's
// ability.
void CheckRebuiltMatch(KavonMatch& match);

}  // namespace game
