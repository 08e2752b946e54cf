/*
 * Registers the prompt component classes with the scene system in a single call. A behaviour that
 * is added to this folder has to join the list before scenes can contain it.
 */
#include "client/ui/prompts/hardware_back.h"
#include "client/ui/prompts/stock_behaviours.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterPromptBehaviours() {
  components::Register<DismissablePromptBehaviour, BoolResolvablePromptBehaviour, IntResolvablePromptBehaviour,
                       StringResolvablePromptBehaviour, PromptAnims, PromptOptions, PromptTextsBehaviour,
                       TextPromptBehaviour, BackButtonPromptBehaviour, TabulatedPromptPage, PromptTabs,
                       AnimationSignalReceiver, HardwareBackEvents>();
}

}  // namespace client::ui
