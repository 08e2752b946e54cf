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

// Its warriors rule for those who have hired them, but only in daylight and evening.
KavonPlayerEntity* trader(const KavonMatch& match) { return match.GetPlayerForFaction(Factions::EbblingCompany); }

// Not before everybody has had a turn.
bool swapsLostSouls(const KavonPlayerEntity& player) {
  return player.tpMatchInitData->cultStartTurnSwapLostSouls &&
         player.match.playmat->OnTurn() >= std::ssize(player.match.players);
}

std::vector<Entity*> exhaustedCraftingPieces(KavonPlayerEntity& player) {
  std::vector<Entity*> pieces = player.GetCraftingLocations();
  std::erase_if(pieces, [](const Entity* piece) { return !IsExhausted(*piece); });
  return pieces;
}

// Those that have crafted and were lost in the same turn. Left as they are, they would come back exhausted.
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
  // What an ability or a script in progress has caused follows when that has been resumed.
  if (!ReconnectablePhaseUtils::IsMidAbility(player) && !ReconnectablePhaseUtils::IsMidScript(player)) {
    // A revolt, which is a matter of birdsong, hits the wanderers before anything follows from it.
    if (player.CurrentTurnLocation() < BirdsongDone) {
      co_yield Each(ReconnectablePhaseUtils::ReconnectDamageThreeActions(&player));
    }
    // Between the actions of daylight the field hospital has the first claim to a card, also in a resumed turn.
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
  // A turn comes here again when it was left in the field hospital, or a step of that was taken back.
  if (!isIn(Phases::Birdsong)) {
    co_yield ChangeAttribute(*match.playmat, KavonAttributes::Phase, Phases::Birdsong);
    KavonGameLog heading("Log.Start.Turn");
    if (match.IsPassAndPlay() && !player.IsAI()) heading = KavonGameLog("Log.Start.Turn.Person").WithPerson(player);
    co_yield AddGameLog(heading.WithFaction(player).WithHeaderType(LogHeaders::Header), match);
    co_yield AddGameLog(KavonGameLog("Log.Birdsong").WithHeaderType(LogHeaders::SubHeader), match);
    co_yield Make<CheckForWinner>(player);
    if (!at(TurnStart)) co_return;  // the game is over, and nothing is asked anymore
  }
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

// A turn that is entered again may be in that phase already. The header goes when the step before it is taken back.
Steps<ActionPtr> PlayerTurnPhase::enter(Phases phase, std::string header) {
  if (isIn(phase)) co_return;
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::Phase, phase);
  co_yield AddGameLog(KavonGameLog(header).WithHeaderType(LogHeaders::SubHeader), match, GetLatestUndoNode(match));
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
