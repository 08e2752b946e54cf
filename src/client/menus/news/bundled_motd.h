#pragma once

#include <string>
#include <string_view>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/template.h"

// Panels that the operator has made and published among the broadcast assets, such as "motdpromotionpanel.json".
namespace client::menus {

// Shows its button where there is such a panel, and marks it until a panel of these assets has been opened, by
// whichever button. Without a button of its own it only marks the way there.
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
