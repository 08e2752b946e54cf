/*
 * Signs in with a username and password, then moves the program over to the account that the
 * answer names. The authentication leaves its token in `PlatformProvider`, and everything after it
 * works from that token. A failed status or an invalid token ends the command before the account
 * is switched. After that point `error` no longer changes: the remaining requests are started with
 * `Execute` and not waited for, so their failures don't reach `Status()`.
 */
#include "client/menus/account/kavon_login.h"

#include <stdexcept>
#include <string>

#include "client/core/app/device_identifier.h"
#include "client/core/localization/text_localization.h"
#include "client/menus/account/push_registration.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/token_requests.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/scoreboard_events.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/challenges/offline_challenges.h"
#include "client/shell/saves/account_utils.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/wait_command.h"
#include "platform/device/device.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// "1234" of "Ann+1234".
std::string friendCodeOf(const PlatformToken& token) { return token.Username().substr(token.ScreenName().size() + 1); }

// Takes the account's ID and names from the token, so the event describes the account that has
// just signed in, whatever the prefs hold. For the username "Ann+1234", it logs the screen name
// "Ann" and the ID "1234".
void reportLogin(const PlatformToken& token) {
  const DeviceFacts& facts = Device::Main().facts;
  AnalyticsManager::Log<ClientAnalyticsMessage>("AccountLogin",
                                                Value::Map{{"account_id", token.accountID},
                                                           {"screenName", token.ScreenName()},
                                                           {"screenName_id", friendCodeOf(token)},
                                                           {"occured", Clock::Main().LocalMilliseconds()},
                                                           {"environment", Prefs().Environment.Get()},
                                                           {"device_id", DeviceUniqueIdentifier::ID()},
                                                           {"device_type", facts.type},
                                                           {"client_platform", facts.platform},
                                                           {"client_version", ClientVersion::Main().Version},
                                                           {"locale", TextLocalization::SystemLocale()}});
}

}  // namespace

Steps<Wait> KavonLogin::execute() {
  // Without this, a token left by an earlier sign-in could pass the check below although this one
  // brought none.
  PlatformProvider::ClearToken();
  const auto authentication = std::make_shared<AuthenticatePlatformNoSession>(
      Prefs().PlatformAuthURL.Get() + "/account/v2/userpassauth", credentials.Username, credentials.Password);
  co_yield Each(StepsOf(authentication));

  const PlatformTokenPtr token = PlatformProvider::Token();
  error = authentication->Status();
  // A request can succeed and still leave no usable token. That has to count as a failure, because
  // the code below dereferences the token.
  if (error.Succeeded() && !IsValid(token)) error = std::make_exception_ptr(std::runtime_error("Could not get token"));
  if (error.Failed()) {
    LogInfo("AuthenticatePlatformNoSession failed: {}", error.ToString());
    Prefs().RememberAutoLogin.Set(false);
    co_return;
  }

  const std::string game(KavonConstants::PlatformClient);
  // From here on the order matters: the account is switched first, so that the prefs read and the
  // requests started below belong to the new one.
  const SerializableAccount account = ToSerializableAccount(*token);
  AccountProvider::Find().Initialize(account);
  OfflineChallenges::Get().SwitchAccount(account.accountID);
  // An empty setting means no socket. "Kavon" is appended without a separator, so the setting has
  // to bring its own: "host/" gives "host/Kavon".
  if (const std::string social = Prefs().SocialService.Get(); !social.empty())
    Execute(std::make_shared<ConnectPlatformSocket>(social + "Kavon", ClientVersion::Main().Client));
  Execute(std::make_shared<RecordScoreboardEvent>("install", 100, Prefs().LastAccount.Get(),
                                                  Prefs().PlatformScoreboardURL.Get(), game, /*flushWhenDone=*/true));

  // Has to follow `SwitchAccount`, or the progress would be fetched for the previous account.
  Execute(OfflineChallenges::Get().FetchProgress());
  reportLogin(*token);
  Execute(std::make_shared<RegisterForGCMPushNotificationsCommand>(Prefs().NotificationURL.Get(), game));
  Prefs().SelectedTray.Set(Prefs().GetLastAccountInt("SelectedTray", -1));
  // Reached only after a successful sign-in, so rejected credentials are never saved here.
  AccountUtils::SaveCredentials(credentials.Username, credentials.Password, token->ScreenName(), friendCodeOf(*token));
}

}  // namespace client::menus
