#pragma once

#include "game/entities/player_setup_action.h"

namespace game {

class WendrikPlayer;

// A wanderer chooses its character and its forest, and may take both back. Then come the quests, the items of the
// ruins, and its own. The playmat's turn location says how far that has come.
class WendrikSetup : public PlayerSetupAction {
 public:
  explicit WendrikSetup(WendrikPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> chooseCharacter();
  Steps<ActionPtr> become(Entity* card);
  Steps<ActionPtr> chooseForest();
  Steps<ActionPtr> confirm();
  Steps<ActionPtr> dealQuests();
  Steps<ActionPtr> createStartingItems();
  Steps<ActionPtr> noteStep(KavonMatch::UndoEntry entry, ActionUndoID handler);
  int step() const;

  WendrikPlayer& player;
  const int characterStep;
  const int forestStep = characterStep + 1;
  const int confirmationStep = characterStep + 2;
};

Steps<ActionPtr> UndoSetWendrikCharacter(UndoNode* node);
Steps<ActionPtr> UndoPlaceInitialWendrikPawn(UndoNode* node);

// Each wanderer, automated or not, hides one item in each ruin; or lays out those that a scenario gives it.
Steps<ActionPtr> SetupRuinItems(KavonPlayerEntity* player);

}  // namespace game
