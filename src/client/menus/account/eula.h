#pragma once

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Button;
class Toggle;
}  // namespace platform

namespace client::menus {

struct EulaAnswer {
  bool accepted = false;
  bool marketingRequested = false;
};

// Shows the license agreement, to be accepted if `actionRequired`, else only to be read. Dismissing the prompt declines
// it.
struct EulaPrompt final : ResolvablePrompt<EulaAnswer> {
  explicit EulaPrompt(bool actionRequired);
  void Dismiss() override { Resolve({}); }

  const bool ActionRequired;
};

// `proceedWithRequirementsButton` starts disabled. The template of the prompt decides what enables it.
class EulaPromptBehaviour final : public PromptBehaviour<EulaPrompt> {
 public:
  Ref<Button> proceedWithRequirementsButton;
  Ref<SceneObject> togglesParent;
  Ref<Toggle> acceptTerms, requestMarketing;

  void Event_AcceptTerms();

  RECORD(EulaPromptBehaviour);

 private:
  void initialize() override;
};

}  // namespace client::menus
