#pragma once

#include "game/enums.h"

namespace engine {
class Entity;
}

// Counts the pieces at a node of the board, or next to it, the way computer players judge them.
namespace game {

class KavonPlayerEntity;

// ---- Pieces of one faction

// Returns how many warriors the faction has at the location. A wanderer has no warriors, only a pawn. For a wanderer,
// this returns the strength that the pawn has in battle. Only the first pawn at the location counts. If the match has
// two wanderers, this function doesn't tell them apart: it returns the same strength for both, even if only one of them
// is there.
int WarriorsOfFaction(const Entity& location, Factions faction);
inline int EnemyWarriors(const Entity& location, Factions faction) { return WarriorsOfFaction(location, faction); }
// Counts buildings and tokens.
int EnemyTokens(const Entity& location, Factions faction);
// Counts warriors, buildings and tokens.
int EnemyPieces(const Entity& location, Factions faction);
// Counts the warriors in all neighboring nodes together.
int AdjacentEnemyWarriors(const Entity& location, Factions faction);

// ---- Pieces of a player

int PlayerWarriors(const Entity& location, const KavonPlayerEntity& player);
// Counts all pieces but warriors. Unlike EnemyTokens(), this includes a pawn.
int PlayerTokens(const Entity& location, const KavonPlayerEntity& player);
int PlayerPieces(const Entity& location, const KavonPlayerEntity& player);
// Counts the mercenaries that would fight for the player against `enemy`.
int PlayerBorrowedWarriors(const Entity& location, const KavonPlayerEntity& player, Factions enemy);
int AdjacentPlayerWarriors(const Entity& location, const KavonPlayerEntity& player);

// ---- Pieces of all other factions

int AllEnemyWarriors(const Entity& location, const KavonPlayerEntity& player);
int AllAdjacentEnemyWarriors(const Entity& location, const KavonPlayerEntity& player);
// Unlike AllEnemyWarriors(), these don't count the pieces of partners whom the player avoids harming; see Spares().
// Scoring pieces are buildings and tokens.
int AllEnemyPieces(const Entity& location, const KavonPlayerEntity& player);
int AllEnemyScoringPieces(const Entity& location, const KavonPlayerEntity& player);

struct FactionCount {
  int count;
  Factions faction;
};
// Returns the other faction with the most warriors at the location. If several factions have the same number, the one
// that comes first in the enum Factions is returned, even if the number is 0.
FactionCount HighestEnemyWarrior(const Entity& location, const KavonPlayerEntity& player);

// ---- Tokens of any faction

bool SympatheticClearing(const Entity& location);
bool TradePostClearing(const Entity& location);

}  // namespace game
