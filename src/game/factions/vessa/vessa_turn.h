#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/turn/checkpoints.h"

// The three phases of the cult. Each goes on at the seat's turn location.
namespace game {

namespace VessaCheckpoints {

inline constexpr int Outcast = Checkpoints::Birdsong;
inline constexpr int Conspiracies = 20;
inline constexpr int Rituals = Checkpoints::Daylight;
inline constexpr int ReturnRevealed = Checkpoints::Evening;
inline constexpr int Craft = 611;
inline constexpr int Draw = 620;
inline constexpr int TurnDone = 630;

}  // namespace VessaCheckpoints

// The outcast is adjusted, and then come the conspiracies, at its price.
class VessaCultBirdsongAction : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Rituals and cards, in any order.
class VessaCultDaylightAction : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// The revealed cards return, and can be crafted with the others. Then the draw.
class VessaCultEveningAction : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
