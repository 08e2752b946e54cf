#pragma once

#include "game/game.h"

namespace game {

class KavonMatch;
class KavonMatchInitData;

// A saved state may have been edited or damaged, and the rules rely on their tree without asking. Both of these throw
// std::invalid_argument with a sentence that says what is wrong.

// Before the tree is rebuilt. The state in the settings must have all that a new match of its seats has: each area and
// ability where it belongs, each piece and card somewhere.
void CheckSavedTree(const KavonMatchInitData& settings);

// Afterwards: it must be clear whose turn it is, and how far the game has come.
void CheckRebuiltMatch(KavonMatch& match);

}  // namespace game
