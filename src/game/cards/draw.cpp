/*
 * Moves cards between the deck, hands and discard piles, and runs the draw and discard at the end
 * of a turn. DrawThenDiscard() makes one Draw per card and then starts HandLimitAction, which asks
 * for one Discard at a time. Each discard made there leaves an entry on the match's undo stack.
 * That stack and the HasDrawnForReconnect flag on the playmat tell a resumed match how far the
 * player had got. UndoDiscardAtLimit() reads the card from such an entry and hands it to
 * TakeBackDiscard().
 */
#include "game/cards/draw.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/presentation_names.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/setup/faction_utils.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

// Makes computer players remember which dominance cards can be claimed.
Steps<ActionPtr> rememberDominanceCard(KavonMatch* match, Suits suit, bool liesOpen) {
  for (KavonPlayerEntity* player : std::vector(match->players)) {
    if (!player->IsAI()) continue;
    OrderedSet<Suits> suits = player->GetAttributeValue(KavonAttributes::RememberedDominanceCards, {});
    if (liesOpen) {
      suits.insert(suit);
    } else {
      suits.erase(suit);
    }
    co_yield ChangeAttribute(*player, KavonAttributes::RememberedDominanceCards, std::move(suits));
  }
}

// Makes the player discard down to HandLimit. It adds the cards still over the limit to the
// discards already on the undo stack, so a discard doesn't change the total, even if the match is
// resumed in between. With 7 cards in hand the total is 2 + 0; after one discard it is 1 + 1.
class HandLimitAction : public KavonAction {
 public:
  explicit HandLimitAction(KavonPlayerEntity& player) : KavonAction(player.match), player(player) {}

 private:
  Steps<ActionPtr> execute() override {
    // A total of 0 or less means that nothing had to be discarded, so the question only offers to
    // undo. An undone step may change the hand, so the total is computed again after each
    // successful answer.
    while (cardsTooMany() + discardedSoFar() <= 0) {
      if (!canUndo()) co_return;
      const auto pick = askForDiscard(Make<Discard>(match));
      co_yield pick;
      if (!pick->succeeded) co_return;
    }

    co_yield FirstTimeHint(FirstTimeHints::FirstTimeDiscarding, player);
    const int excess = cardsTooMany() + discardedSoFar();
    co_yield Each(discardOneByOne());
    // If an undo has led back out of the evening, the discards aren't final, so they are neither
    // logged nor is the undo stack cleared.
    if (isEvening()) {
      co_yield AddGameLog(excess > 1 ? KavonGameLog("Log.Discard.eot").WithFaction(player).WithAmt(excess)
                                     : KavonGameLog("Log.DiscardOne.eot").WithFaction(player),
                          match);
      co_yield ClearUndoStack(match);
    }
    co_yield HideFirstTimeHint(FirstTimeHints::FirstTimeDiscarding, player);
  }

  // Asks once more after the last discard, so that the player can still take it back: offerUndo
  // keeps the loop going although the hand fits. At the start it can be true only if the stack
  // already holds discards, as in a resumed match. From 6 cards, the first answer discards one and
  // the second question only offers to undo; a pick that doesn't succeed then ends the loop.
  Steps<ActionPtr> discardOneByOne() {
    bool offerUndo = discardedSoFar() > 0 && canUndo();
    while ((cardsTooMany() > 0 || offerUndo) && !match.forceGameOver && isEvening()) {
      // The hint is about choosing cards to discard, and there are none left to choose.
      if (cardsTooMany() <= 0) co_yield HideFirstTimeHint(FirstTimeHints::FirstTimeDiscarding, player);
      const auto discard = Make<Discard>(match);
      const auto pick = askForDiscard(discard);
      co_yield pick;
      // If the player chose to undo, `discarded` is nullptr and no new entry is made. Otherwise
      // the entry gets the mark that discardedSoFar() counts and the card ID that
      // UndoDiscardAtLimit() looks up.
      if (discard->discarded) {
        const auto [undo, add] = match.CreateNewUndoEntry(player);
        co_yield add;
        co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::DiscardAtLimit);
        co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, discard->discarded->entityID);
      }
      offerUndo = pick->succeeded && canUndo();
      player.SaveGame({.clearDisplayActions = true});
    }
  }

  // Asks which card to discard, and offers to undo a step. If the hand isn't over the limit, the question only offers
  // to undo.
  std::shared_ptr<SelectedFrom> askForDiscard(ActionPtr discard) {
    const bool mustDiscard = cardsTooMany() > 0;
    std::vector<Entity*> choices;
    if (mustDiscard) choices = player.hand->Children();
    match.playmat->undo->AddUndoToSelection(choices, &player);

    auto pick = Make<SelectedFrom>(choices, match);
    if (mustDiscard) {
      pick->Ask(player, Prompts::Discard, {"[count]", cardsTooMany()});
    } else {
      pick->Ask(player, std::string(Prompts::Discard) + ".NoActions");
    }
    pick->min = 1;
    pick->forced = mustDiscard;
    pick->Has(KavonAttributes::GeneralPhaseButton, mustDiscard ? PhaseButtonTypes::None : PhaseButtonTypes::Skip);
    return Targeting(std::move(discard), pick);
  }

  // Negative if the hand is below the limit: 3 cards give -2.
  int cardsTooMany() const { return static_cast<int>(player.hand->Children().size()) - HandLimit; }
  // Counts the discards on the undo stack, because the match may have been resumed between two of them.
  int discardedSoFar() const {
    return static_cast<int>(std::ranges::count_if(match.playmat->undoStack->Children(), [](const Entity* step) {
      return step->GetAttributeValue(TCAttributes::ActionUndoID) == ActionUndoIDs::DiscardAtLimit;
    }));
  }
  bool canUndo() const { return match.playmat->undo->GetUndoForSelection(&player) != nullptr; }
  // Returns false if undoing a step has led back to an earlier phase, or to the offer to use cards just before the
  // evening.
  bool isEvening() const { return player.CurrentTurnLocation() >= Checkpoints::Evening; }

  KavonPlayerEntity& player;
};

