#pragma once

#include <functional>
#include <vector>

#include "ai/ai.h"
#include "foundation/util/comparison.h"
#include "foundation/util/extremes.h"
#include "game/board/kavon_board.h"
#include "game/factions/tickwell/mechanical_mind.h"

// An automated opponent doesn't judge a situation. It lists the candidates, and takes the greatest one by a fixed
// order:
//
//   MaxByOrElse(ClearingsFor(order, match), ThenBy(Highest(EnemyPiecesOf(bot)), Lowest(ClearingPriority)))
namespace ai {

using MechanicalMindUtils::ClearingPriority;
using MechanicalMindUtils::FactionScore;
using MechanicalMindUtils::VPsOfTargetPiecePlayer;

using Nodes = std::vector<KavonBoardNode*>;

// ---- Orders of clearings, pieces or players

using Measure = std::function<int(const Entity&)>;
using Preference = Comparer<const Entity*>;

// Returns an order by which MaxBy() finds the entity with the highest measure.
Preference Highest(Measure measure);
// Returns an order by which MaxBy() finds the entity with the lowest measure.
Preference Lowest(Measure measure);

// These measures count pieces in a clearing: the bot's warriors, the warriors of its enemies, or all pieces of its
// enemies.
Measure WarriorsOf(const KavonPlayerEntity& bot);
Measure EnemyWarriorsOf(const KavonPlayerEntity& bot);
Measure EnemyPiecesOf(const KavonPlayerEntity& bot);

// ---- Candidates

// Returns those of the nodes that are clearings and fit the suit of an order card. A bird card fits all clearings.
Nodes ClearingsFor(Suits order, Nodes nodes);
// Returns all clearings of the board that fit the suit of an order card. A bird card fits all clearings.
Nodes ClearingsFor(Suits order, const KavonMatch& match);
// Sorts clearings by the number on them, the lowest first.
Nodes ByPriority(Nodes clearings);

// Returns the pieces that the bot may attack in the clearing, one of each faction that isn't on its side.
std::vector<Entity*> EnemiesToBattle(KavonPlayerEntity& bot, const Entity& clearing);

}  // namespace ai
