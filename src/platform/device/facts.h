#pragma once

#include <cstdint>
#include <string>

#include "foundation/util/enum_names.h"
#include "platform/platform.h"

namespace platform {

// Editor: the program runs for those who make its scenes, on whatever machine.
VORN_ENUM(PlatformKind, Android, IOS, Switch, Windows, UniversalWindows, MacOS, Linux, Playstation, Xbox, Editor);
VORN_ENUM(DeviceType, Unknown, Handheld, Console, Desktop);

constexpr bool IsMobile(PlatformKind kind) { return kind == PlatformKind::Android || kind == PlatformKind::IOS; }
constexpr bool IsConsole(PlatformKind kind) {
  return kind == PlatformKind::Switch || kind == PlatformKind::Playstation || kind == PlatformKind::Xbox;
}
constexpr bool IsDesktop(PlatformKind kind) {
  return kind == PlatformKind::Windows || kind == PlatformKind::MacOS || kind == PlatformKind::Linux;
}

// What the program tells others about the machine, and decides by. What can't be found out is empty, or 0.
struct DeviceFacts {
  // What the program takes itself for. Some of its behaviour is made for phones, and servers know it as one, so this is
  // a setting and not the system that it runs on.
  PlatformKind platform = PlatformKind::Android;
  DeviceType type = DeviceType::Handheld;
  std::string model;
  std::string operatingSystem;
  std::string processor;
  int processorCount = 1;
  int processorMHz = 0;
  int memoryMB = 0;
  // The language of the user, in two or three letters: "fr".
  std::string language;
  // Stays the same for this machine and this program, and tells nothing else.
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

// How the world can be reached.
enum class Reachability { None = 0, Carrier = 1, LocalNetwork = 2 };
Reachability ReadReachability();

}  // namespace platform
