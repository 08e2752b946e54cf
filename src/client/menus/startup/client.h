#pragma once

#include "client/core/settings/configuration.h"
#include "client/menus/menus.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/sound/audio_toolkit.h"

namespace client::menus {

// What a program of this family begins with.
struct Program {
  void (*registerRooms)() = RegisterMenus;
  // Empty: the game's own.
  const char* firstScene = "";
  // A folder of texts beside the game's, or empty.
  const char* texts = "";
};

// The whole client, as the program runs it and tests do. It loads the first scene; the main one's KavonGameInit does
// the rest in its first frames. The computer players must be registered.
class Client {
 public:
  explicit Client(Options options, DeviceSettings deviceSettings = {.platform = PlatformKind::Linux},
                  Program program = {});
  ~Client();

  // Makes the window what it was the last time, if there was one and the command line asks for no other.
  void RestoreScreen(int argc, const char* const* argv);
  // Until somebody quits.
  void Run() { app.Run(); }

 private:
  Platform app;
  Device device;
  Configuration configuration;
  AudioToolkit audio;
};

}  // namespace client::menus
