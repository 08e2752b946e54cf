#pragma once

#include <optional>
#include <utility>

#include "client/menus/menus.h"
#include "client/online/account/account_provider.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/failable.h"

namespace client::menus {

// Signs the user in if necessary. Flows that need an account run this first:
//
//   Execute(std::make_shared<LoginIfNeeded>() | ThenMaybe([] { return showFriends(); }));
//
// Waits for an automatic login that is still running, tries the remembered credentials, and otherwise asks for some. An
// account that is new on this device has to accept the license agreement. The status is success if the user is signed
// in. Callers needn't report a failure: unless its code is Canceled, the user has already read a message about it.
class LoginIfNeeded final : public IFailable {
 public:
  static constexpr int Canceled = 9191;
  static constexpr int EulaNotAccepted = 101101;

  // With `onlyAuto`, only tries the remembered credentials, and shows no login form, no spinner and no failure.
  explicit LoginIfNeeded(bool onlyAuto = false) : IsAuto(onlyAuto) {}
  // Signs in with these credentials, in place of the current user.
  explicit LoginIfNeeded(Credentials credentials) : IsAuto(false), typed(std::move(credentials)) {}
  // Signs in by running `way` instead of sending credentials. Replaces the current user.
  explicit LoginIfNeeded(FailablePtr way) : IsAuto(false), way(std::move(way)) {}

  const bool IsAuto;

  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;
  Steps<Wait> waitForAutomaticLogin();
  Steps<Wait> ask();
  Steps<Wait> runLogin(FailablePtr login);
  // Lets the user accept the license agreement if necessary, then shows the news and loads the notifications.
  Steps<Wait> finishLogin();

  const std::optional<Credentials> typed;
  const FailablePtr way;
  ErrorInfo error;
};

// Signs in the remembered user, at once if possible. After a failure, tries again while the user is in the menus. Never
// ends.
Steps<Wait> KeepSigningIn();

// Shows a dialog that is useless without a sign-in. If the sign-in is lost, the dialog closes without a result.
Steps<Wait> DisplayWhileSignedIn(PromptPtr prompt);

// Returns whether a sign-in is running that the user has started, as opposed to an automatic one. The user may be
// changing to another account.
bool IsSigningInByHand();

// Tells why a sign-in has failed.
CommandPtr ShowLoginFailure(const ErrorInfo& error);

}  // namespace client::menus
