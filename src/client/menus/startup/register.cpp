/*
 * Hands the start-up components to components::Register in one call.
 * KavonQualityDependentBehaviour isn't in the list, because it is abstract and serves as the base
 * of KavonEnableForQuality.
 */
#include "client/menus/startup/deep_links.h"
#include "client/menus/startup/game_init.h"
#include "client/menus/startup/locale_choice.h"
#include "client/menus/startup/screen_settings.h"
#include "client/menus/startup/splash.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterStartUp() {
  components::Register<KavonGameInit, KavonAutoDetectQuality, KavonEnableForQuality, KavonWatchForScreenSettingsChanged,
                       ConfigureMultiTouch, KavonSplashBehaviour, LocaleDropdown, LocalizedImage, DeepLinks>();
}

}  // namespace client::menus
