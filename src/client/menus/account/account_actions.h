#pragma once

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/util/enum_names.h"

namespace client::menus {

// What the button "Account" does. One who is signed out is asked to sign in. One who is signed in may change the
// password, change the account, or sign out.
Steps<Wait> RunAccountActionsFlow();

VORN_ENUM(AccountActionsPromptResult, Dismiss, ChangeAccount, ChangePassword, Logout);

struct AccountActionsPrompt final : ResolvablePrompt<AccountActionsPromptResult> {
  void Dismiss() override { Resolve(AccountActionsPromptResult::Dismiss); }
};

// It goes when the service no longer knows the user: then there is nothing left to choose.
class AccountActionsPromptBehaviour final : public ResolvablePromptBehaviour<AccountActionsPromptResult> {
 public:
  RECORD(AccountActionsPromptBehaviour);

 private:
  void onUpdate() override;
};

}  // namespace client::menus
