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

// How an automated opponent gets its personality, and what its script counts when it breaks ties.
namespace game::MechanicalMindUtils {

// ---- The personality

// The faction's own card for a level that was chosen before the faction was known. What is no content at all stands for
// the normal level.
ArchetypeID ReifyRandomDifficulty(Factions faction, const ArchetypeID& chosen);
// The traits that were chosen by name, and then one more of the faction for each random trait, as far as it has any
// left. Draws one number of the match when there is a random trait.
std::vector<ArchetypeID> RollRandomTraits(KavonMatch& match, Factions faction, std::vector<ArchetypeID> chosen);

// ---- The last tie-breaks, as keys and as comparers

// The number on a clearing, or -1.
int ClearingPriority(const Entity& clearing);
std::weak_ordering ClearingOrder(const Entity* x, const Entity* y);
// The place of the entity's faction in the order of the set-up.
int FactionScore(const Entity& entity);
std::weak_ordering FactionOrder(const Entity* x, const Entity* y);

// ---- Counts

// In a cooperative game the automated opponents are one side: whether this belongs to one of them in such a game. It is
// nobody's enemy then.
bool IsVornboticCoopAlly(const Entity& target);

int PiecesInClearing(const Entity& clearing);
int PlayerPiecesInClearing(const Entity& clearing, const KavonPlayerEntity& player);
int WarriorsOfFactionInClearing(Factions faction, const Entity& clearing);
int EnemyPiecesInClearing(Factions selfFaction, const Entity& clearing);
int EnemyWarriorsInClearing(Factions selfFaction, const Entity& clearing);
// Of an enemy.
int BuildingsAndTokensOfFactionInClearing(Factions targetFaction, const Entity& clearing);

// About the faction that a piece stands for as the target of a battle, and where the piece stands.
int PiecesOfTargetPieceFactionInParentClearing(const Entity& piece);
int EnemyBuildingsOfTargetPieceFactionInParentClearing(const Entity& piece);
int VPsOfTargetPiecePlayer(const Entity& piece);

}  // namespace game::MechanicalMindUtils
