#pragma once

#include "game/game.h"

// What the scenarios ask of a match. Each looks at it as it is now, and is false where a faction that it names doesn't
// play. "The person" is the first seat that no computer plays, which there must be.
namespace game {

class KavonMatch;

// ---- What wins

// The keep is destroyed, and the person has the points to win.
bool KeepDestroyedAndScore(KavonMatch& match);
// Every roost is on the map.
bool NoMoreRoosts(KavonMatch& match);
// Every base is on the map; a faction has become the wanderer's ally. These two need only the points that the settings
// of the match name, so none where they name none.
bool CheckBasesAndScore(KavonMatch& match);
bool CheckHighestLevelAndScore(KavonMatch& match);
// So many gardens in clearings of one suit, or in those of each suit, and the points that the cult needs.
bool CheckSuitedGardensAndScore(KavonMatch& match, int gardenCount);
bool CheckAllSuitedGardensAndScore(KavonMatch& match, int gardenCount);
bool AllRiverClearingsHaveTradePost(KavonMatch& match);
// The person rules the four clearings of the top row.
bool RulesNorth(KavonMatch& match);

// Whoever has the turn rules more forests than anybody else does, and more than nobody rules. Of equals, the one whose
// first forest comes first.
bool CurrentControlsMostForests(KavonMatch& match);

// ---- After the last turn

bool DidntWin(KavonMatch& match);
// The person has lost, or the wanderer has no ally.
bool DidntWinWithFriend(KavonMatch& match);
bool WonInCoalitionWithoutFriendship(KavonMatch& match);

}  // namespace game
