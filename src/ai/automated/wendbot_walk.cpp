/*
 * Finds a payable path over clearings, walks the pawn along it, or moves the pawn into a forest
 * without payment. The search accepts no path with more steps than there are fresh items, and
 * Walk() relies on this, because it uses up one item per step. The fresh items must therefore not
 * become fewer between the two. Walk() and HideIn() are coroutines that yield one action at a
 * time.
 */
#include "ai/automated/wendbot_walk.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/actions/entity_actions.h"
#include "game/cards/exhaust.h"
#include "game/match/kavon_match.h"
#include "game/rules/kavon_game_log.h"

namespace ai {
namespace {

std::vector<Entity*> freshItems(const WendbotPlayer& bot) {
  std::vector<Entity*> items = bot.AllItems();
  std::erase_if(items, [](const Entity* item) { return !IsFresh(*item); });
  return items;
}

}  // namespace

// Searches breadth first, and tries the neighbors with the lowest measure first. So the first path that reaches a goal
// is one of the shortest, and the preferred one among these.
std::optional<Nodes> PathToNearestClearingWith(const WendbotPlayer& bot, const Goal& isGoal, const Measure& sorter) {
  struct Way {
    KavonBoardNode* end;
    Nodes path;
  };
  const std::size_t longest = freshItems(bot).size();
  std::vector<Way> ways = {{bot.CurrentBoardNode(), {}}};
  // With 2 fresh items, goals two steps away are still tested, and the first path of length 3 ends
  // the loop, since `ways` is ordered by length. It is indexed because push_back() below can
  // reallocate it.
  for (std::size_t at = 0; at < ways.size() && ways[at].path.size() <= longest; ++at) {
    if (isGoal(*ways[at].end)) return ways[at].path;

    Nodes next = ways[at].end->Neighbors();
    std::erase_if(next, [&](KavonBoardNode* node) {
      // `ways` holds the visited and the waiting clearings, including the start, so a clearing
      // keeps the first path that found it.
      return !node->IsClearing() || !node->CanMoveInto() || std::ranges::count(ways, node, &Way::end) > 0;
    });
    std::ranges::stable_sort(next, {}, [&](const KavonBoardNode* clearing) { return sorter(*clearing); });
    for (KavonBoardNode* clearing : next) {
      Nodes path = ways[at].path;
      path.push_back(clearing);
      ways.push_back({clearing, std::move(path)});
    }
  }
  return std::nullopt;
}

Steps<ActionPtr> Walk(WendbotPlayer* bot, Nodes path) {
  for (KavonBoardNode* clearing : path) {
    // The fresh items are listed again for each step, because the previous step exhausted the
    // first one. front() needs at least one.
    co_yield Make<Exhaust>(*freshItems(*bot).front());
    co_yield Make<Move>(*bot->Wendrik(), *clearing, bot->match);
  }
}

KavonBoardNode* DrawAdjacentForest(WendbotPlayer& bot) {
  Nodes forests = bot.CurrentBoardNode()->Neighbors();
  std::erase_if(forests, [](const KavonBoardNode* node) { return !node->IsForest() || !node->CanMoveInto(); });
  return bot.match.random.Element(forests);
}

Steps<ActionPtr> HideIn(WendbotPlayer* bot, KavonBoardNode* forest) {
  co_yield Make<Move>(*bot->Wendrik(), *forest, bot->match);
  co_yield AddGameLog(KavonGameLog("log.wendbot.hideout").WithFaction(*bot).WithZoom(*forest), bot->match);
}

}  // namespace ai
