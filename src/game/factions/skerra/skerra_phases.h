#pragma once

#include "game/factions/skerra/skerra_action.h"

// The turn of the decree faction. Each phase skips the steps that are already done, so it can also continue a resumed
// turn.
namespace game {

class SelectTargetsFrom;

// Draws a card if the hand is empty, lets the player add one or two cards to the decree, and places a new roost if
// there is none on the board.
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

// Lets the player craft, and resolves the decree column by column. If a card can't be resolved, turmoil follows.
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

  // True when the decree is finished for this turn. Either a card couldn't be resolved, or all cards are done and the
  // player has passed or has nothing left to choose.
  bool decreeIsOver = false;
};

// Scores the roosts, and draws cards.
class SkerraDynastiesEveningAction : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
