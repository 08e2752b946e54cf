#pragma once

#include "game/entities/player_setup_action.h"

namespace game {

class ISkerraPlayerProperties;
class SkerraDynastiesPlayer;

// Places the first roost with its warriors, and appoints the first leader.
class SkerraDynastiesSetup : public PlayerSetupAction {
 public:
  explicit SkerraDynastiesSetup(SkerraDynastiesPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

 private:
  Steps<ActionPtr> execute() override;

  SkerraDynastiesPlayer& player;
};

// Places the first roost with its warriors in the corner opposite the keep. If no keep stands in a corner, the player
// chooses a corner, and an automated opponent gets a random one.
Steps<ActionPtr> PlaceStartingRoostWithWarriorsActions(ISkerraPlayerProperties* player);

}  // namespace game
