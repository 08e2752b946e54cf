#include "game/turn/turn_phases.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/events.h"
#include "engine/pickers/target_picker.h"
#include "game/attributes.h"
#include "game/battle/interrupt_cards.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/cards/exhaust.h"
#include "game/entities/kavon_playmat.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/check_for_winner.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/faction_utils.h"
#include "game/setup/player_init_data.h"
#include "game/turn/checkpoints.h"
#include "game/turn/reconnect.h"
#include "runtime/log.h"

namespace game {
namespace {

using namespace Checkpoints;

// Returns the trading faction, or nullptr if it isn't in the match.
KavonPlayerEntity* trader(const KavonMatch& match) { return match.GetPlayerForFaction(Factions::EbblingCompany); }

// Returns whether the cult swaps its hand for lost souls now. In scenarios with this rule, it does so at the start
// of each of its turns but the first.
bool swapsLostSouls(const KavonPlayerEntity& player) {
  return player.tpMatchInitData->cultStartTurnSwapLostSouls &&
         player.match.playmat->OnTurn() >= std::ssize(player.match.players);
}

std::vector<Entity*> exhaustedCraftingPieces(KavonPlayerEntity& player) {
  std::vector<Entity*> pieces = player.GetCraftingLocations();
  std::erase_if(pieces, [](const Entity* piece) { return !IsExhausted(*piece); });
  return pieces;
}

// Returns the pieces that were used for crafting and lost in the same turn. They must be refreshed, or else they would
// be exhausted when they are placed again.
std::vector<Entity*> exhaustedPiecesInSupply(KavonPlayerEntity& player) {
  std::vector<Entity*> pieces;
  for (Entity* piece : player.Descendents()) {
    const PieceTypes type = PieceType(*piece);
    const bool canCraft = type == PieceTypes::Building || type == PieceTypes::Token || type == PieceTypes::Warrior;
    if (canCraft && IsExhausted(*piece)) pieces.push_back(piece);
  }
  return pieces;
}

}  // namespace

Steps<ActionPtr> PlayerTurnPhase::execute() {
  // Runs reactions that are still pending, such as outrage. If an ability or a script is in progress, this happens
  // after it has been resumed.
  if (!ReconnectablePhaseUtils::IsMidAbility(player) && !ReconnectablePhaseUtils::IsMidScript(player)) {
    // If the match was left during a revolt, wanderers may still have to damage items. This must happen before the
    // other consequences of the revolt. Revolts only happen in birdsong.
    if (player.CurrentTurnLocation() < BirdsongDone) {
      co_yield Each(ReconnectablePhaseUtils::ReconnectDamageThreeActions(&player));
    }
    // The field hospital and the other reactions may both cost the player a card, so their order matters. During the
    // actions of daylight, the field hospital comes first. A resumed turn has to keep this order.
    if (const int location = player.CurrentTurnLocation(); location > Daylight && location < DaylightDone) {
      co_yield Each(player.DeferredFieldHospital());
    }
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  }
  if (at(TurnStart)) co_yield WithContext(FireEvent("PrePlayerTurn", match), player);
  co_yield Each(birdsong());
  co_yield Each(daylight());
  co_yield Each(evening());
}

Steps<ActionPtr> PlayerTurnPhase::startTurn() {
  // Skipped if the turn begins a second time. This happens if the match was left during the field hospital, or if a
  // step of the field hospital was undone.
  if (!isIn(Phases::Birdsong)) {
    co_yield ChangeAttribute(*match.playmat, KavonAttributes::Phase, Phases::Birdsong);
    KavonGameLog heading("Log.Start.Turn");
    if (match.IsPassAndPlay() && !player.IsAI()) heading = KavonGameLog("Log.Start.Turn.Person").WithPerson(player);
    co_yield AddGameLog(heading.WithFaction(player).WithHeaderType(LogHeaders::Header), match);
    co_yield AddGameLog(KavonGameLog("Log.Birdsong").WithHeaderType(LogHeaders::SubHeader), match);
    co_yield Make<CheckForWinner>(player);
    if (!at(TurnStart)) co_return;  // the game is over, so the turn is at Checkpoints::GameOver
  }
  // Players can hire warriors of the trading faction. These warriors help them to rule clearings, but only in daylight
  // and evening. So when a turn begins, clearings may get another ruler.
  if (trader(match)) co_yield Make<AssignNodeRulingFactions>(match);

  if (player.faction == Factions::OstrelBryx) {
    co_yield FireEvent("PreDeferredFieldHospital", match);
    co_yield Each(player.DeferredFieldHospital());
    co_yield FireEvent("PostDeferredFieldHospital", match);
  }
  if (swapsLostSouls(player)) {
    co_yield Each(player.RestlessSoulsSwap());
  }
}

Steps<ActionPtr> PlayerTurnPhase::birdsong() {
  if (at(TurnStart)) {
    co_yield Each(startTurn());
    co_yield player.TransitionCurrentTurnLocation(TurnStart, ServicesOffer);
  }
  if (at(ServicesOffer)) {
    KavonPlayerEntity* seller = trader(match);
    if (seller && seller != &player && !FactionUtils::IsTickwellFaction(player.faction)) {
      co_yield Each(seller->OfferServices(&player));
    }
    co_yield player.TransitionCurrentTurnLocation(ServicesOffer, BirdsongCards);
  }
  if (at(BirdsongCards)) {
    co_yield Each(offerCards(CardTrait::BirdsongStart, "PreBirdSong"));
    for (Entity* piece : exhaustedCraftingPieces(player)) {
      LogError("Refreshing a {} that shouldn't be exhausted anymore!", piece->ToString());
      co_yield Make<Unexhaust>(*piece);
    }
    co_yield player.TransitionCurrentTurnLocation(BirdsongCards, Birdsong);
  }
  co_yield player.GetBirdsongActions();
  co_yield FireEvent("PostBirdsongEvent", match);
}

Steps<ActionPtr> PlayerTurnPhase::daylight() {
  if (at(BirdsongDone)) {
    co_yield Each(enter(Phases::Daylight, "Log.Daylight"));
    co_yield Each(offerCards(CardTrait::DaylightStart, "PreDaylightEvent"));
    co_yield player.TransitionCurrentTurnLocation(BirdsongDone, Daylight);
  }
  co_yield player.GetDaylightActions();
  if (at(DaylightDone)) co_yield FireEvent("PostDaylightEvent", match);
}

Steps<ActionPtr> PlayerTurnPhase::evening() {
  if (at(DaylightDone)) {
    co_yield Each(enter(Phases::Evening, "Log.Evening"));
    co_yield Each(offerCards(CardTrait::EveningStart, "PreEvening"));
    co_yield player.TransitionCurrentTurnLocation(DaylightDone, Evening);
  }
  co_yield player.GetEveningActions();
  if (!player.AtEndOfTurn()) co_return;
  co_yield FireEvent("PostEveningEvent", match);
  co_yield Targeting(Make<Unexhaust>(match), exhaustedCraftingPieces(player));
  for (Entity* piece : exhaustedPiecesInSupply(player)) co_yield Make<Unexhaust>(*piece);
}

// Begins a phase, and adds a header to the game log. Does nothing if the phase has already begun, for example because
// the match was left and resumed. If the player undoes the latest step before the header, the header is removed, too.
Steps<ActionPtr> PlayerTurnPhase::enter(Phases phase, std::string header) {
  if (isIn(phase)) co_return;
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::Phase, phase);
  co_yield AddGameLog(KavonGameLog(header).WithHeaderType(LogHeaders::SubHeader), match, GetLatestUndoNode(match));
  // From now on, hired warriors help to rule clearings, so clearings may get another ruler.
  if (phase == Phases::Daylight && trader(match)) co_yield Make<AssignNodeRulingFactions>(match);
}

bool PlayerTurnPhase::isIn(Phases phase) const {
  return match.playmat->GetAttributeValue(KavonAttributes::Phase) == phase;
}

Steps<ActionPtr> PlayerTurnPhase::offerCards(CardTrait trait, std::string eventAfter) {
  co_yield Make<ChooseInterruptCards>(player, trait, ChooseInterruptCards::Options{.clearDisplayActions = true});
  co_yield FireEvent(eventAfter, match);
}

}  // namespace game
