/*
 * Runs the cult's birdsong, daylight and evening as a chain of checkpoints. The player's turn
 * location names the current one, and a block runs only while isAt() confirms it, then moves the
 * location on. Within a phase, control falls from one block into the next, and a resumed turn
 * enters the chain at the saved checkpoint.
 */
#include "game/factions/vessa/vessa_turn.h"

#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/factions/vessa/outcast.h"
#include "game/factions/vessa/revealed_cards.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/turn/ability_loops.h"
#include "game/turn/reconnect.h"

namespace game {

Steps<ActionPtr> VessaCultBirdsongAction::execute() {
  if (isAt(VessaCheckpoints::Outcast)) {
    co_yield ChangeAttribute(player, KavonAttributes::RevealedHand, std::vector<EntityID>());
    co_yield Make<AdjustOutcast>(player);
    co_yield player.SetCurrentTurnLocation(VessaCheckpoints::Conspiracies);
  }
  if (isAt(VessaCheckpoints::Conspiracies)) {
    // Finishes a conspiracy that was interrupted, before new ones are offered.
    co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
  }
  // If the resumed conspiracy has won the game, isAt() returns false now, and the player isn't asked anything else.
  if (isAt(VessaCheckpoints::Conspiracies)) {
    co_yield Make<BirdsongActivations>(player, VessaPrompts::Birdsong);
    co_yield player.TransitionCurrentTurnLocation(VessaCheckpoints::Conspiracies, Checkpoints::BirdsongDone);
  }
}

Steps<ActionPtr> VessaCultDaylightAction::execute() {
  if (!isAt(VessaCheckpoints::Rituals)) co_return;
  co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
  co_yield Make<DaylightActivations>(player, VessaPrompts::Daylight);
  co_yield player.TransitionCurrentTurnLocation(VessaCheckpoints::Rituals, Checkpoints::DaylightDone);
}

Steps<ActionPtr> VessaCultEveningAction::execute() {
  if (isAt(VessaCheckpoints::ReturnRevealed)) {
    // Must come before crafting, which uses the cards of the hand.
    co_yield Make<ReturnRevealed>(player);
    co_yield player.TransitionCurrentTurnLocation(VessaCheckpoints::ReturnRevealed, VessaCheckpoints::Craft);
  }
  if (isAt(VessaCheckpoints::Craft)) {
    co_yield Make<CraftActivations>(player, CraftActivations::AdvanceMode::RequireSelectionIfUndo);
    co_yield player.TransitionCurrentTurnLocation(VessaCheckpoints::Craft, VessaCheckpoints::Draw);
  }
  if (isAt(VessaCheckpoints::Draw)) {
    // Draws one card plus the extra ones, so 3 cards if AdditionalDraws() returns 2.
    co_yield DrawThenDiscard(player, 1 + player.AdditionalDraws());
    // These records cover a single turn. They are reset before the location leaves Draw, because a
    // resumed turn skips this block afterwards.
    co_yield ChangeAttribute(player, KavonAttributes::ScoredSuits, std::vector<Suits>());
    co_yield ChangeAttribute(player, KavonAttributes::ConspiraciesThisTurn, 0);
    co_yield player.TransitionCurrentTurnLocation(VessaCheckpoints::Draw, VessaCheckpoints::TurnDone);
  }
}

}  // namespace game
