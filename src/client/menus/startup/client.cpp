#include "client/menus/startup/client.h"

#include <utility>

#include "client/shell/scenes/change_scene.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_file.h"

namespace client::menus {

Client::Client(Options options, DeviceSettings deviceSettings)
    : app(std::move(options)), device(std::move(deviceSettings)), configuration(Configuration::ReadGameFile()) {
  RegisterMenus();
  LoadScene(KavonSceneNames::Main);
}

Client::~Client() {
  // The services write their last files while there still is a device.
  app.MainLoop().End();
  L::SetLocalizer(nullptr);
  PlatformUtil::ResetCurrentPlatform();
}

void Client::RestoreScreen() {
  if (!Prefs().Screen.IsChosen()) return;
  const auto [size, windowed] = Prefs().Screen.Get();
  app.MainWindow().Resize({size.Width, size.Height}, !windowed);
}

}  // namespace client::menus
