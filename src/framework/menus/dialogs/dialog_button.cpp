/*
 * Sends the user from the dialog around a button to the dialog named in `dialog`, with a stop at
 * LoginForm if an account is needed.
 */
#include "framework/menus/dialogs/dialog_button.h"

#include "client/core/scene/or_throw.h"
#include "framework/menus/dialogs/flow_dialog.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace framework::menus {

void DialogButton::onAwake() {
  clicks = OrThrow(Object().Find<Button>()).OnClick.Listen([this] { open(); });
}

void DialogButton::open() const {
  auto& here = OrThrow(Object().FindAbove<DialogRenderer>());
  // Both lookups come before Goto(), so if one throws, the current dialog is still in place.
  DialogRenderer& there = OrThrow(Finder::FindOrThrow<DialogRendererStack>().Named(dialog));
  needsAccount ? void(here.Goto<LoginForm>().ThenContinueTo(there)) : here.Goto(there);
}

DESCRIBE_RECORD(DialogButton, void, MEMBER(dialog, "dialog"), MEMBER(needsAccount, "needsAccount"))

}  // namespace framework::menus
