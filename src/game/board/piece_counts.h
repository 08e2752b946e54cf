#pragma once

#include "game/enums.h"

namespace engine {
class Entity;
}

// How many pieces of whom stand in or around a node, as computer players count them. A location is a node of the board.
namespace game {

class KavonPlayerEntity;

// ---- Of one faction

// A wanderer counts with its strength in battle. Only the first pawn there is looked at, for either of two wanderers.
int WarriorsOfFaction(const Entity& location, Factions faction);
inline int EnemyWarriors(const Entity& location, Factions faction) { return WarriorsOfFaction(location, faction); }
// Buildings and tokens.
int EnemyTokens(const Entity& location, Factions faction);
// Both of them.
int EnemyPieces(const Entity& location, Factions faction);
// The warriors in all neighbours.
int AdjacentEnemyWarriors(const Entity& location, Factions faction);

// ---- Of a player

int PlayerWarriors(const Entity& location, const KavonPlayerEntity& player);
// All that are no warriors, a pawn included.
int PlayerTokens(const Entity& location, const KavonPlayerEntity& player);
int PlayerPieces(const Entity& location, const KavonPlayerEntity& player);
// The hired warriors that would fight for the player against that enemy.
int PlayerBorrowedWarriors(const Entity& location, const KavonPlayerEntity& player, Factions enemy);
int AdjacentPlayerWarriors(const Entity& location, const KavonPlayerEntity& player);

// ---- Of all but a player

int AllEnemyWarriors(const Entity& location, const KavonPlayerEntity& player);
int AllAdjacentEnemyWarriors(const Entity& location, const KavonPlayerEntity& player);
// These two leave out those who win together with the player. Pieces score when they are buildings or tokens.
int AllEnemyPieces(const Entity& location, const KavonPlayerEntity& player);
int AllEnemyScoringPieces(const Entity& location, const KavonPlayerEntity& player);

// The other faction with the most warriors there. Of equal ones, also of those with none, it is the first by number.
struct FactionCount {
  int count;
  Factions faction;
};
FactionCount HighestEnemyWarrior(const Entity& location, const KavonPlayerEntity& player);

// ---- Of anybody

bool SympatheticClearing(const Entity& location);
bool TradePostClearing(const Entity& location);

}  // namespace game
