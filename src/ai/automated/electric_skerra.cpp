/*
 * Sets up the bot and runs the first and the last phase of its turn. Birdsong puts the drawn card
 * into the decree, whose columns then drive the daylight phase, and brings back a roost if none is
 * left. Evening scores the roosts and clears the active order suit. Both phases do nothing unless
 * the turn is at their checkpoint, and end by moving the turn location on.
 */
#include "ai/automated/electric_skerra.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "game/attributes.h"
#include "game/cards/order_cards.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/restore_roost.h"
#include "game/factions/skerra/skerra_setup.h"
#include "game/records/game_messages.h"
#include "game/turn/checkpoints.h"
#include "runtime/log.h"

namespace ai {

// Places the first roost with its warriors, and one or two viziers, which are bird cards. Then logs how many bird cards
// the decree has. That may be more than the viziers: at the harder levels, the decree already contains a bird card.
Steps<ActionPtr> ElectricSkerraSetup::placePieces() {
  co_yield Each(PlaceStartingRoostWithWarriorsActions(&player));
  co_yield Make<Move>(*player.vizierOne, *player.birdDecree, match);
  if (player.GetDifficulty() == VornbotDifficulty::Easy) {
    co_yield AddGameLog(KavonGameLog("log.setup.electric.skerra.one"), match);
    co_return;
  }
  co_yield Make<Move>(*player.vizierTwo, *player.birdDecree, match);
  const int birds = static_cast<int>(player.birdDecree->Children().size());
  co_yield AddGameLog(KavonGameLog("log.setup.electric.skerra").WithAmt(birds), match);
}

Steps<ActionPtr> ElectricSkerraBirdsongAction::execute() {
  constexpr int warriorsOfNewRoost = 4;
  if (!isAt(Checkpoints::Birdsong)) co_return;

  co_yield DrawOrderCardAndMaybeCraft(player);
  // Read before the card moves into the decree, and used again below to choose the site of a new
  // roost.
  const Suits order = OrderSuit(player);
  if (Entity* card = player.OrderCard()) {
    co_yield Make<Move>(*card, player.DecreeFor(order), match);
    co_yield Play(Make<DecreeAssignedTo>(), match);
  } else {
    // The turn goes on without a new card in the decree.
    LogError("Electric Skerra had a problem drawing an order card!");
  }

  if (player.GetActiveBuildings(BuildingTypes::Roost).empty()) {
    Nodes sites = ClearingsFor(order, match);
    // The site must match the order suit and allow building. If no clearing is left, the bot stays
    // without a roost this turn.
    std::erase_if(sites, [&](const KavonBoardNode* node) { return !match.playmat->CanBuildAt(*node, player); });
    if (KavonBoardNode* site = MaxByOrElse(sites, Lowest(ClearingPriority))) {
      co_yield Make<PerformRestoreSkerra>(player, *site, /*picked=*/false, warriorsOfNewRoost);
    }
  }
  co_yield player.SetCurrentTurnLocation(Checkpoints::BirdsongDone);
}

Steps<ActionPtr> ElectricSkerraEveningAction::execute() {
  constexpr int turnOver = 620;
  if (!isAt(Checkpoints::Evening)) co_return;
  co_yield Each(ISkerraPlayerPropertiesUtils::ScoreRoosts(&player));
  // Cleared after scoring, so that the suit of this turn's order does not remain active.
  co_yield ChangeAttribute(player, KavonAttributes::ActiveOrderSuit, Suits::Invalid);
  co_yield Each(ScoreNightmare(&player));
  co_yield player.SetCurrentTurnLocation(turnOver);
}

}  // namespace ai
