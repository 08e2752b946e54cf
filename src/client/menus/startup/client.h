#pragma once

#include "client/core/settings/configuration.h"
#include "client/menus/menus.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/sound/audio_toolkit.h"

namespace client::menus {

// What differs between the programs that run this client.
struct Program {
  void (*registerRooms)() = RegisterMenus;
  // If this is empty, the game's own first scene is loaded.
  const char* firstScene = "";
  // The folder of texts that are used besides the game's, or empty.
  const char* texts = "";
};

// The whole client, as programs and tests run it. The constructor loads the first scene, and KavonGameInit in the main
// scene does the rest in its first frames. Call ai::RegisterAI() before you create a Client.
class Client {
 public:
  explicit Client(Options options, DeviceSettings deviceSettings = {.platform = PlatformKind::Linux},
                  Program program = {});
  ~Client();

  // Restores the window's last size and mode, unless the command line asks for others. At the first start, the size
  // suits the screen.
  void RestoreScreen(int argc, const char* const* argv);
  // Runs the program until somebody quits.
  void Run() { app.Run(); }

 private:
  Platform app;
  Device device;
  Configuration configuration;
  AudioToolkit audio;
};

}  // namespace client::menus
