/*
 * Makes the faction's price prompt and trade post components available to scenes, then has the
 * faction's own commands registered.
 */
#include "client/match/factions/ebbling/ebbling_commands.h"
#include "client/match/factions/ebbling/prices_prompt.h"
#include "client/match/factions/ebbling/trade_post_renderer.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterEbblingViews() {
  components::Register<EbblingSetPricesPromptBehaviour, TradePostRenderer>();
  RegisterEbblingCommands();
}

}  // namespace client::match
