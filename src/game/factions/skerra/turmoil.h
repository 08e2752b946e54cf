#pragma once

#include <optional>

#include "foundation/localization/localizable_text.h"
#include "game/factions/skerra/skerra_action.h"
#include "game/rules/kavon_game_log.h"

namespace game {

// Why a column of the decree can't be resolved, for the player and for the log.
struct TurmoilContext {
  std::string prompt;
  TextVariables variables;
  std::optional<KavonGameLog> log;
};
// Returns why the column can't be resolved. `brokenSuit` is the suit of the first card that was left in it.
TurmoilContext ProvideTurmoilContext(SkerraDynastiesPlayer& player, DecreeTypes column, Suits brokenSuit);

// Carries out the turmoil. The player loses one point for each bird card in the decree. Then the leader and all cards
// of the decree except the viziers are discarded, and the player chooses a new leader.
class TurmoilResolution : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> collapse();
};

// Takes one point from the player for each of `birds` bird cards. The points are taken one at a time, and never fall
// below 0. A player who has activated a dominance card can't score points any more, but still loses them here. The
// automated decree faction uses this function, too.
Steps<ActionPtr> TickDownLostVP(KavonPlayerEntity* player, int birds);
// Discards the decree except the vizier cards. With `moveViziers`, these become children of the player entity;
// otherwise they stay in their columns. The automated decree faction uses this, too.
Steps<ActionPtr> PurgeDecreeActs(ISkerraPlayerProperties* player, bool moveViziers);

}  // namespace game
