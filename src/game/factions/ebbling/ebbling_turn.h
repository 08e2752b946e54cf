#pragma once

#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/seat_action.h"
#include "game/turn/checkpoints.h"

// The three phases of the trading faction's turn. Each resumes at the step that is stored as the player's turn
// location.
namespace game {

namespace EbblingCheckpoints {

inline constexpr int Income = Checkpoints::Birdsong;
inline constexpr int Activations = 20;
inline constexpr int Discard = Checkpoints::Evening;
inline constexpr int Prices = 620;
inline constexpr int TurnDone = 630;

}  // namespace EbblingCheckpoints

// Runs the steps that bring income, without asking the player: protectionism, dividends and the gathering of funds.
// Then the player may activate cards that act in birdsong.
class EbblingCompanyBirdsongAction : public SeatAction<EbblingCompanyPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> protectionism();
  Steps<ActionPtr> dividends();
  Steps<ActionPtr> gatherFunds();
  Steps<ActionPtr> transfer(std::vector<Entity*> warriors, Entity* box);
};

// Undoes an automatic step of birdsong. This happens when the player undoes the step before it.
Steps<ActionPtr> UndoEbblingGatherFunds(UndoNode* node);

// Lets the player use abilities in any order, until none can be used or the player ends the phase.
class EbblingCompanyDaylightAction : public SeatAction<EbblingCompanyPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Makes the player discard down to the hand limit and set new prices for services. Unlike others, this faction draws no
// cards in the evening.
class EbblingCompanyEveningAction : public SeatAction<EbblingCompanyPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  bool isDiscarding() const;
};

}  // namespace game
