/*
 * Asks whether to delete the stored data and, after a yes, runs CleanupInstall.
 */
#include "framework/menus/home/options.h"

#include "client/shell/prompts/display_prompt.h"
#include "foundation/commands/command_util.h"
#include "framework/menus/start/cleanup_install.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

Steps<Wait> askToRemoveEverything() {
  // The question names the persistent folder, so that the user sees what is at stake.
  const LocalizedString message("framework.options.remove.question", {Device::Main().persistentFolder.string()});
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(message, "framework.options.remove");
  question->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  // Result is read only after the prompt has been waited for; without a yes, nothing happens.
  if (question->Result) co_yield std::make_shared<CleanupInstall>();
}

}  // namespace

void OptionsMenuRenderer::RemoveEverything() {
  // Ignores clicks while an earlier question or cleanup is still running.
  if (asking.Ended()) asking = Execute(askToRemoveEverything());
}

DESCRIBE_RECORD(OptionsMenuRenderer, DialogRenderer, OPERATION(RemoveEverything, "RemoveEverything"))

}  // namespace framework::menus
