#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// The turn of the industrial faction. Each phase resumes at the step that is stored as the player's turn location.
namespace game {

class OstrelBryxPlayer;

// The steps of the turn that only this faction has, in order. The steps of all factions are in checkpoints.h.
namespace OstrelCheckpoints {

inline constexpr int Wood = 20;
inline constexpr int WoodDoneInOldSaves = 25;
inline constexpr int Activations = 30;
inline constexpr int Actions = 320;
inline constexpr int ActionsDone = 321;
inline constexpr int EveningDone = 620;

}  // namespace OstrelCheckpoints

// Each sawmill makes wood.
ActionPtr OstrelBryxBirdsongAction(OstrelBryxPlayer& player);
// Crafting, and then three actions.
ActionPtr OstrelBryxDaylightAction(OstrelBryxPlayer& player);
// Draws one card, and as many more as the track of recruiters shows.
ActionPtr OstrelBryxEveningAction(OstrelBryxPlayer& player);

}  // namespace game
