#pragma once

#include <string_view>
#include <vector>

#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/wendbot_player.h"

// The script of the automated wanderer. The steps of its daylight are in wendbot_steps.h.
namespace ai {

// Places the pawn in a forest with the most clearings around it, draws a quest, hides the items in the ruins, and gives
// the bot random items.
class WendbotSetup : public ScriptedSetup {
 public:
  explicit WendbotSetup(WendbotPlayer& player) : ScriptedSetup(player), player(player) {}

 private:
  Steps<ActionPtr> placePieces() override;
  Steps<ActionPtr> createStartingItems();

  WendbotPlayer& player;
};

// If the bot has hardly any undamaged items left, it retreats into a forest and skips its daylight.
class WendbotBirdsongAction : public SeatAction<WendbotPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Takes the steps that the suit of the bot's order card prescribes. WendbotDaylightIndex is the index of the current
// step, with which a resumed match continues.
class WendbotDaylightAction : public SeatAction<WendbotPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Refreshes exhausted items, and then repairs damaged items. Damaged items can't be refreshed. So an item that is both
// exhausted and damaged is repaired in one evening, and refreshed in a later one.
class WendbotEveningAction : public SeatAction<WendbotPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> refresh();
  Steps<ActionPtr> repair();
  ActionPtr tell(std::string_view key, const std::vector<Entity*>& items) const;
};

}  // namespace ai
