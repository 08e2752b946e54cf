/*
 * Waits in a routine until the broadcast assets and texts are ready, then adds one template from
 * those assets to the scene.
 */
#include "framework/menus/news/bundle_template.h"

#include "client/shell/service/broadcast_content.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::menus {

Steps<Wait> BundleTemplateLoader::load() {
  // The reference is tested again after each frame. If it has become empty, the wait ends and
  // nothing is instantiated.
  const Ref<BroadcastContentProvider> broadcast = &Finder::FindOrThrow<BroadcastContentProvider>();
  // Wait for the broadcast texts as well, because the template's texts are among them.
  while (broadcast && !(broadcast->InitializedAssets() && broadcast->InitializedLoc())) co_yield NextFrame{};
  const Bundle* bundle = broadcast ? broadcast->BroadcastedAssets() : nullptr;
  const TemplatePtr found = bundle ? bundle->Find<Template>(bundleTemplateName) : nullptr;
  // Having no bundle is normal and stays silent. Only a bundle that lacks the named template gets
  // a warning.
  if (found)
    found->Instantiate(templateContainer ? templateContainer.Get() : &Object());
  else if (bundle)
    LogWarning("The broadcast assets have no template {}.", bundleTemplateName);
}

DESCRIBE_RECORD(BundleTemplateLoader, void, MEMBER(bundleTemplateName, "bundleTemplateName"),
                MEMBER(templateContainer, "templateContainer"))

}  // namespace framework::menus
