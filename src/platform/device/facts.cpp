/*
 * Collects facts about a Linux machine from files in /etc, /proc and /sys, and from a few system
 * calls. Most go through firstLine() and valueIn(), which return an empty text for a file that
 * can't be read; number parsing turns that into 0, and some callers try another source. Nothing is
 * cached, so each call reads again.
 */
#include "platform/device/facts.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <string_view>
#include <thread>

#include "platform/storage/cipher.h"

namespace platform {
namespace {

std::string firstLine(const char* path) {
  std::ifstream file(path);
  std::string line;
  std::getline(file, line);
  return line;
}

// The value of a line "name = value" or "name: value", without quotes.
std::string valueIn(const char* path, std::string_view name) {
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    // Only the start is compared, so a name that also begins a longer key matches whichever line
    // comes first.
    if (!line.starts_with(name)) continue;
    const std::size_t begin = line.find_first_not_of(" \t=:\"", name.size());
    // For NAME="Abc", begin is 6 and the last character that is no quote is at 8, so 8 + 1 - 6 = 3
    // characters are kept. Without the check for npos, a line with no value would make substr()
    // throw.
    return begin == std::string::npos ? "" : line.substr(begin, line.find_last_not_of('"') + 1 - begin);
  }
  return {};
}

std::string operatingSystem() {
  utsname kernel{};
  ::uname(&kernel);
  const std::string kernelText = std::string(kernel.sysname) + ' ' + kernel.release;
  const std::string name = valueIn("/etc/os-release", "PRETTY_NAME");
  return name.empty() ? kernelText : name + " (" + kernelText + ')';
}

int processorMHz() {
  const std::string highest = firstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
  // The kernel gives this in kHz: 3600000 becomes 3600. The fallback is in MHz already, and atoi()
  // drops its fraction.
  if (!highest.empty()) return std::atoi(highest.c_str()) / 1000;
  return std::atoi(valueIn("/proc/cpuinfo", "cpu MHz").c_str());
}

std::string language() {
  // The order is that of POSIX, where LC_ALL overrides the others and an empty variable counts as
  // unset. "fr_CA.UTF-8" is cut to "fr", and "C.UTF-8" to "C", which gives "en".
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* locale = std::getenv(variable);
    if (!locale || !*locale) continue;
    const std::string_view text(locale);
    const std::string_view name = text.substr(0, text.find_first_of("_.@"));
    return name == "C" || name == "POSIX" ? "en" : std::string(name);
  }
  return "en";
}

// Returns a hash of the machine's own identifier, which itself must not leave the machine.
std::string identifier() {
  const std::string machine = firstLine("/etc/machine-id");
  // Without the check for empty, all machines that lack the file would share one hash. Changing
  // the prefix or the length would give every machine a new identifier.
  return machine.empty() ? "" : ToHex(HashOf(HashKind::SHA256, "vorn " + machine)).substr(0, 32);
}

}  // namespace

DeviceFacts ReadDeviceFacts(PlatformKind platform) {
  // Widened before multiplying, so the product can't overflow where long has 32 bits. Shifting by
  // 20 below turns bytes into MB: 8589934592 becomes 8192.
  const std::int64_t memory = std::int64_t{::sysconf(_SC_PHYS_PAGES)} * ::sysconf(_SC_PAGESIZE);
  // The type follows the platform setting, not the hardware. Whatever is neither mobile nor a
  // console counts as Desktop, including Editor and UniversalWindows.
  return {.platform = platform,
          .type = IsMobile(platform)    ? DeviceType::Handheld
                  : IsConsole(platform) ? DeviceType::Console
                                        : DeviceType::Desktop,
          .model = firstLine("/sys/devices/virtual/dmi/id/product_name"),
          .operatingSystem = operatingSystem(),
          .processor = valueIn("/proc/cpuinfo", "model name"),
          .processorCount = static_cast<int>(std::thread::hardware_concurrency()),
          .processorMHz = processorMHz(),
          .memoryMB = static_cast<int>(memory >> 20),
          .language = language(),
          .identifier = identifier()};
}

MemoryUse ReadMemoryUse() {
  const auto bytes = [](const char* file, const char* name) {
    // The kernel writes "1234 kB"; strtoull() stops at the space, and 1234 * 1024 gives 1263616
    // bytes. A missing line gives 0.
    return std::strtoull(valueIn(file, name).c_str(), nullptr, 10) * 1024;
  };
  return {.used = bytes("/proc/self/status", "VmRSS"),
          .peak = bytes("/proc/self/status", "VmHWM"),
          .free = bytes("/proc/meminfo", "MemAvailable")};
}

Reachability ReadReachability() {
  ifaddrs* addresses = nullptr;
  if (::getifaddrs(&addresses) != 0) return Reachability::LocalNetwork;  // unknown, so the caller may as well try
  Reachability reachability = Reachability::None;
  for (const ifaddrs* address = addresses; address; address = address->ifa_next) {
    constexpr unsigned int usable = IFF_UP | IFF_RUNNING;
    // The masked flags equal `usable` only if the interface is up and running and isn't the
    // loopback. An entry may also have no address at all.
    if (!address->ifa_addr || (address->ifa_flags & (usable | IFF_LOOPBACK)) != usable) continue;
    // Other families, such as AF_PACKET, don't show that the interface has an IP address. Mobile
    // connections aren't told apart, so Carrier is never returned.
    if (address->ifa_addr->sa_family == AF_INET || address->ifa_addr->sa_family == AF_INET6)
      reachability = Reachability::LocalNetwork;
  }
  ::freeifaddrs(addresses);
  return reachability;
}

}  // namespace platform
