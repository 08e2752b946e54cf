/*
 * Registers the prompter as a component, so that scenes can use it.
 */
#include "client/shell/prompts/prompter.h"
#include "platform/scene/components.h"

namespace client::shell {

void RegisterPrompters() { components::Register<KavonGenericPrompter>(); }

}  // namespace client::shell
