#pragma once

#include <functional>
#include <utility>

#include "game/match/kavon_action.h"

// How cards come into a hand and leave it.
namespace game {

// A player draws the top card of the shared deck: into the hand, or elsewhere. An empty deck is first refilled from the
// discard pile; when that is empty as well, nothing is drawn.
class Draw : public KavonAction {
 public:
  // Returns where the card goes; nullptr stands for the hand.
  using Destination = std::function<Entity*(Entity& card)>;

  explicit Draw(KavonPlayerEntity& player, Destination destination = {})
      : KavonAction(player.match), player(player), destination(std::move(destination)) {}
  Draw(KavonPlayerEntity& player, Entity& pile) : Draw(player, [&pile](Entity&) { return &pile; }) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  Destination destination;
};

// Moves a card to the discard pile that it belongs to. If no card is given, discards the card that the player has
// chosen: `Targeting(Make<Discard>(match), pick)`. If the player has chosen the undo ability, undoes the last step
// instead.
class Discard : public KavonAction {
 public:
  explicit Discard(KavonMatch& match) : KavonAction(match) {}
  explicit Discard(Entity& card) : KavonAction(dynamic_cast<KavonMatch&>(card.match)), card(&card) {}

  // The card that the last run discarded, or nullptr.
  Entity* discarded = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  Entity* card = nullptr;
};

// Undoes a discard, by moving the card back to the pile where it was.
Steps<ActionPtr> TakeBackDiscard(Entity* card, Entity* pile);

// A card is given to an automated opponent, who has no hand: the card is discarded, and the receiver scores a point.
ActionPtr PoorManualDexterity(Entity& card, KavonPlayerEntity& giver, KavonPlayerEntity& receiver);

// Moves all cards of `discard` to `newPile`, and shuffles `newPile`.
ActionPtr ShuffleBackToPile(Entity& discard, Entity& newPile);

// ---- The end of a turn

inline constexpr int HandLimit = 5;

// Draws `amount` cards, and then makes the player discard down to the hand limit. If the match is resumed in between,
// no cards are drawn again.
ActionPtr DrawThenDiscard(KavonPlayerEntity& player, int amount);

// Makes the player discard the cards over the hand limit, one by one. The player can also undo earlier steps. If there
// are steps to undo, the player is asked even if no card has to be discarded. Undoing a step may return to an earlier
// phase of the turn, so the caller has to check CurrentTurnLocation() afterwards.
ActionPtr DiscardDownToHandLimit(KavonPlayerEntity& player);
// Undoes one discard that was made because of the hand limit.
Steps<ActionPtr> UndoDiscardAtLimit(UndoNode* node);

}  // namespace game
