#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// The turn of the industrial faction. Each phase goes on at the player's turn location.
namespace game {

class OstrelBryxPlayer;

// Between those that all factions have.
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
// One card, and those that the track of recruiters shows.
ActionPtr OstrelBryxEveningAction(OstrelBryxPlayer& player);

}  // namespace game
