/*
 * Holds back a player's SaveGame call until the action executes; the options are stored by value,
 * but the player only by reference, so the player must outlive the action.
 */
#pragma once

#include "game/match/kavon_action.h"

namespace game {

// An action that saves the game.
class SaveGameAction : public KavonAction {
 public:
  SaveGameAction(KavonPlayerEntity& player, KavonPlayerEntity::SaveOptions options)
      : KavonAction(player.match), player(player), options(std::move(options)) {}

 private:
  Steps<ActionPtr> execute() override {
    player.SaveGame(options);
    co_return;
  }

  KavonPlayerEntity& player;
  KavonPlayerEntity::SaveOptions options;
};

}  // namespace game