Steps<ActionPtr> drawThenDiscard(KavonPlayerEntity* player, int amount) {
  KavonMatch& match = player->match;
  if (!match.playmat->GetAttributeValue(KavonAttributes::HasDrawnForReconnect, false)) {
    // Set before the draws, so that the save below contains both the cards and the flag. A match
    // resumed from it skips this block and goes straight to discarding.
    co_yield ChangeAttribute(*match.playmat, KavonAttributes::HasDrawnForReconnect, true);
    for (int drawn = 0; drawn < amount; ++drawn) co_yield Make<Draw>(*player);
    co_yield ClearUndoStack(match);  // the player has seen the cards
    co_yield AddGameLog(amount > 1 ? KavonGameLog("Log.Draw").WithFaction(*player).WithAmt(amount)
                                   : KavonGameLog("Log.DrawOne").WithFaction(*player),
                        match);
    player->SaveGame({.clearDisplayActions = true});  // else a resumed match might draw other cards
  }
  co_yield DiscardDownToHandLimit(*player);
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::HasDrawnForReconnect, false);
}

}  // namespace

Steps<ActionPtr> Draw::execute() {
  Entity& deck = *match.playmat->deck;
  if (deck.Children().empty()) {
    const SequenceHelper refill(SequenceNames::RefillDeckFromDiscard, match);
    co_yield refill.Start();
    co_yield ShuffleBackToPile(*match.playmat->discard, deck);
    co_yield AddGameLog(KavonGameLog("Log.Reshuffle"), match);
    co_yield refill.Stop();
  }
  if (deck.Children().empty()) co_return;

  Entity& card = *deck.Children().front();
  Entity* pile = destination ? destination(card) : nullptr;
  if (!pile) pile = player.hand;
  // A Tickwell faction doesn't keep a card drawn to the hand: it is discarded for a point, with
  // the same player as giver and receiver. A card with another destination is moved normally.
  if (pile == player.hand && FactionUtils::IsTickwellFaction(player.faction)) {
    co_yield PoorManualDexterity(card, player, player);
  } else {
    co_yield Make<Move>(card, *pile, match);
  }
}

Steps<ActionPtr> Discard::execute() {
  discarded = nullptr;
  Entity* target = card ? card : context->TargetAs<Entity>();
  succeeded = target != nullptr;
  if (!succeeded) co_return;
  // This counts as success although `discarded` stays nullptr, which is how HandLimitAction tells
  // an undo from a discard.
  if (target == match.playmat->undo) {
    co_yield RunUndoAbility(*match.playmat->undo, *context);
    co_return;
  }

  discarded = target;
  Entity& pile = match.playmat->GetDiscardFor(*target);
  co_yield Make<Move>(*target, pile, match);
  if (&pile != match.playmat->dominanceArea) co_return;
  co_yield Each(rememberDominanceCard(&match, Suit(*target), /*liesOpen=*/true));
}

Steps<ActionPtr> TakeBackDiscard(Entity* card, Entity* pile) {
  auto& match = dynamic_cast<KavonMatch&>(card->match);
  // Has to be read before the move, which changes the card's parent.
  const bool layOpen = card->Parent() == match.playmat->dominanceArea;
  co_yield Make<Move>(*card, *pile, match);
  if (!layOpen) co_return;
  co_yield Each(rememberDominanceCard(&match, Suit(*card), /*liesOpen=*/false));
}

ActionPtr PoorManualDexterity(Entity& card, KavonPlayerEntity& giver, KavonPlayerEntity& receiver) {
  KavonMatch& match = receiver.match;
  return AsAction(
      {Make<Discard>(card), GainVP(receiver, 1, "poorManualDexterity", {.reportLog = false}),
       AddGameLog(KavonGameLog("log.given.card").WithFaction(receiver).WithFaction2(giver).WithSuit(card), match)},
      match);
}

ActionPtr ShuffleBackToPile(Entity& discard, Entity& newPile) {
  const auto steps = [&discard, &newPile]() -> Steps<ActionPtr> {
    // Walks a copy of the list, because each move takes a card out of the pile. The shuffle waits
    // until all cards have arrived, and also mixes in those that `newPile` already held.
    for (Entity* card : std::vector(discard.Children())) co_yield Make<Move>(*card, newPile, newPile.match);
    newPile.ShuffleChildren();
  };
  return AsAction(steps, newPile.match);
}

// ---- The end of a turn

ActionPtr DrawThenDiscard(KavonPlayerEntity& player, int amount) {
  return AsAction([&player, amount] { return drawThenDiscard(&player, amount); }, player.match);
}

ActionPtr DiscardDownToHandLimit(KavonPlayerEntity& player) { return Make<HandLimitAction>(player); }

// The card goes to the current player's hand, so this relies on it still being the turn of the
// player who discarded. Nothing happens if no entity has the recorded ID.
Steps<ActionPtr> UndoDiscardAtLimit(UndoNode* node) {
  auto& match = dynamic_cast<KavonMatch&>(node->match);
  Entity* card = FindEntity(match, node->GetAttributeValue(KavonAttributes::ChosenEntity));
  if (!card) co_return;
  co_yield Each(TakeBackDiscard(card, match.CurrentPlayer()->hand));
}

}  // namespace game
