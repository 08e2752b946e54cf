#include <algorithm>
#include <optional>
#include <vector>

#include "ai/automated/script_steps.h"
#include "ai/automated/wendbot_steps.h"
#include "ai/automated/wendbot_walk.h"
#include "engine/actions/change_attribute.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/factions/pieces.h"
#include "game/turn/checkpoints.h"

// During a battle, the bot's attributes record the enemy (ChosenEntity), the number of items paid (Cost), and whether
// the bot moved to another clearing for the battle (HaveMarched). If the match is saved and resumed during the battle,
// these attributes keep the bot from paying and moving again.
namespace ai {
namespace {

constexpr int costOfFirstBattle = 1;
constexpr int costOfFurtherBattles = 2;

using Rivals = std::vector<KavonPlayerEntity*>;

bool rampages(WendbotPlayer& bot) { return bot.HasTickwellTrait(archetypes::WendbotRampage); }

// Returns whom the bot would fight in the clearing: the leader, even if it has no pieces there. A bot that rampages
// fights the players with the most pieces there instead.
Rivals targetPlayersIn(const Entity& clearing, WendbotPlayer& bot) {
  Rivals rivals = bot.match.players;
  std::erase_if(rivals, [&](KavonPlayerEntity* other) { return other == &bot || bot.InCooperativeWith(*other); });
  if (!rampages(bot)) return AllMaxBy(rivals, ThenBy(Highest(VictoryPoints), Lowest(FactionScore)));

  const auto piecesOf = [&](KavonPlayerEntity* rival) {
    return MechanicalMindUtils::PlayerPiecesInClearing(clearing, *rival);
  };
  std::erase_if(rivals, [&](KavonPlayerEntity* rival) { return piecesOf(rival) == 0; });
  return AllMaxBy(rivals, OrderingOn(piecesOf));
}

// Returns the piece that the bot would attack in the clearing, or null.
Entity* wendbotDefenderIn(const Entity& clearing, WendbotPlayer& bot) {
  const KavonPlayerEntity* target = MinByOrElse(targetPlayersIn(clearing, bot), MechanicalMindUtils::FactionOrder);
  const Pieces enemies = EnemiesToBattle(bot, clearing);
  const auto defender = std::ranges::find(enemies, target, &Entity::owningPlayer);
  return defender == enemies.end() ? nullptr : *defender;
}

// Returns the neighboring nodes with the most pieces. Nodes where all pieces belong to the bot's own side don't count.
Nodes rampageClearings(const WendbotPlayer& bot) {
  Nodes neighbors = bot.CurrentBoardNode()->Neighbors();
  std::erase_if(neighbors, [](const KavonBoardNode* node) {
    return std::ranges::all_of(node->Children(),
                               [](const Entity* piece) { return MechanicalMindUtils::IsVornboticCoopAlly(*piece); });
  });
  return AllMaxBy(neighbors, Highest(MechanicalMindUtils::PiecesInClearing));
}

std::optional<Nodes> pathToBattle(WendbotPlayer& bot) {
  // Of several clearings, prefers the one with the fewest buildings and tokens of the targets, then the one with the
  // most of their warriors, and then the one with the lowest number.
  const auto toBattleClearingSorting = [&](const Entity& clearing) {
    int key = ClearingPriority(clearing);
    for (const KavonPlayerEntity* target : targetPlayersIn(clearing, bot)) {
      key += 10000 * MechanicalMindUtils::BuildingsAndTokensOfFactionInClearing(target->faction, clearing) -
             100 * target->WarriorCount(clearing);
    }
    return key;
  };
  const Nodes fullest = rampages(bot) ? rampageClearings(bot) : Nodes();
  const auto isGoal = [&](const KavonBoardNode& node) {
    return rampages(bot) ? std::ranges::count(fullest, &node) > 0 : wendbotDefenderIn(node, bot) != nullptr;
  };
  return PathToNearestClearingWith(bot, isGoal, toBattleClearingSorting);
}

Steps<ActionPtr> noteBattle(WendbotPlayer* bot, EntityID enemy, int cost, bool hasWalked) {
  co_yield ChangeAttribute(*bot, KavonAttributes::ChosenEntity, enemy);
  co_yield ChangeAttribute(*bot, KavonAttributes::Cost, cost);
  co_yield ChangeAttribute(*bot, KavonAttributes::HaveMarched, hasWalked);
}

// Logs the recorded battle, and clears the record.
Steps<ActionPtr> tellBattle(WendbotPlayer* bot) {
  const int cost = bot->GetAttributeValue(KavonAttributes::Cost, 0);
  const char* key = bot->GetAttributeValue(KavonAttributes::HaveMarched, false) ? "log.wendbot.battle.move"
                    : cost > 1                                                  ? "log.wendbot.battle"
                                                                                : "log.wendbot.battle.one";
  const Entity& enemy = *Noted(*bot, KavonAttributes::ChosenEntity);
  co_yield AddGameLog(LogAt(key, *bot, *bot->CurrentBoardNode()).WithFaction(enemy).WithAmt(cost), bot->match);
  co_yield Each(noteBattle(bot, EntityID(), 0, false));
}

// Returns the piece that the bot attacks where it stands, or null if there is none or it can't pay this many items.
Entity* affordableDefender(WendbotPlayer& bot, int cost) {
  const bool mayFight = CanPay(bot, cost) && bot.CurrentTurnLocation() != Checkpoints::GameOver;
  return mayFight ? wendbotDefenderIn(*bot.CurrentBoardNode(), bot) : nullptr;
}

Steps<ActionPtr> payAndAttack(WendbotPlayer* bot, Entity* defender, int cost, bool hasWalked) {
  co_yield Each(WendbotExhaust(bot, cost));
  co_yield Each(noteBattle(bot, defender->owningPlayer->entityID, cost, hasWalked));
  co_yield Each(Attack(bot, defender));
  co_yield Each(tellBattle(bot));
}

}  // namespace

bool IsMidBattleStep(const WendbotPlayer& bot) { return Noted(bot, KavonAttributes::ChosenEntity) != nullptr; }

Steps<ActionPtr> WendbotBattle(WendbotPlayer* bot) {
  if (IsMidBattleStep(*bot)) {
    co_yield ReactionsToBattle(*bot);
    co_yield Each(tellBattle(bot));
  } else {
    const std::optional<Nodes> path = pathToBattle(*bot);
    if (!path) co_return;
    co_yield Each(Walk(bot, *path));
    Entity* defender = affordableDefender(*bot, costOfFirstBattle);
    if (!defender) co_return;
    co_yield Each(payAndAttack(bot, defender, costOfFirstBattle, /*hasWalked=*/!path->empty()));
  }

  if (bot->HasTickwellTrait(archetypes::WendbotSeeker)) co_return;
  while (Entity* defender = affordableDefender(*bot, costOfFurtherBattles)) {
    co_yield Each(payAndAttack(bot, defender, costOfFurtherBattles, /*hasWalked=*/false));
  }
}

}  // namespace ai
