#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "platform/device/bridge.h"
#include "platform/device/facts.h"
#include "platform/platform.h"
#include "platform/storage/preferences.h"
#include "runtime/event.h"
#include "runtime/wait.h"

namespace platform {

// Whether the program was built for those who work on it.
#ifdef NDEBUG
constexpr bool DebugBuild = false;
#else
constexpr bool DebugBuild = true;
#endif

struct DeviceSettings {
  PlatformKind platform = PlatformKind::Android;
  // What the program is called, and the name that the system knows it by.
  std::string product = "Vorn";
  std::string package = "vorn";
  // Whatever the program keeps goes into this folder, where there is one. Tests have theirs; without, the folders that
  // the user's system has for such things are taken.
  std::filesystem::path home;
  // What to take the network for. Without, the machine is asked each time.
  std::optional<Reachability> network;
};

// The machine that the program runs on, as far as it is no screen and no loudspeaker. A program, or a test, makes one
// after its loop, and there is one at a time.
class Device {
 public:
  explicit Device(DeviceSettings settings = {});
  ~Device();
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  static Device& Main();

  const DeviceSettings settings;
  DeviceFacts facts;

  // The program's own folders, which only the user can enter: what it keeps, and what it can do without. The second may
  // be missing, where it can't be made.
  const std::filesystem::path persistentFolder;
  const std::filesystem::path cacheFolder;

  // Whether both folders go with the device, and all in them: by then nobody writes there any more.
  bool forgetsAll = false;

  Preferences preferences;
  Bridge bridge;

  Reachability Network() const;
  // The services run on this machine, and are reached without any network.
  bool servesItself = false;

  // The text that the user copied last, here or elsewhere; empty when it was something else.
  std::string ClipboardText() const;
  void SetClipboardText(std::string text);

  // Shows a page in the user's browser, or whatever the system opens such addresses with. Local files and programs are
  // refused: addresses come from servers. Answers whether it was handed over.
  bool OpenAddress(const std::string& address);
  // Does the handing over. In a headless program it opens nothing; tests put their own here.
  std::function<bool(const std::string& address)> addressOpener;

  // The user followed an address that leads into this program.
  Event<std::string> OnLink;
  // Raises OnLink as soon as anybody listens, which at the start takes a while. Of several the last one counts.
  void FollowLink(std::string address);

 private:
  // The clipboard of a program without a window.
  std::string clipboard;
  RoutineHandle pendingLink;
};

}  // namespace platform
