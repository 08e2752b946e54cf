/*
 * Asks for the prices of the services, checks and stores them, and restores the old ones on undo.
 * SetEbblingPrices() reads the present prices first, because they start the question, go into the
 * undo node and decide which changes are logged. If an earlier step can be undone, the question
 * offers that too, and an empty answer then runs this undo instead of setting prices.
 */
#include "game/factions/ebbling/prices.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/events.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_setup.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "game/pickers/game_pickers.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"

namespace game {

bool AreValidPrices(const EbblingPrices& prices, const ReadOnlyAttributes* questionAttributes) {
  if (prices.empty()) return questionAttributes && questionAttributes->GetAttributeValue(TCAttributes::UndoAbility);
  return std::ranges::all_of(EbblingCompanyPlayer::EbblingServices, [&](EbblingService service) {
    // A missing price fails just like one out of range. With limits of 1 and 4, the prices 1 and 4
    // pass, but 0 and 5 don't.
    const int* price = prices.Find(service);
    return price && *price >= LowestServicePrice && *price <= HighestServicePrice;
  });
}

Value KeepPrices(const EbblingPricesRequired& question) {
  return Make<ChosenEbblingPrices>(question.gameID, question.currentPrices, question.counter);
}

Steps<ActionPtr> SetEbblingPrices(EbblingCompanyPlayer* player, bool logAllPrices) {
  KavonMatch& match = player->match;
  EbblingPrices previous = player->EbblingServicePrices();
  UndoAbility* undoAbility = match.playmat->undo->GetUndoForSelection(player);

  const auto pick = Make<EbblingPricesPicker>(previous, match);
  pick->Ask(*player, Prompts::Prices);
  pick->kind = "EbblingSetPrices";
  if (undoAbility) pick->Has(TCAttributes::UndoAbility, undoAbility->entityID);
  co_yield pick;
  if (!pick->succeeded) co_return;
  const EbblingPrices chosen = pick->targets.front();
  if (chosen.empty()) {
    // This relies on the picker accepting an empty answer only if the question has the UndoAbility
    // attribute, which is set above only when undoAbility isn't null.
    co_yield RunUndoAbility(*undoAbility, Context(*player));
    player->SaveGame({.clearDisplayActions = true});
    co_return;
  }

  co_yield ChangeAttribute(*player, KavonAttributes::EbblingServicePrices, chosen);
  co_yield FireEvent("PostSetEbblingPrices", match);
  const auto [undo, add] = match.CreateNewUndoEntry(*player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::EbblingSetPrices);
  co_yield undo.ChangeAttribute(KavonAttributes::EbblingServicePrices, previous);

  for (EbblingService service : EbblingCompanyPlayer::EbblingServices) {
    // Without logAllPrices, a service that goes from 2 to 3 is logged, and one that stays at 2 is
    // skipped.
    if (!logAllPrices && chosen.at(service) == previous[service]) continue;
    KavonGameLog line("log.ebbling.set.price");
    line.WithFaction(*player).WithVar("[service name]", "key." + LowerCase(EnumUtil::ToString(service)));
    co_yield AddGameLog(line.WithAmt(chosen.at(service)), match, &undo);
  }
}

Steps<ActionPtr> UndoSetEbblingPrices(UndoNode* node) {
  EbblingCompanyPlayer& player = TraderOf(*node);
  co_yield ChangeAttribute(player, KavonAttributes::EbblingServicePrices,
                           node->GetAttributeValue(KavonAttributes::EbblingServicePrices, {}));
  // The set-up continues from a stored step, so it must be set back to the prices for the question
  // to be asked again. In other phases, only the prices are restored here.
  if (node->GetAttributeValue(KavonAttributes::Phase) == Phases::Setup) {
    co_yield Each(EbblingCompanySetup::GoTo(&player, EbblingCompanySetup::PricesStep));
  }
}

}  // namespace game
