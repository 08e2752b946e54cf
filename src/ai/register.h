#pragma once

namespace ai {

// Gives the seats of all matches from now on the judgement of computer players, and automated opponents their scripts.
// It registers the game as well, and may be called many times.
void RegisterAI();

}  // namespace ai
