/*
 * Changes the status of a wanderer's items and moves them to where they belong. An item can be
 * damaged and exhausted at once, so Refresh() and Repair() first remove their own status and then
 * send the item home if it is fresh. SpendItem() and RefundItems() are a pair: they share a list
 * of item IDs on the undo step, so both need the same step.
 */
#include "game/factions/wendrik/item_care.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/exhaust.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

// Call this after the status has changed. An item that is already at home isn't moved again.
Steps<ActionPtr> goHomeIfFresh(IWendrikPlayerProperties* player, Entity* item) {
  Entity& home = player->GetItemHome(*item);
  if (IsFresh(*item) && item->Parent() != &home) co_yield Make<Move>(*item, home, item->match);
}

}  // namespace

// Unlike Refresh() and Repair(), this doesn't check first whether the item is fresh.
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
  // Edits a copy and writes it back in one step. {Damaged, Exhausted} becomes {Exhausted}, or an
  // empty list with `andUnexhaust`.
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

Steps<ActionPtr> SpendItem(WendrikPlayer* player, ItemTypes type, UndoNode* step) {
  const auto exhaust = Make<ExhaustItem>(type, player->match);
  co_yield exhaust;
  // `item` is read after the action has run, and is null if nothing was exhausted. In that case
  // nothing is recorded.
  if (!step || !exhaust->item) co_return;
  std::vector<EntityID> spent = step->GetAttributeValue(KavonAttributes::FundsPaidForCurrentAction, {});
  // Adds to the list instead of replacing it, so several payments in one step are all refunded.
  spent.push_back(exhaust->item->entityID);
  co_yield step->ChangeAttribute(KavonAttributes::FundsPaidForCurrentAction, std::move(spent));
}

Steps<ActionPtr> RefundItems(WendrikPlayer* player, ItemTypes type, UndoNode* step, int count) {
  Pieces spent = Noted(*step, KavonAttributes::FundsPaidForCurrentAction);
  if (spent.empty()) {  // Older saves don't record which items were spent.
    spent = player->GetRefreshOptions();
    std::erase_if(spent, [&](const Entity* item) { return ItemType(*item) != type || IsDamaged(*item); });
    spent = FirstOf(spent, count);
  }
  // Recorded items are refunded whatever `type` and `count` say, since those matter just for the
  // fallback above.
  for (Entity* item : spent) co_yield Make<Unexhaust>(*item);
}

}  // namespace game
