/*
 * Brings the client up, takes it down again and picks the size of its window. The constructor
 * builds the app, device, configuration and audio, then prepares rooms and texts before it loads
 * the first scene. The destructor ends the services while those members still exist.
 * RestoreScreen() is a separate call, for after construction.
 */
#include "client/menus/startup/client.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "client/menus/updates/expansion_gate.h"
#include "client/online/account/login_prefs.h"
#include "client/shell/settings/init_localization.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "platform/content/content.h"
#include "platform/net/address.h"
#include "platform/scene/scene_file.h"

namespace client::menus {

Client::Client(Options options, DeviceSettings deviceSettings, Program program)
    : app(std::move(options)),
      device(std::move(deviceSettings)),
      configuration(Configuration::ReadGameFile()),
      audio(JSON::Parse<AudioLibrary>(Content::ReadFile(Content::Main().Root() / "sound/library.json")),
            AudioToolkit::Output::Loudspeaker) {
  device.servesItself = IsLoopback(LoginPrefs().PlatformAuthURL.Get());
  program.registerRooms();
  // An empty string keeps the usual text folders, as an empty `firstScene` below selects
  // FirstScene(). Neither pointer may be null.
  if (*program.texts) TextFolders() = {"Localization", program.texts};
  LoadScene(*program.firstScene ? program.firstScene : FirstScene());
}

Client::~Client() {
  // Ends the services before the device is destroyed, because they still write files when they end.
  app.MainLoop().End();
  // Both settings are global and would otherwise outlast this client.
  L::SetLocalizer(nullptr);
  PlatformUtil::ResetCurrentPlatform();
}

void Client::RestoreScreen(int argc, const char* const* argv) {
  const auto namesSize = [](std::string_view argument) { return argument.starts_with("--size"); };
  // An explicit choice for this run takes precedence over the remembered size.
  if (app.Settings().headless || app.Settings().fullScreen || std::any_of(argv, argv + argc, namesSize)) return;
  if (Prefs().Screen.IsChosen()) {
    const auto [size, windowed] = Prefs().Screen.Get();
    return app.MainWindow().Resize({size.Width, size.Height}, !windowed);
  }
  // The usual window would be tiny on a dense screen.
  const ScreenResolution screen = ScreenResolution::Native();
  // Two thirds of the largest 16:9 area that fits the screen: 3840 x 2160 gives a height of 1440,
  // and so a width of 2560. The window is only enlarged, not shrunk.
  const int height = std::min(screen.Height, screen.Width * 9 / 16) * 2 / 3;
  if (height > app.MainWindow().Size().y) app.MainWindow().Resize({height * 16 / 9, height}, false);
}

}  // namespace client::menus
