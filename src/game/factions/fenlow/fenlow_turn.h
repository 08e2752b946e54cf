#pragma once

#include <vector>

#include "game/entities/player_setup_action.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/seat_action.h"
#include "game/turn/checkpoints.h"

// The set-up and the three phases of the insurgents. Each phase goes on at the seat's turn location.
namespace game {

namespace FenlowCheckpoints {

inline constexpr int Revolt = Checkpoints::Birdsong;
inline constexpr int Sympathy = 20;
inline constexpr int Operations = 611;
inline constexpr int Draw = 620;
inline constexpr int TurnDone = 630;

}  // namespace FenlowCheckpoints

// Three supporters from the deck. Where warriors craft, three of those start in a corner instead.
class FenlowAllianceSetup : public PlayerSetupAction {
 public:
  explicit FenlowAllianceSetup(FenlowAlliancePlayer& player) : PlayerSetupAction(player.match), player(player) {}

  bool RequiresPlayerInput() const override { return false; }

 private:
  Steps<ActionPtr> execute() override;
  KavonBoardNode* freeCorner() const;

  FenlowAlliancePlayer& player;
};

// Revolts, and then sympathy, each as often as the player likes. Cards can be activated at both questions.
class FenlowAllianceBirdsongAction : public SeatAction<FenlowAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> revolts();
  Steps<ActionPtr> sympathy();
  std::vector<AbilityDefinition*> generalAbilities() const;
};

// Crafting, mobilizing, training and cards, in any order.
class FenlowAllianceDaylightAction : public SeatAction<FenlowAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  std::vector<AbilityDefinition*> offered() const;
};

// One operation for each officer, and then the draw.
class FenlowAllianceEveningAction : public SeatAction<FenlowAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> operations();
};

}  // namespace game
