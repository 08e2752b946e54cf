#pragma once

#include <utility>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/template.h"

// A panel that the operator has made and published among the broadcast assets, as "motdpromotionpanel.json".
namespace client::menus {

// Shows its button where there is such a panel, and marks it until this version of the assets has been opened.
class BundledMOTDButton final : public Component {
 public:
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
  explicit BundledMOTDPrompt(TemplatePtr panel) : Panel(std::move(panel)) {}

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
