#pragma once

#include <vector>

#include "game/entities/player_setup_action.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/seat_action.h"
#include "game/turn/checkpoints.h"

// The set-up of the insurgents, and the three phases of their turn. Each phase resumes at the step that is stored as
// the player's turn location.
namespace game {

namespace FenlowCheckpoints {

inline constexpr int Revolt = Checkpoints::Birdsong;
inline constexpr int Sympathy = 20;
inline constexpr int Operations = 611;
inline constexpr int Draw = 620;
inline constexpr int TurnDone = 630;

}  // namespace FenlowCheckpoints

// Moves three cards from the deck to the supporters. In scenarios where warriors craft, the insurgents get three
// warriors in a corner instead. A scenario may also give them both.
class FenlowAllianceSetup : public PlayerSetupAction {
 public:
  explicit FenlowAllianceSetup(FenlowAlliancePlayer& player) : PlayerSetupAction(player.match), player(player) {}

  bool RequiresPlayerInput() const override { return false; }

 private:
  Steps<ActionPtr> execute() override;
  KavonBoardNode* freeCorner() const;

  FenlowAlliancePlayer& player;
};

// Lets the player revolt and then spread sympathy, each any number of times. During both, the player can also activate
// cards.
class FenlowAllianceBirdsongAction : public SeatAction<FenlowAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> revolts();
  Steps<ActionPtr> sympathy();
  std::vector<AbilityDefinition*> generalAbilities() const;
};

// Lets the player craft, mobilize, train and use cards, in any order.
class FenlowAllianceDaylightAction : public SeatAction<FenlowAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  std::vector<AbilityDefinition*> offered() const;
};

// Lets the player carry out one operation for each officer, and then draws cards.
class FenlowAllianceEveningAction : public SeatAction<FenlowAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> operations();
};

}  // namespace game
