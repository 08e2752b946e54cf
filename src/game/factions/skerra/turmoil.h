#pragma once

#include <optional>

#include "foundation/localization/localizable_text.h"
#include "game/factions/skerra/skerra_action.h"
#include "game/rules/kavon_game_log.h"

namespace game {

// Why a column can't be resolved, for the player and for the log.
struct TurmoilContext {
  std::string prompt;
  TextVariables variables;
  std::optional<KavonGameLog> log;
};
// The suit is that of the first card which was left in the column.
TurmoilContext ProvideTurmoilContext(SkerraDynastiesPlayer& player, DecreeTypes column, Suits brokenSuit);

// The price of a decree that failed: a point for each bird card in it, all its cards but the viziers, and the leader.
class TurmoilResolution : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> collapse();
};

// The automated opponent falls into turmoil with these two as well.
//
// Takes a point for each bird card, one at a time and no further than to 0. Dominance doesn't protect from it.
Steps<ActionPtr> TickDownLostVP(KavonPlayerEntity* player, int birds);
// Discards the decree. Viziers stay: beneath the seat with `moveViziers`, else in their columns.
Steps<ActionPtr> PurgeDecreeActs(ISkerraPlayerProperties* player, bool moveViziers);

}  // namespace game
