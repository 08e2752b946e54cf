#include "game/register.h"

#include "engine/register.h"
#include "foundation/json/json.h"
#include "game/records/game_messages.h"

namespace game {

void RegisterGame() {
  RegisterEngine();
  // records
  classes::Register<EbblingPricesRequired, ChosenEbblingPrices, GameResults>();
  classes::Register<CameraMoved, KavonPlayFX, KavonBattlePlayFX, RevealHand, MarkForOutrage, DecreeAssignedTo>();
}

}  // namespace game
