#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/turn/checkpoints.h"

// The three phases of the cult's turn. Each skips the steps that are already done, so it can also continue a resumed
// turn.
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

// Adjusts the outcast, and then offers conspiracies. Their price depends on the outcast.
class VessaCultBirdsongAction : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Offers rituals and the abilities of cards, in any order.
class VessaCultDaylightAction : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Returns the revealed cards to the hand, where they can be crafted like the others. Then the player crafts and draws
// cards.
class VessaCultEveningAction : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
