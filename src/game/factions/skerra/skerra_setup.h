#pragma once

#include "game/entities/player_setup_action.h"

namespace game {

class ISkerraPlayerProperties;
class SkerraDynastiesPlayer;

// The first roost with its warriors, and the first leader.
class SkerraDynastiesSetup : public PlayerSetupAction {
 public:
  explicit SkerraDynastiesSetup(SkerraDynastiesPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

 private:
  Steps<ActionPtr> execute() override;

  SkerraDynastiesPlayer& player;
};

// Places the first roost with its warriors in the corner opposite the keep. In a game without a keep the player
// chooses a corner, and an automated opponent draws one.
Steps<ActionPtr> PlaceStartingRoostWithWarriorsActions(ISkerraPlayerProperties* player);

}  // namespace game
