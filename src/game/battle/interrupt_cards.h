#pragma once

#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// Offers a player the crafted cards whose ability has a certain trait and can be paid for. Repeats this until the
// player passes or no card is left. Used for each side of a battle, and at the start of each phase of a turn.
class ChooseInterruptCards : public KavonAction {
 public:
  struct Options {
    bool setPassAndPlayPlayer = false;  // in pass-and-play, the player gets the device while cards are offered
    bool clearDisplayActions = false;   // whether saving deletes the messages stored for the player, who has seen them
  };
  ChooseInterruptCards(KavonPlayerEntity& player, CardTrait trait, Options options)
      : KavonAction(player.match), player(player), trait(trait), options(options) {}

  // Returns whether there is a card to offer now. The undo ability, which may be offered too, doesn't count. This can
  // be called before the action has a context.
  bool HasCards() const { return !cards().empty(); }

  bool passed = false;  // the player chose not to play a card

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
