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

// The licence agreement: to accept, or only to read. To dismiss it is to decline.
struct EulaPrompt final : ResolvablePrompt<EulaAnswer> {
  explicit EulaPrompt(bool actionRequired);
  void Dismiss() override { Resolve({}); }

  const bool ActionRequired;
};

// The button starts switched off: the template decides what lets the person go on.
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
