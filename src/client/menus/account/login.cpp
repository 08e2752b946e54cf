#include "client/menus/account/login.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/menus/account/after_login.h"
#include "client/menus/account/eula.h"
#include "client/menus/account/login_prompt.h"
#include "client/menus/news/news_button.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/web/notifications.h"
#include "client/online/web/web_request.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/wait_command.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/net/address.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// In seconds. The user can go on without the notifications, so a slow service covers the screen only for this long.
constexpr double patienceForNotifications = 3;

struct LoginFailure {
  int code;
  const char* text;
  // If this isn't empty, `text` is only for answers of the service with exactly this body.
  std::string_view body;
};

constexpr char wrongCredentials[] = "dialogmessages.login.errors.invalidlogin";

constexpr LoginFailure loginFailures[] = {{401, "dialogmessages.login.errors.upgradeclient"},
                                          {426, "dialogmessages.login.errors.upgradeclient"},
                                          {1210000, "dialogmessages.login.errors.upgradeclient"},
                                          {403, "prompt.login.banned", R"({"message":"Account is Banned"})"},
                                          {403, wrongCredentials},
                                          {404, "dialogmessages.login.errors.couldnotconnect"},
                                          {503, "dialogmessages.login.errors.couldnotconnect"},
                                          {1111001, "dialogmessages.login.errors.couldnotconnect"},
                                          {LoginIfNeeded::EulaNotAccepted, "prompts.loginfailure.eulanotaccepted"},
                                          {KvlWebRequestCommand::NetworkError, "network.checkConnection"},
                                          {1010000, "dialogmessages.login.errors.gatewaydown"},
                                          {1010010, "dialogmessages.login.errors.ipbanned"},
                                          {1010020, "dialogmessages.login.errors.maintenance"},
                                          {1010030, "dialogmessages.login.errors.maintenance"},
                                          {1010040, "dialogmessages.login.errors.serverfull"}};

const LoginFailure* knownFailure(const ErrorInfo& error) {
  const LoginFailure* known = std::ranges::find_if(loginFailures, [&](const LoginFailure& row) {
    return row.code == error.Code && (row.body.empty() || row.body == error.Message);
  });
  return known != std::end(loginFailures) ? known : nullptr;
}

// The pause between two automatic sign-ins, in seconds. It grows while the service doesn't answer.
constexpr double shortestPause = 5, longestPause = 60;

SignInState state() { return AccountProvider::Find().State(); }
bool waitingForEula() { return state() == SignInState::In && !LoginPrefs().AcceptedEULA.Get(); }

// Asks the user to accept the license agreement. If the sign-in is lost meanwhile, closes the dialog and sets `isLost`.
Steps<Wait> requestEula(std::shared_ptr<bool> isLost) {
  const std::string scene = Scenes::Main().Active().Name();
  const auto agreement = std::make_shared<EulaPrompt>(/*actionRequired=*/true);
  co_yield Each(DisplayWhileSignedIn(agreement));
  if ((*isLost = state() == SignInState::Out)) co_return;
  // If the dialog was closed by a change of the scene, the user hasn't declined the agreement.
  if (!agreement->Result.accepted && Scenes::Main().Active().Name() != scene) co_return;
  if (!agreement->Result.accepted || state() != SignInState::In) {
    AccountProvider::Find().Out();
    AccountProvider::Find().Forget();
    co_return;
  }
  LoginPrefs().AcceptedEULA.Set(true);
  Execute(std::make_shared<KvlWebRequestCommand>(HttpRequest{
      .address = fmt::format("{}/account/v2/setmarketingoptout?accountID={}&receiveMarketingEmails={}",
                             LoginPrefs().PlatformAuthURL.Get(), EscapeForQuery(AccountProvider::LocalAccountID()),
                             TrueOrFalse(agreement->Result.marketingRequested))}));
}

// Exists while a sign-in is running that the user has started.
std::weak_ptr<void> loginByHand;

bool maySignInByItself() { return state() == SignInState::Running && Whereabouts::InMenus() && loginByHand.expired(); }

}  // namespace

Steps<Wait> KeepSigningIn() {
  for (double pause = 0;;) {
    const bool isOnline = Device::Main().Network() != Reachability::None;
    if (isOnline) co_yield std::make_shared<LoginIfNeeded>(/*onlyAuto=*/true);
    const bool isUnanswered = isOnline && state() == SignInState::Running;
    pause = isUnanswered ? std::clamp(pause * 2, shortestPause, longestPause) : shortestPause;
    do {
      co_yield Until{maySignInByItself};
      co_yield RealSeconds{pause};
    } while (!maySignInByItself());
  }
}

Steps<Wait> DisplayWhileSignedIn(PromptPtr prompt) {
  const CommandPtr display = DisplayKavonPrompt(KavonModalScope::MenusModals, std::move(prompt));
  while (state() != SignInState::Out && display->Step()) co_yield display->Current();
}

