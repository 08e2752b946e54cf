#pragma once

namespace ai {

// Registers the scripts of the automated opponents, for all matches that are created from now on. RegisterAI() does
// this as well.
void RegisterTurnScripts();

}  // namespace ai
