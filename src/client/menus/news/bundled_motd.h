#pragma once

#include <string>
#include <string_view>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/template.h"

// Panels that the operator of the services has made, such as "motdpromotionpanel.json". BroadcastContentProvider
// fetches them.
namespace client::menus {

// Shows `button` if the panel `templateName` was published. Also shows `newPip`, which marks the panel as new. When the
// user opens a panel, `newPip` disappears until the operator publishes another version of the assets. `button` may be
// null: the landing menu has only a `newPip`, to show that there is a new panel on another screen.
class BundledMOTDButton final : public Component {
 public:
  std::string templateName = "MOTDPromotionPanel";
  // The panel's title.
  std::string titleKey = "news.featured";
  Ref<SceneObject> button, newPip;

  void OpenMOTD();

  RECORD(BundledMOTDButton);

 private:
  void onStart() override { Start(lookForPanel()); }
  Steps<Wait> lookForPanel();

  TemplatePtr panel;
  RoutineHandle showing;
};

struct BundledMOTDPrompt final : DismissablePrompt {
  BundledMOTDPrompt(TemplatePtr panel, std::string_view titleKey);

  const TemplatePtr Panel;
};

class BundledMOTDRenderer final : public PromptBehaviour<BundledMOTDPrompt> {
 public:
  Ref<SceneObject> templateContainer;

  RECORD(BundledMOTDRenderer);

 private:
  void initialize() override { Prompt()->Panel->Instantiate(templateContainer.Get()); }
};

}  // namespace client::menus
