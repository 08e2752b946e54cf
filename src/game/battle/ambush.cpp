/*
 * Runs the ambush part of a battle as a state machine over the server phase in the battle record.
 * execute() tests the phases in order, and a step leads to the next one by setting its phase. A
 * step that leaves the phase alone ends the ambush, because no later test matches. The two offers
 * store card IDs in the record, playCards() uses them to discard the cards and to decide whether
 * hits are due, and strike() deals these through the same damage object that Battle uses for the
 * fight.
 */
#include "game/battle/ambush.h"

#include <algorithm>

#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/battle/battle_sides.h"
#include "game/battle/hits.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/match/prompts.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

// Used both for the damage and for the effect that shows it, so the two stay in step.
constexpr int ambushHits = 2;

bool cannotBeAmbushed(const KavonPlayerEntity& attacker) {
  return std::ranges::any_of(attacker.persistentArea->Children(),
                             [](const Entity* card) { return HasCardTrait(*card, CardTrait::CannotBeAmbushed); });
}

// The caller must yield the returned pick before reading `succeeded`, and may read `targets` only
// if that is true, since the player can skip. `cards` may be empty, which leaves only the skip
// button.
std::shared_ptr<SelectedFrom> offer(const std::vector<Entity*>& cards, KavonPlayerEntity& player,
                                    std::string_view prompt) {
  auto pick = Make<SelectedFrom>(cards, player.match);
  pick->Ask(player, prompt);
  pick->kind = "PlayAmbush";
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
  return pick;
}

}  // namespace

std::vector<Entity*> ChooseAmbushCards::GetValidAmbushCardsForPlayer(const KavonPlayerEntity& player,
                                                                     const Entity& clearing) {
  std::vector<Entity*> cards = CardsThatFit(*player.hand, Suit(clearing));
  std::erase_if(cards, [](const Entity* card) { return !HasCardTrait(*card, CardTrait::AmbushCard); });
  return cards;
}

Steps<ActionPtr> ChooseAmbushCards::execute() {
  // The tests below read the phase through this pointer again after each step, so they rely on
  // phase changes showing up in this record.
  const auto battle = match.GetCombatDetails();
  if (battle->serverPhase == ServerPhases::OfferAmbush) {
    co_yield Each(offerAmbush());
  }
  if (battle->serverPhase == ServerPhases::OfferCounterAmbush) {
    // Hands a shared device to the attacker, because nobody else may see the attacker's cards. The device may still be
    // with the defender or, in a resumed match, with the player whose turn it is.
    co_yield match.PassToPlayerAction(*battle->GetAttacker(match));
    // If the defender declined, the phase stays at OfferCounterAmbush, so the discard and the
    // damage are passed over.
    if (battle->defenderAmbushCard) co_yield Each(offerCounterAmbush());
  }
  if (battle->serverPhase == ServerPhases::DiscardAmbush) {
    co_yield Each(playCards());
  }
  if (battle->serverPhase == ServerPhases::AmbushDamage) {
    co_yield Each(strike());
  }
  co_yield SetBattlePhase(match, {.server = ServerPhases::EnlistWarden});
}

Steps<ActionPtr> ChooseAmbushCards::offerAmbush() {
  const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
  const std::vector<Entity*> cards = GetValidAmbushCardsForPlayer(defender, clearing);
  // If the players share a device, the defender is asked even without an ambush card, so that the others don't learn
  // whether there is one. That isn't needed for the traders, whose hand everybody can see.
  const bool isSecret = match.IsPassAndPlay() && !defender.IsAI() && !defender.hand->Children().empty() &&
                        defender.faction != Factions::EbblingCompany;
  // Returning here or below leaves the phase at OfferAmbush, so execute() goes straight on to
  // EnlistWarden without asking the attacker.
  if ((cards.empty() && !isSecret) || FactionUtils::IsTickwellFaction(attacker.faction)) co_return;
  if (cannotBeAmbushed(attacker)) {
    co_yield PlayBattleFXAt(FXNames::AmbushPrevented, defender);
    co_return;
  }

  co_yield match.PassToPlayerAction(defender);
  const auto pick = offer(cards, defender, Prompts::Ambush);
  co_yield pick;
  if (pick->succeeded) {
    battle->defenderAmbushCard = pick->targets.front()->entityID;
    co_yield AddGameLog(KavonGameLog("Log.Ambush").WithFaction(defender).WithFaction2(attacker), match);
    co_yield WriteBattle(match);
  }
  // Set after a refusal too; execute() tells the two answers apart by `defenderAmbushCard`.
  co_yield SetBattlePhase(match, {.server = ServerPhases::OfferCounterAmbush});
}

Steps<ActionPtr> ChooseAmbushCards::offerCounterAmbush() {
  const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
  attacker.NotifyPlayerOfTheirTurn();
  if (const std::vector<Entity*> cards = GetValidAmbushCardsForPlayer(attacker, clearing); !cards.empty()) {
    const auto pick = offer(cards, attacker, Prompts::FoilAmbush);
    co_yield pick;
    if (pick->succeeded) {
      battle->attackerAmbushCard = pick->targets.front()->entityID;
      co_yield AddGameLog(KavonGameLog("Log.Ambush.Cancel").WithFaction(attacker).WithFaction2(defender), match);
      co_yield WriteBattle(match);
    }
  }
  // Also reached when the attacker has no fitting card or skips. `attackerAmbushCard` then stays
  // unset, and playCards() treats the ambush as not foiled.
  co_yield SetBattlePhase(match, {.server = ServerPhases::DiscardAmbush});
}

Steps<ActionPtr> ChooseAmbushCards::playCards() {
  const auto battle = match.GetCombatDetails();
  const bool isFoiled = static_cast<bool>(battle->attackerAmbushCard);
  const SequenceHelper sequence(SequenceNames::PlayAmbush, match);
  co_yield sequence.Start();
  co_yield Make<Discard>(battle->GetDefenderAmbushCard(match));
  if (isFoiled) co_yield Make<Discard>(battle->GetAttackerAmbushCard(match));
  co_yield sequence.Stop();
  // A foiled ambush keeps the phase at DiscardAmbush, so strike() never runs: both cards are
  // discarded and the phases go OfferAmbush, OfferCounterAmbush, DiscardAmbush, EnlistWarden.
  if (!isFoiled) co_yield SetBattlePhase(match, {.server = ServerPhases::AmbushDamage});
}

Steps<ActionPtr> ChooseAmbushCards::strike() {
  co_yield Each(damage->RunAttackDamage(ambushHits));
  co_yield SetPreRollInfo(match);  // with fewer warriors, the attacker may roll fewer hits
  co_yield FireEvent("PostAmbush", match);
  // The effect is given the constant 2, even if the attacker had fewer pieces to lose.
  co_yield PlayBattleFXAt(FXNames::AmbushDamage, BattleSides::Of(match).attacker, ambushHits);
}

}  // namespace game
