#pragma once

#include "game/factions/skerra/skerra_action.h"

namespace game {

// A faction without a roost gets one back, with warriors, in a clearing where the fewest warriors stand. The player
// chooses among equal ones.
class RestoreSkerra : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Places that roost, and as many of the warriors as the supply has. Only a person who has `picked` the clearing can
// take it back; otherwise all steps so far become final.
class PerformRestoreSkerra : public KavonAction {
 public:
  PerformRestoreSkerra(ISkerraPlayerProperties& player, KavonBoardNode& clearing, bool picked, int numWarriors)
      : KavonAction(player.self().match),
        skerra(player),
        clearing(clearing),
        picked(picked),
        numWarriors(numWarriors) {}

 private:
  Steps<ActionPtr> execute() override;

  ISkerraPlayerProperties& skerra;
  KavonBoardNode& clearing;
  bool picked;
  int numWarriors;
};

}  // namespace game
