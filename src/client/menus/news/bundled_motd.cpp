#include "client/menus/news/bundled_motd.h"

#include <memory>

#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/broadcast_content.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

Steps<Wait> BundledMOTDButton::lookForPanel() {
  const Ref<BroadcastContentProvider> broadcast = Finder::TryFind<BroadcastContentProvider>();
  while (broadcast && !broadcast->InitializedAssets()) co_yield NextFrame{};
  if (!broadcast || !broadcast->BroadcastedAssets()) co_return;
  panel = broadcast->BroadcastedAssets()->Find<Template>("MOTDPromotionPanel");
  button->SetActive(panel != nullptr);
  newPip->SetActive(broadcast->AssetsVersion() != Prefs().CachedMOTDVersion.Get());
}

void BundledMOTDButton::OpenMOTD() {
  if (!panel || !showing.Ended()) return;
  newPip->SetActive(false);
  Prefs().CachedMOTDVersion.Set(Finder::FindOrThrow<BroadcastContentProvider>().AssetsVersion());
  showing = Execute(DisplayKavonPrompt(KavonModalScope::Settings, std::make_shared<BundledMOTDPrompt>(panel)));
}

DESCRIBE_RECORD(BundledMOTDButton, void, MEMBER(button, "button"), MEMBER(newPip, "newPip"),
                OPERATION(OpenMOTD, "OpenMOTD"))
DESCRIBE_RECORD(BundledMOTDRenderer, void, MEMBER(templateContainer, "templateContainer"))

}  // namespace client::menus
