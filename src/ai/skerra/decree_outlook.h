#pragma once

#include <vector>

#include "ai/ai.h"
#include "foundation/util/ordered_map.h"
#include "game/factions/skerra/skerra_dynasties_player.h"

// What the decree of a player could carry out: on the board as it is, or after one move. These are estimates. A bird
// in the move column opens no way to a battle or a site, and one move card may be counted on for several suits.
namespace ai {

using Cards = std::vector<Entity*>;
using Clearings = std::vector<KavonBoardNode*>;

// How many cards or clearings there are of each suit, in the order in which the suits first appear. A piece counts with
// the suit of its clearing.
using SuitCounts = OrderedMap<Suits, int>;
SuitCounts CountCards(const Cards& cards);
template <class T>
SuitCounts CountPlaces(const std::vector<T*>& places) {
  SuitCounts counts;
  for (const Entity* place : places) ++counts[SuitOfPlay(*place)];
  return counts;
}
// How many of those places a card of that suit fits: a bird fits all.
int PlacesFor(Suits card, const SuitCounts& places);

// ---- Which of these cards could join a column. A bird always can, but for lack of warriors.

Cards CanRecruitWith(SkerraDynastiesPlayer& player, const Cards& cards);
Cards CanMoveWith(SkerraDynastiesPlayer& player, const Cards& cards);
// For a move that starts where another one has ended.
Cards CanMoveToMoveWith(SkerraDynastiesPlayer& player, const Cards& cards);
Cards CanBattleWith(SkerraDynastiesPlayer& player, const Cards& cards);
Cards CanBuildWith(SkerraDynastiesPlayer& player, const Cards& cards);

// ---- Whether the cards that are left in a column, and these further ones, could all be resolved

bool HasMovesToSatisfyBattle(SkerraDynastiesPlayer& player, const Cards& additional = {});
bool HasMovesToSatisfyBuild(SkerraDynastiesPlayer& player, const Cards& additional = {});

// The suits of the build cards for which the player rules no site. A site goes to a card of its suit before a bird.
std::vector<Suits> LackingBuildSuits(SkerraDynastiesPlayer& player);
// Whether one of those cards fits the clearing.
bool IsWantedForBuild(const std::vector<Suits>& lacking, const Entity& clearing);

// ---- The board

// Whom the player can attack without harm to a partner, there and in these further nodes.
std::vector<Entity*> RivalsToBattle(SkerraDynastiesPlayer& player, const std::vector<Entity*>& extraNodes = {});
// The clearings that the player can move out of.
Clearings StartClearings(SkerraDynastiesPlayer& player);
// Whether a roost could be built there for a card of that suit, if the player ruled.
bool HasRoomForRoost(const SkerraDynastiesPlayer& player, const KavonBoardNode& clearing, Suits card = Suits::Bird);
// Whether the player would rule there with so many more warriors.
bool WouldRule(const SkerraDynastiesPlayer& player, KavonBoardNode& clearing, int moreWarriors = 0);

}  // namespace ai
