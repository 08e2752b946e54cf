/*
 * Asks the match's win condition whether the player has won, and on a win runs its extra actions
 * before the playmat's Winner gets the account ID.
 */
#include "game/rules/check_for_winner.h"

#include "engine/actions/change_attribute.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/scenarios/win_condition.h"

namespace game {

Steps<ActionPtr> CheckForWinner::execute() {
  const auto condition = match.GetWinConditions(player);
  if (!condition->DidWin(player)) co_return;
  co_yield Each(condition->ExtraActions(&player));
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::Winner, player.accountID);
}

}  // namespace game
