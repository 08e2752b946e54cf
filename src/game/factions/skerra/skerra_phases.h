#pragma once

#include "game/factions/skerra/skerra_action.h"

// The turn of the decree faction. Each phase goes on at the seat's turn location.
namespace game {

class SelectTargetsFrom;

// A card for an empty hand, one or two cards for the decree, and a roost for a faction that has none.
class SkerraDynastiesBirdsongAction : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> begin();
  Steps<ActionPtr> addToDecree();
  std::shared_ptr<SelectTargetsFrom> decreeQuestion(int remaining);
  Steps<ActionPtr> placeCard(Entity* card, Entity* destination, Context answer);
  Steps<ActionPtr> proclaimDecree();
};

// Crafting, then the decree column by column, then turmoil if a card of it failed.
class SkerraDynastiesDaylightAction : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> resolveDecree();
  Steps<ActionPtr> resolveColumn(DecreeTypes column);
  Steps<ActionPtr> resolveCard(DecreeTypes column);
  Steps<ActionPtr> announceTurmoil(DecreeTypes column, Suits brokenSuit);
  Steps<ActionPtr> finalOffer();
  bool isResolving() const { return isAt(SkerraCheckpoints::DecreeActivations); }

  // Nothing more is resolved this turn: the decree has failed, or the player has passed after its last card.
  bool decreeIsOver = false;
};

// Points for the roosts, and cards.
class SkerraDynastiesEveningAction : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
