/*
 * Registers the shop's components, so that their types are known to the component system.
 */
#include "client/match/shop/shop.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterShop() {
  components::Register<ShopButton, ShopPromptBehaviour, CoopRulesRenderer, ChallengeRulesRenderer, ChallengeButton>();
}

}  // namespace client::match
