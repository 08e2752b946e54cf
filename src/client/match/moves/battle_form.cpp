#include "client/match/moves/battle_form.h"

#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/settings/prefs.h"

namespace client::match {

bool UseQuickBattle() {
  const GameOptionsData& options = KavonMatchHub::Get().Options();
  if (options.IsTutorial()) return false;
  const KavonEntities& entities = MatchEntities();
  const bool fights = entities.Playmat()->GetOne<CombatInfoData>().IsPlayerInBattle(entities.GetActiveLocalPlayerID());
  return options.IsPassAndPlay() || fights ? KavonPrefs().QuickBattle.Get() : true;
}

bool InBattleScene() { return MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle() && !UseQuickBattle(); }

}  // namespace client::match
