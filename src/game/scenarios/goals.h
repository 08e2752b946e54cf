#pragma once

#include "game/game.h"

// The conditions that scenarios check. Each looks at the match as it is now. Unless its comment says otherwise, it
// returns false if a faction that it needs doesn't play. "The person" is the first player who isn't a computer player.
// There must be one.
namespace game {

class KavonMatch;

// ---- What wins

// The keep is destroyed, and the person has the points to win.
bool KeepDestroyedAndScore(KavonMatch& match);
// Every roost is on the map.
bool NoMoreRoosts(KavonMatch& match);
// Every base is on the map, and the person has the points that the settings of the match ask for, if any.
bool CheckBasesAndScore(KavonMatch& match);
// A faction has become the wanderer's ally, and the person has the points that the settings of the match ask for, if
// any.
bool CheckHighestLevelAndScore(KavonMatch& match);
// Returns whether the cult has at least this many gardens in clearings of one suit, and the human player has at least
// as many points as the cult needs to win.
bool CheckSuitedGardensAndScore(KavonMatch& match, int gardenCount);
// Like CheckSuitedGardensAndScore(), but the cult needs this many gardens in clearings of each suit.
bool CheckAllSuitedGardensAndScore(KavonMatch& match, int gardenCount);
bool AllRiverClearingsHaveTradePost(KavonMatch& match);
// The person rules the four clearings of the top row.
bool RulesNorth(KavonMatch& match);

// Groups the forests by their ruler; the forests without a ruler are a group, too. Returns whether the largest group
// belongs to the player whose turn it is. If several groups are equally large, the one whose first forest comes first
// on the board counts as the largest.
bool CurrentControlsMostForests(KavonMatch& match);

// ---- After the last turn

bool DidntWin(KavonMatch& match);
// Returns true if the human player hasn't won, or if the wanderer has never had an ally. Also returns true if there is
// no wanderer in the match.
bool DidntWinWithFriend(KavonMatch& match);
bool WonInCoalitionWithoutFriendship(KavonMatch& match);

}  // namespace game
