#pragma once

namespace client::match {

// Whether somebody at the device takes part in the running battle.
bool FightsHere();

// Returns whether the battle is shown in a window over the board, and not in the battle scene. Lessons always use the
// scene. A battle that the player only watches always uses the window. Otherwise, the player's preference decides. The
// result may change in the middle of a battle.
bool UseQuickBattle();

// Whether a battle is running, and is shown in its scene.
bool InBattleScene();

}  // namespace client::match
