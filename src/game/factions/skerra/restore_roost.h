#pragma once

#include "game/factions/skerra/skerra_action.h"

namespace game {

// Places a new roost, with warriors, for a faction that has none on the board. The roost goes to the clearing with the
// fewest warriors where it can be built; if there are several, the player chooses one.
class RestoreSkerra : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Places the new roost and `numWarriors` warriors, or as many as the supply has. `picked` says whether the player has
// chosen the clearing. If a person has chosen it, this step can be undone. In all other cases, neither this step nor
// any earlier one can be undone.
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
