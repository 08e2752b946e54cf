#pragma once

#include <vector>

#include "ai/automated/preferences.h"
#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/electric_skerra_player.h"

// The script of the automated faction of the decree.
namespace ai {

// The first roost with its warriors, and the viziers in the bird column.
class ElectricSkerraSetup : public ScriptedSetup {
 public:
  explicit ElectricSkerraSetup(ElectricSkerraPlayer& player) : ScriptedSetup(player), player(player) {}

 private:
  Steps<ActionPtr> placePieces() override;

  ElectricSkerraPlayer& player;
};

// The order card joins the column of its suit, and stays there until turmoil. Without a roost the bot gets one back.
class ElectricSkerraBirdsongAction : public SeatAction<ElectricSkerraPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Each column that holds cards recruits in a clearing of its suit; then each moves, then each battles. In the end the
// bot builds a roost, or falls into turmoil.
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
  // The columns that hold cards, in their order.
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
