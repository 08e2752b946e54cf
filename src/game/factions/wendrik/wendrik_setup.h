#pragma once

#include "game/entities/player_setup_action.h"

namespace game {

class WendrikPlayer;

// Sets up a wanderer. The player chooses a character and a forest for the pawn, and may undo both choices. Then the
// quests are dealt, and the items in the ruins and those of the wanderer are created. The playmat's PlayerTurnLocation
// records how far the set-up has come.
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

// Hides one item in each ruin. This is called for each wanderer, automated or not. If a scenario names items for this
// player, puts those on the board instead.
Steps<ActionPtr> SetupRuinItems(KavonPlayerEntity* player);

}  // namespace game
