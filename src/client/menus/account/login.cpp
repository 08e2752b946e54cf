#include "client/menus/account/login.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "client/menus/account/eula.h"
#include "client/menus/account/kavon_login.h"
#include "client/menus/account/login_prompt.h"
#include "client/menus/news/news_button.h"
#include "client/online/account/token_store.h"
#include "client/online/web/notifications.h"
#include "client/online/web/web_request.h"
#include "client/shell/saves/account_utils.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/wait_command.h"
#include "foundation/util/text.h"
#include "platform/net/address.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// In seconds. Nobody needs the notifications to go on, so a slow service doesn't keep the screen covered.
constexpr double patienceForNotifications = 3;

struct LoginFailure {
  int code;
  const char* text;
  bool forgetsCredentials = false;
  // Where there is one, the row is only for answers with this very body.
  std::string_view body;
};

constexpr LoginFailure loginFailures[] = {{401, "dialogmessages.login.errors.upgradeclient", true},
                                          {426, "dialogmessages.login.errors.upgradeclient", true},
                                          {1210000, "dialogmessages.login.errors.upgradeclient"},
                                          {403, "prompt.login.banned", true, R"({"message":"Account is Banned"})"},
                                          {403, "dialogmessages.login.errors.invalidlogin", true},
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

bool waitingForEula() { return AccountUtils::IsLoggedIn() && !Prefs().AcceptedEULA.Get(); }

Steps<Wait> requestEula() {
  const auto agreement = std::make_shared<EulaPrompt>(/*actionRequired=*/true);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, agreement);
  if (!agreement->Result.accepted || !AccountUtils::IsLoggedIn()) {
    AccountUtils::ClearCredentials();
    AccountUtils::ClearProviders();
    co_return;
  }
  Prefs().AcceptedEULA.Set(true);
  Execute(std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = fmt::format("{}/account/v2/setmarketingoptout?accountID={}&receiveMarketingEmails={}",
                                         Prefs().PlatformAuthURL.Get(), EscapeForQuery(TokenStore::Token()->accountID),
                                         TrueOrFalse(agreement->Result.marketingRequested))}));
}

}  // namespace

CommandPtr ShowLoginFailure(const ErrorInfo& error) {
  const LoginFailure* known = std::ranges::find_if(loginFailures, [&](const LoginFailure& row) {
    return row.code == error.Code && (row.body.empty() || row.body == error.Message);
  });
  const bool unexpected = known == std::end(loginFailures);
  if (unexpected) LogError("Got unexpected login failure: {}", error.ToString());
  if (unexpected || known->forgetsCredentials) AccountUtils::ClearCredentials();
  return ShowMessage(unexpected ? "dialogmessages.login.errors.default" : known->text);
}

Steps<Wait> LoginIfNeeded::execute() {
  if (Prefs().PlatformAuthURL.Get().empty()) {
    error = NoServiceSetUp;
    if (!IsAuto) co_yield RequireService(Prefs().PlatformAuthURL);
    co_return;
  }

  co_yield Each(waitForAutomaticLogin());
  if (Prefs().RememberAutoLogin.Get() && !AccountUtils::IsLoggedIn() && !Prefs().RememberedUser.Get().empty())
    co_yield Each(runLogin({Prefs().RememberedUser.Get(), Prefs().RememberedPassword.Get()}));
  if (IsAuto) co_return;

  if (error.Succeeded() && (!AccountUtils::IsLoggedIn() || Prefs().RememberedUser.Get().empty())) {
    const auto asking = std::make_shared<RunLoginPromptFlow>();
    co_yield asking;
    if (!asking->Entered) {
      error = FailureWith(Canceled, "prompts.loginfailure.nocredentials");
      co_return;
    }
    co_yield Each(runLogin(*asking->Entered));
  }
  if (error.Failed()) co_yield ShowLoginFailure(error);
}

CommandPtr LoginIfNeeded::RunningAutomatic(const LoginIfNeeded* butNot) {
  for (const CommandPtr& command : CommandRegistry::GetRunningCommands()) {
    const auto* login = dynamic_cast<const LoginIfNeeded*>(command.get());
    if (login && login != butNot && login->IsAuto) return command;
  }
  return nullptr;
}

Steps<Wait> LoginIfNeeded::waitForAutomaticLogin() {
  const CommandPtr automatic = RunningAutomatic(/*butNot=*/this);
  if (!automatic) co_return;

  // The spinner would lie over the agreement, which nobody could then accept.
  if (!IsAuto)
    co_yield AsCommand(Until{[automatic] { return automatic->Completed() || waitingForEula(); }}) | WaitingForServer();
  co_yield WaitFor(automatic);
}

Steps<Wait> LoginIfNeeded::runLogin(Credentials credentials) {
  AccountUtils::ClearProviders();
  const FailablePtr attempt =
      std::make_shared<KavonLogin>(std::move(credentials)) | (IsAuto ? WithTimeLimit() : WaitingForServer());
  co_yield attempt;
  if (attempt->Status().Failed()) {
    // It may have come half-way.
    AccountUtils::ClearProviders();
    if (!IsAuto) error = attempt->Status();
  }

  if (waitingForEula()) co_yield Each(requestEula());
  if (!AccountUtils::IsLoggedIn()) {
    if (error.Succeeded()) error = FailureWith(EulaNotAccepted, "prompts.loginfailure.eulanotaccepted");
    co_return;
  }

  Execute(LoginOpenOlvybytesPromptRoutine());
  const auto loading = std::make_shared<LoadAsyncData>(std::vector<IAsyncData*>{&Notifications::Find()});
  Execute(loading | (IsAuto ? WithTimeLimit(patienceForNotifications) : WaitingForServer(patienceForNotifications)));
}

}  // namespace client::menus
