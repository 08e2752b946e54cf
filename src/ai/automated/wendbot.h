#pragma once

#include <string_view>
#include <vector>

#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/wendbot_player.h"

// The script of the automated wanderer. The steps of its daylight are in wendbot_steps.h.
namespace ai {

// The pawn in a forest with the most clearings around it, a quest, the items of the ruins, and its own at random.
class WendbotSetup : public ScriptedSetup {
 public:
  explicit WendbotSetup(WendbotPlayer& player) : ScriptedSetup(player), player(player) {}

 private:
  Steps<ActionPtr> placePieces() override;
  Steps<ActionPtr> createStartingItems();

  WendbotPlayer& player;
};

// With hardly an undamaged item left, it retreats into a forest and does without its daylight.
class WendbotBirdsongAction : public SeatAction<WendbotPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Takes the steps that its order lists. A resumed match goes on with the one that WendbotDaylightIndex counts to.
class WendbotDaylightAction : public SeatAction<WendbotPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Refreshes items, and then repairs: so one that is both exhausted and damaged takes two evenings.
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
