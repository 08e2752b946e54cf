/*
 * Runs the account menu as a coroutine: it shows the prompt, waits for a result, and carries out
 * the chosen action. A `break` leaves only the switch, so the loop then shows the menu again with
 * a new prompt. The flow ends on dismissal, after a completed logout, or after the sign-in with
 * another account.
 */
#include "client/menus/account/account_actions.h"

#include <memory>

#include "client/menus/account/change_password.h"
#include "client/menus/account/login.h"
#include "client/menus/account/login_prompt.h"
#include "client/menus/account/logout.h"
#include "client/online/account/login_prefs.h"
#include "client/shell/prompts/display_prompt.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

Steps<Wait> RunAccountActionsFlow() {
  if (AccountProvider::Find().State() == SignInState::Out) {
    co_yield std::make_shared<LoginIfNeeded>();
    co_return;
  }
  while (true) {
    const auto actions = std::make_shared<AccountActionsPrompt>();
    actions->PromptData = Titled("account.title");
    co_yield DisplayKavonPrompt(KavonModalScope::Settings, actions);

    switch (actions->Result) {
      case AccountActionsPromptResult::Dismiss:
        co_return;
      case AccountActionsPromptResult::Logout:
        co_yield Each(Logout());
        // The user may still be signed in after Logout, and then gets the menu again.
        if (AccountProvider::Find().State() == SignInState::Out) co_return;
        break;
      case AccountActionsPromptResult::ChangePassword:
        co_yield std::make_shared<LoginIfNeeded>() | ThenMaybe(RunChangePasswordFlow);
        break;
      case AccountActionsPromptResult::ChangeAccount: {
        const auto leaving = std::make_shared<LogoutRequest>();
        leaving->isChange = true;
        co_yield Finder::FindOrThrow<LogoutEndorser>().Endorse(leaving);
        // The endorser is asked before the login prompt appears, so a user who may not leave
        // doesn't type credentials in vain.
        if (leaving->Denied) break;
        const auto asking =
            std::make_shared<RunLoginPromptFlow>(LoginPrefs().RememberedUser.Get(), /*wantsAnother=*/true);
        co_yield asking;
        if (!asking->Entered) break;
        co_yield std::make_shared<LoginIfNeeded>(*asking->Entered);
        co_return;
      }
    }
  }
}

void AccountActionsPromptBehaviour::onUpdate() {
  // Only Out closes the prompt, not Running. The flow treats this result like a dismissal by the
  // user and ends.
  if (AccountProvider::Find().State() == SignInState::Out) Event_Resolve(AccountActionsPromptResult::Dismiss);
}

DESCRIBE_RECORD(AccountActionsPromptBehaviour, void, OPERATION(Event_Resolve, "Event_Resolve"))

}  // namespace client::menus
