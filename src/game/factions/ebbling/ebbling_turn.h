#pragma once

#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/seat_action.h"
#include "game/turn/checkpoints.h"

// The three phases of the trading faction. Each goes on at the seat's turn location.
namespace game {

namespace EbblingCheckpoints {

inline constexpr int Income = Checkpoints::Birdsong;
inline constexpr int Activations = 20;
inline constexpr int Discard = Checkpoints::Evening;
inline constexpr int Prices = 620;
inline constexpr int TurnDone = 630;

}  // namespace EbblingCheckpoints

// Protectionism, dividends and the gathering of funds, none of which asks anything; and then the cards of birdsong.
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

// Takes back one of those three, along with the step that the player took before them.
Steps<ActionPtr> UndoEbblingGatherFunds(UndoNode* node);

// Any of the abilities, as long as there are funds for them.
class EbblingCompanyDaylightAction : public SeatAction<EbblingCompanyPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// No draw: the hand limit, and new prices.
class EbblingCompanyEveningAction : public SeatAction<EbblingCompanyPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  bool isDiscarding() const;
};

}  // namespace game
