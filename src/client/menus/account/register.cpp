/*
 * Passes the component types of the account menus to components::Register in a single call.
 */
#include "client/menus/account/account_actions.h"
#include "client/menus/account/account_labels.h"
#include "client/menus/account/change_password.h"
#include "client/menus/account/create_account.h"
#include "client/menus/account/eula.h"
#include "client/menus/account/feedback_form.h"
#include "client/menus/account/login_prompt.h"
#include "client/menus/account/logout.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterAccountScreens() {
  // LogOutConfirmation throws on start if it finds no LogoutEndorser through its object, so scenes
  // that use the first need the second as well.
  components::Register<LoginPromptBehaviour, ForgotPasswordPromptBehaviour, CreateAccountPromptBehaviour,
                       EulaPromptBehaviour, ChangePasswordPromptBehaviour, AccountActionsPromptBehaviour,
                       FeedbackPromptBehaviour, LoggedInUserLabel, LoginButtonLocalizer, LogoutEndorser,
                       LogOutConfirmation>();
}

}  // namespace client::menus