bool IsSigningInByHand() { return !loginByHand.expired(); }

CommandPtr ShowLoginFailure(const ErrorInfo& error) {
  if (const LoginFailure* known = knownFailure(error)) return ShowMessage(known->text);
  LogError("Got unexpected login failure: {}", error.ToString());
  return ShowMessage("dialogmessages.login.errors.default");
}

Steps<Wait> LoginIfNeeded::execute() {
  if (LoginPrefs().PlatformAuthURL.Get().empty()) {
    error = NoServiceSetUp;
    if (!IsAuto) co_yield RequireService(LoginPrefs().PlatformAuthURL);
    co_return;
  }

  const auto byHand = IsAuto ? nullptr : std::make_shared<bool>();
  if (byHand) loginByHand = byHand;
  co_yield Each(waitForAutomaticLogin());
  AccountProvider& accounts = AccountProvider::Find();
  if (IsAuto) accounts.Automatic = shared_from_this();
  if (way)
    co_yield Each(runLogin(way));
  else if (typed)
    co_yield Each(runLogin(accounts.In(*typed)));
  else if (state() != SignInState::In && accounts.CanResumeSignIn())
    co_yield Each(runLogin(accounts.ResumeSignIn()));
  if (IsAuto) co_return;

  if (error.Succeeded() && state() != SignInState::In) co_yield Each(ask());
  if (error.Succeeded() && waitingForEula()) co_yield Each(finishLogin());
  if (error.Failed() && error.Code != Canceled) co_yield ShowLoginFailure(error);
}

// Asks for credentials and signs in with them. If the password was wrong, or if the service didn't respond, the form
// appears again with the typed address.
Steps<Wait> LoginIfNeeded::ask() {
  std::string address = LoginPrefs().RememberedUser.Get();
  while (true) {
    const auto asking = std::make_shared<RunLoginPromptFlow>(address);
    co_yield asking;
    if (!asking->Entered) {
      // A user who is signed out and closes this form wants to play without signing in. So the menus no longer remind
      // them that they are signed out.
      if (state() == SignInState::Out) {
        AccountProvider::Find().Forget(/*butName=*/true);
        LoginPrefs().StaysSignedOut.Set(true);
      }
      error = FailureWith(Canceled, "prompts.loginfailure.nocredentials");
      co_return;
    }
    co_yield Each(runLogin(AccountProvider::Find().In(*asking->Entered)));
    const LoginFailure* known = error.Failed() ? knownFailure(error) : nullptr;
    const bool isUnanswered = error.Code == KvlWebRequestCommand::NetworkError || TimedOut(error);
    const bool mayTryAgain = isUnanswered || (known && std::string_view(known->text) == wrongCredentials);
    if (!mayTryAgain || state() == SignInState::In) co_return;
    co_yield ShowLoginFailure(std::exchange(error, {}));
    address = asking->Entered->Username;
  }
}

Steps<Wait> LoginIfNeeded::waitForAutomaticLogin() {
  const CommandPtr automatic = AccountProvider::Find().Automatic;
  // If the user has signed out meanwhile, the automatic login has no effect.
  if (!automatic || automatic->Completed() || state() == SignInState::Out) co_return;
  // The spinner ends when the service has answered. Otherwise it would cover the license agreement.
  if (!IsAuto) co_yield AsCommand(While{[] { return AccountProvider::Find().AwaitsAnswer(); }}) | WaitingForServer();
  co_yield WaitFor(automatic);
}

Steps<Wait> LoginIfNeeded::runLogin(FailablePtr login) {
  const FailablePtr attempt = login | (IsAuto ? WithTimeLimit() : WaitingForServer());
  co_yield attempt;
  if (attempt->Status().Failed()) {
    LogInfo("The sign-in has failed: {}", attempt->Status().ToString());
    if (!IsAuto) error = attempt->Status();
    co_return;
  }
  if (state() != SignInState::In) co_return;
  TellServicesOfLogin();
  co_yield Each(finishLogin());
}

Steps<Wait> LoginIfNeeded::finishLogin() {
  const auto isLost = std::make_shared<bool>(false);
  if (waitingForEula()) co_yield Each(requestEula(isLost));
  if (state() != SignInState::In && !*isLost) {
    error = FailureWith(EulaNotAccepted, "prompts.loginfailure.eulanotaccepted");
    co_return;
  }
  if (*isLost || waitingForEula()) {
    error = Canceled;
    co_return;
  }

  Execute(LoginOpenOlvybytesPromptRoutine());
  const auto loading = std::make_shared<LoadAsyncData>(std::vector<IAsyncData*>{&Notifications::Find()});
  Execute(loading | (IsAuto ? WithTimeLimit(patienceForNotifications) : WaitingForServer(patienceForNotifications)));
}

}  // namespace client::menus
