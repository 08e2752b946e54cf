/*
 * Registers the component classes that selection_behaviours.h declares: the two that derive from
 * EntitiesPromptBehaviour, and also that base itself.
 */
#include "client/match/prompts/selection_behaviours.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterMatchPrompts() {
  components::Register<SelectionPromptBehaviour, EntitiesPromptBehaviour, SelectCardPromptBehaviour,
                       MultiEntitySelectPromptBehaviour, SelectIntegerForEntityPromptBehaviour,
                       EntityPositionPromptBehaviour>();
}

}  // namespace client::match
