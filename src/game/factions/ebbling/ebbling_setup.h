#pragma once

#include "game/entities/player_setup_action.h"

namespace engine {
class UndoNode;
}

namespace game {

class EbblingCompanyPlayer;

// The set-up of the trading faction. The player places four warriors in clearings on the river, one by one, and then
// sets the prices of the services. Each step can be undone until the player confirms them all.
class EbblingCompanySetup : public PlayerSetupAction {
 public:
  // The steps of this set-up. The current step is stored as the playmat's turn location.
  static constexpr int WarriorsStep = 60;
  static constexpr int PricesStep = 61;
  static constexpr int ConfirmationStep = 62;

  explicit EbblingCompanySetup(EbblingCompanyPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

  // Makes the set-up continue at `step`, and saves the game.
  static Steps<ActionPtr> GoTo(EbblingCompanyPlayer* player, int step);

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> placeWarriors();
  Steps<ActionPtr> placeWarrior();
  Steps<ActionPtr> tellPlacements();
  Steps<ActionPtr> setPrices();
  Steps<ActionPtr> confirm();
  int checkpoint() const;

  EbblingCompanyPlayer& player;
};

// Undoes the placement of one starting warrior.
Steps<ActionPtr> UndoEbblingSetupWarriors(UndoNode* node);

}  // namespace game
