#pragma once

#include <cstdint>
#include <string>

#include "foundation/util/enum_names.h"
#include "platform/platform.h"

namespace platform {

// Editor isn't a device. It means that the program runs for the people who make its scenes, on any machine.
VORN_ENUM(PlatformKind, Android, IOS, Switch, Windows, UniversalWindows, MacOS, Linux, Playstation, Xbox, Editor);
VORN_ENUM(DeviceType, Unknown, Handheld, Console, Desktop);

constexpr bool IsMobile(PlatformKind kind) { return kind == PlatformKind::Android || kind == PlatformKind::IOS; }
constexpr bool IsConsole(PlatformKind kind) {
  return kind == PlatformKind::Switch || kind == PlatformKind::Playstation || kind == PlatformKind::Xbox;
}
constexpr bool IsDesktop(PlatformKind kind) {
  return kind == PlatformKind::Windows || kind == PlatformKind::MacOS || kind == PlatformKind::Linux;
}

// Facts about the machine that the program sends to servers, or uses for its own decisions. What can't be found out is
// empty, or 0.
struct DeviceFacts {
  // The platform that the program behaves for, and that it reports to servers. This is a setting, not the real system.
  // For example, a computer can run the program as if it were a phone.
  PlatformKind platform = PlatformKind::Android;
  DeviceType type = DeviceType::Handheld;
  std::string model;
  std::string operatingSystem;
  std::string processor;
  int processorCount = 1;
  int processorMHz = 0;
  int memoryMB = 0;
  // The language of the user, in two or three letters: "fr". If it is unknown, "en".
  std::string language;
  // Always the same for this program on this machine. Nothing else can be learned from it.
  std::string identifier;
};

DeviceFacts ReadDeviceFacts(PlatformKind platform);

// The memory of this process, and what the machine could still give it, in bytes.
struct MemoryUse {
  std::uint64_t used = 0;
  std::uint64_t peak = 0;  // the most that was used so far
  std::uint64_t free = 0;
};
MemoryUse ReadMemoryUse();

// How other machines can be reached. Carrier is a mobile network.
enum class Reachability { None = 0, Carrier = 1, LocalNetwork = 2 };
Reachability ReadReachability();

}  // namespace platform
