#pragma once

namespace ai {

// Registers the computer players and the automated opponents. Also calls RegisterGame(). Call this before the first
// match is created. It may be called more than once.
void RegisterAI();

}  // namespace ai
