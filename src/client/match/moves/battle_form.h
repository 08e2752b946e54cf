#pragma once

namespace client::match {

// Whether somebody at the device takes part in the running battle.
bool FightsHere();

// Whether it is shown in a window over the board, and not in the battle scene. Lessons always have the scene, and
// battles that one only watches never; else the player's preference decides. The answer may change in the middle of a
// battle.
bool UseQuickBattle();

// Whether a battle is running, and is shown in its scene.
bool InBattleScene();

}  // namespace client::match
