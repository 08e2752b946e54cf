#pragma once

#include <vector>

#include "ai/automated/preferences.h"
#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/electric_skerra_player.h"

// The script of Electric Skerra, the automated opponent that plays the faction of the decree.
namespace ai {

// Places the first roost with its warriors, and one or two viziers in the bird column of the decree.
class ElectricSkerraSetup : public ScriptedSetup {
 public:
  explicit ElectricSkerraSetup(ElectricSkerraPlayer& player) : ScriptedSetup(player), player(player) {}

 private:
  Steps<ActionPtr> placePieces() override;

  ElectricSkerraPlayer& player;
};

// Draws a card, and adds it to the decree column of its suit, where it stays until turmoil. If the bot has no roost
// left, it gets one back.
class ElectricSkerraBirdsongAction : public SeatAction<ElectricSkerraPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// For each column of the decree that has cards, the bot recruits in a clearing of the column's suit. Then it moves once
// for each column, and then battles once for each. In the end it builds a roost, or falls into turmoil if it can't.
class ElectricSkerraDaylightAction : public SeatAction<ElectricSkerraPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> recruit(Suits column);
  Steps<ActionPtr> move(Suits column);
  Steps<ActionPtr> battles();
  Steps<ActionPtr> battle(Suits column);
  Steps<ActionPtr> pursue();
  Steps<ActionPtr> build();
  Steps<ActionPtr> turmoil(DecreeTypes onDecree, Suits onSuit);
  Steps<ActionPtr> dropIn();

  int cardsIn(Suits column) const { return static_cast<int>(player.DecreeFor(column).Children().size()); }
  // Returns the columns of the decree that hold cards, in the order in which they are used.
  std::vector<Suits> decreeOrder() const;

  bool inTurmoil = false;
};

class ElectricSkerraEveningAction : public SeatAction<ElectricSkerraPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace ai
