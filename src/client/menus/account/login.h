#pragma once

#include <optional>
#include <utility>

#include "client/menus/menus.h"
#include "client/online/account/account_provider.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/failable.h"

namespace client::menus {

// What every online flow runs first:
//
//   Execute(std::make_shared<LoginIfNeeded>() | ThenMaybe([] { return showFriends(); }));
//
// It waits for an automatic login that is under way, tries the credentials that are remembered, and otherwise asks for
// some. A new account has to accept the licence agreement. The status is success when the person is signed in. They
// have been told of any failure but their own cancelling; so also that no service is set up.
class LoginIfNeeded final : public IFailable {
 public:
  static constexpr int Canceled = 9191;
  static constexpr int EulaNotAccepted = 101101;

  // With `onlyAuto` it tries what is remembered, and shows neither form, nor spinner, nor failure.
  explicit LoginIfNeeded(bool onlyAuto = false) : IsAuto(onlyAuto) {}
  // In the place of whoever is signed in.
  explicit LoginIfNeeded(Credentials credentials) : IsAuto(false), typed(std::move(credentials)) {}
  // The same by a way of the program's own, which signs in.
  explicit LoginIfNeeded(FailablePtr way) : IsAuto(false), way(std::move(way)) {}

  const bool IsAuto;

  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;
  Steps<Wait> waitForAutomaticLogin();
  Steps<Wait> ask();
  Steps<Wait> runLogin(FailablePtr login);
  // Has the agreement accepted, and brings the news and the notifications.
  Steps<Wait> finishLogin();

  const std::optional<Credentials> typed;
  const FailablePtr way;
  ErrorInfo error;
};

// Signs in whoever is remembered whenever that is possible: at once, and after a failure as soon as a service answers
// while the user is in the menus. It never ends.
Steps<Wait> KeepSigningIn();

// Shows a dialog that is of no use without a sign-in. When that is lost, it goes, unanswered.
Steps<Wait> DisplayWhileSignedIn(PromptPtr prompt);

// Whether the user is about to sign in, also in the place of somebody else.
bool IsSigningInByHand();

// Tells why a sign-in has failed.
CommandPtr ShowLoginFailure(const ErrorInfo& error);

}  // namespace client::menus
