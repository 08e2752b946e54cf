#pragma once

#include <functional>
#include <vector>

#include "ai/ai.h"
#include "foundation/util/comparison.h"
#include "foundation/util/extremes.h"
#include "game/board/kavon_board.h"
#include "game/factions/tickwell/mechanical_mind.h"

// An automated opponent never weighs anything: it lists what qualifies, and takes the greatest by a fixed order.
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

// What measures most, or least, is the greatest.
Preference Highest(Measure measure);
Preference Lowest(Measure measure);

// What stands in a clearing, as the bot sees it.
Measure WarriorsOf(const KavonPlayerEntity& bot);
Measure EnemyWarriorsOf(const KavonPlayerEntity& bot);
Measure EnemyPiecesOf(const KavonPlayerEntity& bot);

// ---- What qualifies

// The clearings that match an order, which for a bird are all: of these, or of the board.
Nodes ClearingsFor(Suits order, Nodes nodes);
Nodes ClearingsFor(Suits order, const KavonMatch& match);
// The lowest number first.
Nodes ByPriority(Nodes clearings);

// Whom the bot may attack there: a piece of each faction that isn't on its side.
std::vector<Entity*> EnemiesToBattle(KavonPlayerEntity& bot, const Entity& clearing);

}  // namespace ai
