/*
 * Connects a menu's button to a panel from the published assets. lookForPanel() waits for the
 * assets and keeps the template in `panel`; until then, OpenMOTD() does nothing. The two also meet
 * in the preference CachedMOTDVersion: OpenMOTD() writes the current version there, and the
 * routine that still waits in lookForPanel() notices this and hides `newPip`.
 */
#include "client/menus/news/bundled_motd.h"

#include <memory>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/broadcast_content.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

Steps<Wait> BundledMOTDButton::lookForPanel() {
  const Ref<BroadcastContentProvider> broadcast = Finder::TryFind<BroadcastContentProvider>();
  // The panel's texts are published separately, so this waits for them, too.
  while (broadcast && !(broadcast->InitializedAssets() && broadcast->InitializedLoc())) co_yield NextFrame{};
  if (!broadcast || !broadcast->BroadcastedAssets()) co_return;
  panel = broadcast->BroadcastedAssets()->Find<Template>(templateName);
  if (button) button->SetActive(panel != nullptr);
  if (!panel || !newPip) co_return;
  // Keeps the version as it is now, but reads the preference again at each call. So the wait below
  // also ends when another BundledMOTDButton opens its panel.
  const auto isNew = [version = broadcast->AssetsVersion()] { return version != Prefs().CachedMOTDVersion.Get(); };
  newPip->SetActive(isNew());
  co_yield Until{[isNew] { return !isNew(); }};
  newPip->SetActive(false);
}

void BundledMOTDButton::OpenMOTD() {
  // A click while the prompt is still open is ignored, so the panel can't be stacked.
  if (!panel || !showing.Ended()) return;
  Prefs().CachedMOTDVersion.Set(Finder::FindOrThrow<BroadcastContentProvider>().AssetsVersion());
  showing =
      Execute(DisplayKavonPrompt(KavonModalScope::Settings, std::make_shared<BundledMOTDPrompt>(panel, titleKey)));
}

BundledMOTDPrompt::BundledMOTDPrompt(TemplatePtr panel, std::string_view titleKey) : Panel(std::move(panel)) {
  PromptData = Compose(BasicName(L::LT(titleKey)));
}

DESCRIBE_RECORD(BundledMOTDButton, void, MEMBER(templateName, "templateName"), MEMBER(titleKey, "titleKey"),
                MEMBER(button, "button"), MEMBER(newPip, "newPip"), OPERATION(OpenMOTD, "OpenMOTD"))
DESCRIBE_RECORD(BundledMOTDRenderer, void, MEMBER(templateContainer, "templateContainer"))

}  // namespace client::menus
