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

// Whether this is a build for developers.
#ifdef NDEBUG
constexpr bool DebugBuild = false;
#else
constexpr bool DebugBuild = true;
#endif

struct DeviceSettings {
  PlatformKind platform = PlatformKind::Android;
  // The program's name for users, and its name in the paths of files.
  std::string product = "Vorn";
  std::string package = "vorn";
  // If this isn't empty, the program keeps all of its files in this folder, as tests do. Otherwise it uses the folders
  // that the user's system has for such files.
  std::filesystem::path home;
  // What Device::Network() returns. Without a value, it finds out each time.
  std::optional<Reachability> network;
};

// The machine that the program runs on, except for its screen and its sound. Create a Device after the Loop. Only one
// can exist at a time.
class Device {
 public:
  explicit Device(DeviceSettings settings = {});
  ~Device();
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  static Device& Main();

  const DeviceSettings settings;
  DeviceFacts facts;

  // The program's own folders, which only the user can open: one for files that it needs, one for files that it can do
  // without. Either may be missing if it can't be created.
  const std::filesystem::path persistentFolder;
  const std::filesystem::path cacheFolder;

  // Whether the destructor deletes both folders and all files in them. By then, nothing writes to them any more.
  bool forgetsAll = false;

  Preferences preferences;
  Bridge bridge;

  Reachability Network() const;
  // Whether the online services run on this machine, so that no network is needed to reach them.
  bool servesItself = false;

  // The text that was copied last, in this program or in another one. Empty if something other than text was copied.
  std::string ClipboardText() const;
  void SetClipboardText(std::string text);

  // Opens a web page in the user's browser, or in whatever program the system uses for such addresses. Addresses come
  // from servers, so those of local files and programs are refused. Returns whether the address was handed to the
  // system.
  bool OpenAddress(const std::string& address);
  // Called by OpenAddress() to hand an address to the system. It does nothing in a headless program, and tests replace
  // it.
  std::function<bool(const std::string& address)> addressOpener;

  // Raised when the user has followed a link that leads into this program.
  Event<std::string> OnLink;
  // Raises OnLink as soon as it has a listener, which takes a while after the program's start. If this is called again
  // before that, the earlier address is dropped.
  void FollowLink(std::string address);

 private:
  // Replaces the system's clipboard if the program has no window.
  std::string clipboard;
  RoutineHandle pendingLink;
};

}  // namespace platform
