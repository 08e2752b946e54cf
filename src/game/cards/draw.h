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
  // Where the card goes; none stands for the hand.
  using Destination = std::function<Entity*(Entity& card)>;

  explicit Draw(KavonPlayerEntity& player, Destination destination = {})
      : KavonAction(player.match), player(player), destination(std::move(destination)) {}
  Draw(KavonPlayerEntity& player, Entity& pile) : Draw(player, [&pile](Entity&) { return &pile; }) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  Destination destination;
};

// Sends a card to the pile where it belongs. Without a card, the target of the context is meant, so that a picker can
// run it: that may also be the undo ability, which then takes back the last step instead.
class Discard : public KavonAction {
 public:
  explicit Discard(KavonMatch& match) : KavonAction(match) {}
  explicit Discard(Entity& card) : KavonAction(dynamic_cast<KavonMatch&>(card.match)), card(&card) {}

  // What the last run discarded, or none.
  Entity* discarded = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  Entity* card = nullptr;
};

// Fetches a discarded card back to where it was.
Steps<ActionPtr> TakeBackDiscard(Entity* card, Entity* pile);

// A card is given to an automated opponent, who has no hand: the card is discarded, and the receiver scores a point.
ActionPtr PoorManualDexterity(Entity& card, KavonPlayerEntity& giver, KavonPlayerEntity& receiver);

// Moves all cards of one pile into another, and shuffles that.
ActionPtr ShuffleBackToPile(Entity& discard, Entity& newPile);

// ---- The end of a turn

inline constexpr int HandLimit = 5;

// Draws so many cards, and then holds the player to the hand limit. A match that is resumed in between doesn't draw
// again.
ActionPtr DrawThenDiscard(KavonPlayerEntity& player, int amount);

// Has the player discard what is over the limit, card by card. As long as a step can be taken back, the player gets a
// last chance to; taking one back may leave the evening, which the caller learns from the turn location.
ActionPtr DiscardDownToHandLimit(KavonPlayerEntity& player);
// Takes back one such discard.
Steps<ActionPtr> UndoDiscardAtLimit(UndoNode* node);

}  // namespace game
