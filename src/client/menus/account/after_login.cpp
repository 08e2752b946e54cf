/*
 * Passes a fresh sign-in on to the challenges, the social service, the scoreboard, the analytics
 * and the push notifications. TellServicesOfLogin runs on the caller's stack and starts each
 * command with Execute, so it returns while they may still be running. It needs a signed-in user,
 * because it dereferences the current token.
 */
#include "client/menus/account/after_login.h"

#include <memory>
#include <string>

#include "client/core/app/device_identifier.h"
#include "client/core/localization/text_localization.h"
#include "client/menus/account/push_registration.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/scoreboard_events.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "platform/device/device.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

// Takes the token by reference, so the caller must have checked that there is one. The device,
// client and environment values are read at the moment of the call.
void reportLogin(const PlatformToken& token) {
  const DeviceFacts& facts = Device::Main().facts;
  AnalyticsManager::Log<ClientAnalyticsMessage>("AccountLogin",
                                                Value::Map{{"account_id", token.accountID},
                                                           {"screenName", token.ScreenName()},
                                                           {"screenName_id", token.FriendCode()},
                                                           {"occured", Clock::Main().LocalMilliseconds()},
                                                           {"environment", Prefs().Environment.Get()},
                                                           {"device_id", DeviceUniqueIdentifier::ID()},
                                                           {"device_type", facts.type},
                                                           {"client_platform", facts.platform},
                                                           {"client_version", ClientVersion::Main().Version},
                                                           {"locale", TextLocalization::SystemLocale()}});
}

}  // namespace

void TellServicesOfLogin() {
  const std::string game(KavonConstants::PlatformClient);
  // Must come before FetchProgress below, so that the progress is fetched for the new account and
  // not for the previous one.
  OfflineChallenges::Get().SwitchAccount(AccountProvider::ID());
  // The suffix is added to the configured name, so "Abc" connects as "AbcKavon". If no service is
  // configured, no connection is tried.
  if (const std::string social = Prefs().SocialService.Get(); !social.empty())
    Execute(std::make_shared<ConnectPlatformSocket>(social + "Kavon", ClientVersion::Main().Client));
  Execute(std::make_shared<RecordScoreboardEvent>("install", 100, Prefs().LastAccount.Get(),
                                                  Prefs().PlatformScoreboardURL.Get(), game, /*flushWhenDone=*/true));
  Execute(OfflineChallenges::Get().FetchProgress());
  reportLogin(*AccountProvider::Token());
  Execute(std::make_shared<RegisterForGCMPushNotificationsCommand>(Prefs().NotificationURL.Get(), game));
  // Brings back the tray stored for the last account, or -1 if none is stored, so that the
  // previous user's selection doesn't stay.
  Prefs().SelectedTray.Set(Prefs().GetLastAccountInt("SelectedTray", -1));
}

}  // namespace client::menus
