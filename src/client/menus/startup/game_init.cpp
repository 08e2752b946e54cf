/*
 * Takes the client from the main scene to its first real screen. KavonGameInit starts startUp(),
 * which waits for BringUpServices(), asks for permissions and updates, and then either follows a
 * link into a match or opens the splash. The steps run in a fixed order because later ones read
 * what earlier ones have set, such as the client version and the locale.
 */
#include "client/menus/startup/game_init.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/menus/startup/console.h"
#include "client/menus/startup/deep_links.h"
#include "client/menus/updates/storage_permission.h"
#include "client/menus/updates/update_check.h"
#include "client/online/social/achievements.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/platform_notifications.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/crash_reports.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/init_localization.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/navigation/input_detector.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/device/report.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// A preference that matches a LayoutPlatform wins. Any other number means no override, and the
// device's natural layout is used.
void chooseLayout() {
  if (const auto chosen = EnumUtil::TryFromInt<LayoutPlatform>(KavonPrefs().PlatformOverride.Get())) {
    LogInfo("[Platform] Overriding platform with {}", static_cast<int>(*chosen));
    PlatformUtil::SetCurrentPlatform(*chosen);
  } else {
    LogInfo("[Platform] Not overriding platform {}", EnumUtil::ToString(PlatformUtil::CurrentPlatform()));
    PlatformUtil::SetCurrentPlatform(PlatformUtil::NaturalPlatform());
  }
}

void setUpDevice() {
  const bool mobile = IsMobile(Device::Main().facts.platform);
  Window& window = Window::Main();
  window.KeepAwake(true);
  if (mobile) window.KeepLandscape(true);
  window.SetVerticalSync(Prefs().VSync.Get());
  // Half the usual frame rate saves battery.
  if (mobile) Loop::Main().SetFrameRate(30);
  // This is how the console's "nogamepad", which clears the preference, also affects a later
  // start.
  Finder::FindOrThrow<InputDetector>().GamepadInputEnabled = KavonPrefs().AllowGamePadInput.Get();
}

// Of these services, only the store is contacted before the user signs in.
void setUpOnlineServices() {
  // The list is read at each call, so an account that is blocked later counts without another
  // setup.
  PlatformProvider::Find().Invitations.SetIsBlocked(
      [](const AccountID& account) { return std::ranges::count(Prefs().BlockedAccountIDs.Get(), account) > 0; });
  // The store is optional: it is skipped if there is no provider or if the preference disables it.
  if (auto* store = Finder::TryFind<EngineSocialProvider>(); store && !Prefs().DisableEngineSocial.Get())
    store->Initialize();
  Notifications::Find().SetSource(
      std::make_unique<PlatformNotificationsSource>(Prefs().NotificationURL.Get(), ClientVersion::Main().Client));
}

Steps<Wait> startUp() {
  co_yield Each(BringUpServices());
  co_yield NextFrame{};  // if the program was started with a link, the link has arrived by the next frame

  co_yield Each(PromptForAndroidExternalPermissions());
  const auto updateCheck = std::make_shared<PromptForUpdateCheck>();
  co_yield updateCheck;
  // The user leaves the program here, so no scene may follow.
  if (updateCheck->Quits) co_return;
  // If this is true, DeepLinks takes over and opens the menus itself should the match fail. If it
  // is false, a link may still be waiting, and is followed once the menus are open.
  if (Finder::FindOrThrow<DeepLinks>().GoStraightToGame()) co_return;
  co_yield KavonChangeScene(KavonSceneNames::Splash, /*forced=*/true);
}

}  // namespace

Steps<Wait> BringUpServices() {
  if (Prefs().AllowDiagnostics.Get())
    Scenes::Main().Persist(Content::Main().Load<Template>("diagnostics/DiagnosticsDisplay")->Instantiate());
  // Must come before setUpOnlineServices(), which passes Client to the notifications.
  ClientVersion::Main() = {.Version = KavonClientVersion, .Client = std::string(KavonConstants::PlatformClient)};
  SetupCrashReporting();
  SetUpConsole();
  LogInfo(ReadDeviceInformation().GetInfo());
  chooseLayout();
  setUpDevice();

  Locale locale = Prefs().SavedLocale.Get();
  // xx_XX means that no locale has been saved yet. The result is saved below, so the device's
  // language decides only at the first start.
  if (locale == Locale::xx_XX) locale = LocaleForFirstStart(Device::Main().facts.language);
  co_yield std::make_shared<InitLocalization>(locale);
  Prefs().SavedLocale.Set(locale);

  setUpOnlineServices();
  Finder::FindOrThrow<SaveMetaDataProvider>().Init();
  AnalyticsManager::Log<AnalyticsApplicationStart>();
}

Locale LocaleForFirstStart(std::string_view language) {
  using enum Locale;
  using Entry = std::pair<std::string_view, Locale>;
  constexpr Entry locales[] = {{"zh", zh_CN}, {"cs", cs_CZ}, {"fr", fr_FR}, {"de", de_DE}, {"it", it_IT},
                               {"ja", ja_JP}, {"pl", pl_PL}, {"ru", ru_RU}, {"es", es_ES}};
  const Entry* found = std::ranges::find(locales, language, &Entry::first);
  // The codes are compared as a whole: "fr" gives fr_FR, but "fr-CA" and "pt" aren't in the table
  // and give English.
  return found == std::end(locales) ? en_US : found->second;
}

// Only starts the routine, which goes on over the next frames.
void KavonGameInit::onStart() { Execute(startUp()); }

DESCRIBE_RECORD(KavonGameInit, void)

}  // namespace client::menus
