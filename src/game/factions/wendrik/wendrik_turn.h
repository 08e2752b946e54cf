#pragma once

#include <vector>

#include "game/factions/seat_action.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/turn/checkpoints.h"

// The three phases of a wanderer's turn. Each phase skips the steps that are already done, so it can also continue a
// resumed turn.
namespace game {

namespace WendrikCheckpoints {

inline constexpr int Refresh = Checkpoints::Birdsong;
inline constexpr int Slip = 20;
inline constexpr int Activations = 30;
inline constexpr int DaylightWrapUp = 321;
inline constexpr int Capacity = 620;
inline constexpr int Confirmation = 623;
inline constexpr int TurnDone = 630;

}  // namespace WendrikCheckpoints

// Items are refreshed, the pawn may slip to a neighboring clearing or forest for free, and cards may be activated.
class WendrikBirdsongAction : public SeatAction<WendrikPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> refresh();
  Steps<ActionPtr> offerSlip();
  Steps<ActionPtr> slipTo(KavonBoardNode* destination);
  Steps<ActionPtr> activate();
};

// The player uses abilities, crafts and activates cards, in any order.
class WendrikDaylightAction : public SeatAction<WendrikPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> act();
  std::vector<AbilityDefinition*> offered() const;
  bool nothingFollows() const;
};

// If the pawn is in a forest, its damaged items are repaired. Then the player draws cards, and discards the items that
// don't fit into the satchel.
class WendrikEveningAction : public SeatAction<WendrikPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> offerUndo();
  Steps<ActionPtr> rest();
  Steps<ActionPtr> discardItems();
  Steps<ActionPtr> forgetAid();
};

Steps<ActionPtr> WendrikBirdsongUndoRefresh(UndoNode* node);
Steps<ActionPtr> UndoDiscardItems(UndoNode* node);

}  // namespace game
