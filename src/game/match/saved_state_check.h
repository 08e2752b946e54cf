#pragma once

#include "game/game.h"

namespace foundation {
struct SerializedEntity;
}

namespace game {

class KavonMatch;
class KavonMatchInitData;

// Twice what a long match has. Each costs time and memory for as long as it lasts.
inline constexpr int MostEntities = 2000;

// With all that stands beneath.
int CountEntities(const SerializedEntity& entity);

// A saved state may have been edited or damaged, and the rules rely on their tree without asking. Both of these throw
// std::invalid_argument with a sentence that says what is wrong.

// Before the tree is rebuilt. The state in the settings must have all that a new match of its seats has: each area and
// ability where it belongs, each piece and card somewhere. Only cards of the deck may lack, which may have grown since.
void CheckSavedTree(const KavonMatchInitData& settings);

// Afterwards: it must be clear whose turn it is, and how far the game has come.
void CheckRebuiltMatch(KavonMatch& match);

}  // namespace game
