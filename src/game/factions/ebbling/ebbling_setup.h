#pragma once

#include "game/entities/player_setup_action.h"

namespace engine {
class UndoNode;
}

namespace game {

class EbblingCompanyPlayer;

// Four warriors go to clearings on the river, one by one, and then the services get their prices. Each step can be
// taken back until the player confirms them all.
class EbblingCompanySetup : public PlayerSetupAction {
 public:
  // The playmat's turn location.
  static constexpr int WarriorsStep = 60;
  static constexpr int PricesStep = 61;
  static constexpr int ConfirmationStep = 62;

  explicit EbblingCompanySetup(EbblingCompanyPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

  // Has the set-up go on at that step, and saves the game.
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

// Takes back one starting warrior.
Steps<ActionPtr> UndoEbblingSetupWarriors(UndoNode* node);

}  // namespace game
