#pragma once

namespace ai {

// Gives the automated opponents of all matches from now on their scripts. RegisterAI() does this as well.
void RegisterTurnScripts();

}  // namespace ai
