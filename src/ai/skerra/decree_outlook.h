#pragma once

#include <vector>

#include "ai/ai.h"
#include "foundation/util/ordered_map.h"
#include "game/factions/skerra/skerra_dynasties_player.h"

// Estimates which cards of the decree could be resolved, on the current board or after one move. The estimates are
// rough: when they look for battles and building sites that a move could reach, they ignore moves with bird cards. They
// may also count the same move card for several suits.
namespace ai {

using Cards = std::vector<Entity*>;
using Clearings = std::vector<KavonBoardNode*>;

// The number of cards or places of each suit, in the order in which the suits first appear. A place is a clearing, or a
// piece, which counts for the suit of its clearing.
using SuitCounts = OrderedMap<Suits, int>;
SuitCounts CountCards(const Cards& cards);
template <class T>
SuitCounts CountPlaces(const std::vector<T*>& places) {
  SuitCounts counts;
  for (const Entity* place : places) ++counts[SuitOfPlay(*place)];
  return counts;
}
// Returns at how many of the `places` (clearings or pieces) a card of suit `card` can be used. A bird card can be used
// at all of them.
int PlacesFor(Suits card, const SuitCounts& places);

// ---- Cards to add to a column

// These return the cards that could be resolved if they were in the column. Bird cards are always among them, except
// that no card can recruit when the supply is nearly empty.

Cards CanRecruitWith(SkerraDynastiesPlayer& player, const Cards& cards);
Cards CanMoveWith(SkerraDynastiesPlayer& player, const Cards& cards);
// Returns the cards that could move warriors a second time, after a card that is already in the move column has brought
// them to a neighboring clearing.
Cards CanMoveToMoveWith(SkerraDynastiesPlayer& player, const Cards& cards);
Cards CanBattleWith(SkerraDynastiesPlayer& player, const Cards& cards);
Cards CanBuildWith(SkerraDynastiesPlayer& player, const Cards& cards);

// ---- Whole columns

// These return whether all unresolved cards of the battle or build column, and the additional ones, could be resolved.

bool HasMovesToSatisfyBattle(SkerraDynastiesPlayer& player, const Cards& additional = {});
bool HasMovesToSatisfyBuild(SkerraDynastiesPlayer& player, const Cards& additional = {});

// Returns the suits of the unresolved build cards for which there is no building site, one entry for each card. Each
// site that the player rules is used for one card: for a card of its suit, or if none is left, for a bird card.
std::vector<Suits> LackingBuildSuits(SkerraDynastiesPlayer& player);
// Returns whether one of the cards that LackingBuildSuits() found could be used in the clearing.
bool IsWantedForBuild(const std::vector<Suits>& lacking, const Entity& clearing);

// Returns whether the player has partners, and its only opponents are wanderers. These have a single pawn, so battle
// cards often lead to battles against the partners.
bool WouldBattlePartners(const SkerraDynastiesPlayer& player);

// ---- The board

// Like the player's GetTargetsToBattle(), but leaves out partners that the player avoids harming: see Spares().
std::vector<Entity*> RivalsToBattle(SkerraDynastiesPlayer& player, const std::vector<Entity*>& extraNodes = {});
// Returns the clearings that the player can move pieces out of, each once.
Clearings StartClearings(SkerraDynastiesPlayer& player);
// Returns whether a card of suit `card` could build a roost in the clearing if the player ruled it.
bool HasRoomForRoost(const SkerraDynastiesPlayer& player, const KavonBoardNode& clearing, Suits card = Suits::Bird);
// Returns whether the player would rule the clearing with `moreWarriors` more warriors in it.
bool WouldRule(const SkerraDynastiesPlayer& player, KavonBoardNode& clearing, int moreWarriors = 0);

}  // namespace ai
