/*
 * Sets up the license prompt and turns its two toggles into an EulaAnswer. When no action is
 * required, the toggles and the button are hidden, so the prompt can only be read and dismissed.
 */
#include "client/menus/account/eula.h"

#include "client/menus/account/form.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/toggle.h"

namespace client::menus {

// Sets the title here, so callers needn't do it.
EulaPrompt::EulaPrompt(bool actionRequired) : ActionRequired(actionRequired) { PromptData = Titled("eula.title"); }

void EulaPromptBehaviour::initialize() {
  acceptTerms->SetOnQuietly(false);
  requestMarketing->SetOnQuietly(false);
  togglesParent->SetActive(Prompt()->ActionRequired);
  proceedWithRequirementsButton->SetInteractable(false);
  proceedWithRequirementsButton->Object().SetActive(Prompt()->ActionRequired);
}

void EulaPromptBehaviour::Event_AcceptTerms() {
  // A prompt that is already resolved keeps its first answer. Acceptance is read from the toggle,
  // not inferred from the press.
  if (!Prompt()->Resolved() && proceedWithRequirementsButton->Interactable())
    Prompt()->Resolve({acceptTerms->IsOn(), requestMarketing->IsOn()});
}

DESCRIBE_RECORD(EulaPromptBehaviour, void, MEMBER(proceedWithRequirementsButton, "proceedWithRequirementsButton"),
                MEMBER(togglesParent, "togglesParent"), MEMBER(acceptTerms, "acceptTerms"),
                MEMBER(requestMarketing, "requestMarketing"), OPERATION(Event_AcceptTerms, "Event_AcceptTerms"))

}  // namespace client::menus
