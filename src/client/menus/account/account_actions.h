#pragma once

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/util/enum_names.h"

namespace client::menus {

// Runs when the user presses the button "Account". A user who is signed out is asked to sign in. Any other may change
// the password, change the account, or sign out.
Steps<Wait> RunAccountActionsFlow();

VORN_ENUM(AccountActionsPromptResult, Dismiss, ChangeAccount, ChangePassword, Logout);

struct AccountActionsPrompt final : ResolvablePrompt<AccountActionsPromptResult> {
  void Dismiss() override { Resolve(AccountActionsPromptResult::Dismiss); }
};

// Closes by itself if the sign-in is lost meanwhile, because then there is nothing left to choose.
class AccountActionsPromptBehaviour final : public ResolvablePromptBehaviour<AccountActionsPromptResult> {
 public:
  RECORD(AccountActionsPromptBehaviour);

 private:
  void onUpdate() override;
};

}  // namespace client::menus
