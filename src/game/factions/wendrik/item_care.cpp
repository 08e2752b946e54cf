#include "game/factions/wendrik/item_care.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/cards/exhaust.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

Steps<ActionPtr> goHomeIfFresh(IWendrikPlayerProperties* player, Entity* item) {
  Entity& home = player->GetItemHome(*item);
  if (IsFresh(*item) && item->Parent() != &home) co_yield Make<Move>(*item, home, item->match);
}

}  // namespace

Steps<ActionPtr> TakeItem(IWendrikPlayerProperties* player, Entity* item, const char* sequenceName) {
  co_yield Make<Move>(*item, player->GetItemHome(*item), item->match);
  co_yield player->GetHUDItemVFXAction(*item, sequenceName);
}

Steps<ActionPtr> CheckCollector(WendrikPlayer* player) {
  const std::string achievement = player->CollectorAchievement();
  if (!achievement.empty()) co_yield GeneralAchievementEvent(player->accountID, {achievement}, player->match);
}

Steps<ActionPtr> Refresh(IWendrikPlayerProperties* player, Entity* item) {
  co_yield Make<Unexhaust>(*item);
  co_yield Each(goHomeIfFresh(player, item));
  co_yield player->GetHUDItemVFXAction(*item, "Refresh");
}

Steps<ActionPtr> Repair(IWendrikPlayerProperties* player, Entity* item, RepairOptions options) {
  std::vector<Statuses> statuses = item->GetAttributeValue(KavonAttributes::StatusList, {});
  std::erase(statuses, Statuses::Damaged);
  if (options.andUnexhaust) std::erase(statuses, Statuses::Exhausted);
  co_yield ChangeAttribute(*item, KavonAttributes::StatusList, std::move(statuses));
  co_yield PresentEntity(*item, "Repair", player->Wendrik());
  co_yield Each(goHomeIfFresh(player, item));
  if (options.logEntry) {
    co_yield AddGameLog(KavonGameLog("Log.Repair").WithFaction(player->self()).WithItem(*item), player->self().match,
                        options.undoNode);
  }
  co_yield player->GetHUDItemVFXAction(*item, "Repair");
}

Steps<ActionPtr> RefundItem(WendrikPlayer* player, ItemTypes type) {
  const std::vector<Entity*> exhausted = player->GetRefreshOptions();
  const auto paid =
      std::ranges::find_if(exhausted, [&](const Entity* item) { return ItemType(*item) == type && !IsDamaged(*item); });
  if (paid != exhausted.end()) co_yield Make<Unexhaust>(**paid);
}

}  // namespace game
