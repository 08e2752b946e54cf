/*
 * Works out how the running battle is shown from the playmat's combat data, the accounts played at
 * this device and a preference, reading all of them anew on each call.
 */
#include "client/match/moves/battle_form.h"

#include <algorithm>

#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "client/shell/settings/prefs.h"

namespace client::match {

bool FightsHere() {
  const KavonEntities& entities = MatchEntities();
  const auto& battle = entities.Playmat()->GetOne<CombatInfoData>();
  return std::ranges::any_of(entities.AllPlayers(), [&](const EntityComponent* player) {
    return IsPlayedHere(player->OwningPlayerID()) && battle.IsPlayerInBattle(player->OwningPlayerID());
  });
}

bool UseQuickBattle() {
  // Comes first, so a lesson keeps the scene even if nobody here fights or the preference asks for
  // the window.
  if (KavonMatchHub::Get().Options().IsTutorial()) return false;
  return FightsHere() ? KavonPrefs().QuickBattle.Get() : true;
}

bool InBattleScene() { return MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle() && !UseQuickBattle(); }

}  // namespace client::match
