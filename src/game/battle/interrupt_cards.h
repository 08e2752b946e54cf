#pragma once

#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// A window for crafted cards: offers a player those that have a trait and can be paid for, again and again, until the
// player passes or none is left. There is one for each side of a battle, and one at the start of each phase of a turn.
class ChooseInterruptCards : public KavonAction {
 public:
  struct Options {
    bool setPassAndPlayPlayer = false;  // the device goes to the player for the time of the window
    bool clearDisplayActions = false;   // when the game is saved
  };
  ChooseInterruptCards(KavonPlayerEntity& player, CardTrait trait, Options options)
      : KavonAction(player.match), player(player), trait(trait), options(options) {}

  // Whether the window would ask the player now: there is a card to offer, and not just the undo ability. This can be
  // called before the action has a context.
  bool HasCards() const { return !cards().empty(); }

  bool passed = false;  // the player declined an offer

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> offer();
  std::vector<AbilityDefinition*> cards() const;
  bool inBattle() const { return trait == CardTrait::AttackInterrupt || trait == CardTrait::DefenderInterrupt; }
  bool isOpen() const;

  KavonPlayerEntity& player;
  CardTrait trait;
  Options options;
};

}  // namespace game
