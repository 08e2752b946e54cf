#pragma once

#include <compare>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "game/enums.h"

namespace engine {
class Entity;
}

namespace game {
class KavonMatch;
class KavonPlayerEntity;
}  // namespace game

// Functions for automated opponents. They choose the personality of an opponent, and count the pieces and points by
// which its script decides, for example, whom to attack.
namespace game::MechanicalMindUtils {

// ---- The personality

// Returns the difficulty card for `faction`. If `chosen` is a general card, because the faction wasn't known yet,
// returns the faction's own card of the same level. An unknown ID stands for the normal level.
ArchetypeID ReifyRandomDifficulty(Factions faction, const ArchetypeID& chosen);
// Returns `chosen`, but replaces each random trait by a trait of the faction that isn't in the list yet, as long as
// there are any. The replacements come last. Draws one number from `match.random` if there is a random trait.
std::vector<ArchetypeID> RollRandomTraits(KavonMatch& match, Factions faction, std::vector<ArchetypeID> chosen);

// ---- The last tie-breaks, each as a number and as a comparison

// Returns the priority number of a clearing, or -1 if it has none.
int ClearingPriority(const Entity& clearing);
std::weak_ordering ClearingOrder(const Entity* x, const Entity* y);
// Returns the place of the entity's faction in the order in which factions set up.
int FactionScore(const Entity& entity);
std::weak_ordering FactionOrder(const Entity* x, const Entity* y);

// ---- Counts

// Returns whether the match is cooperative and `target` belongs to an automated opponent. In such a match all automated
// opponents are on the same side, so the functions below don't count `target` as an enemy.
bool IsVornboticCoopAlly(const Entity& target);

int PiecesInClearing(const Entity& clearing);
int PlayerPiecesInClearing(const Entity& clearing, const KavonPlayerEntity& player);
int WarriorsOfFactionInClearing(Factions faction, const Entity& clearing);
int EnemyPiecesInClearing(Factions selfFaction, const Entity& clearing);
int EnemyWarriorsInClearing(Factions selfFaction, const Entity& clearing);
// Doesn't count the pieces of an automated opponent in a cooperative match: see IsVornboticCoopAlly().
int BuildingsAndTokensOfFactionInClearing(Factions targetFaction, const Entity& clearing);

// In a question about whom to attack, one piece stands for its whole faction. These functions take such a piece and
// measure its faction: the first two in the clearing of the piece, the last one in the whole match.
int PiecesOfTargetPieceFactionInParentClearing(const Entity& piece);
int EnemyBuildingsOfTargetPieceFactionInParentClearing(const Entity& piece);
int VPsOfTargetPiecePlayer(const Entity& piece);

}  // namespace game::MechanicalMindUtils
