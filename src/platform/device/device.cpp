/*
 * Connects the program with the user's machine: its private folders, clipboard, web addresses and
 * incoming links. The constructor works out the folders first, because the preferences and the
 * bridge get paths inside the persistent one, and then registers the object for Main(). A link
 * waits in a routine on the main loop until somebody listens to OnLink.
 */
#include "platform/device/device.h"

#include <SDL.h>
#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <memory>
#include <stdexcept>
#include <utility>

#include "platform/app.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

Device* mainDevice = nullptr;

std::filesystem::path userFolder() {
  if (const char* home = std::getenv("HOME"); home && *home) return home;
  const passwd* user = ::getpwuid(::getuid());
  return user ? user->pw_dir : std::filesystem::temp_directory_path();
}

// Returns a folder for files of the program. If `settings.home` is set, it lies there. Otherwise it lies where the
// system's conventions say: in the folder that the environment variable names, or else in `usual` in the user's home
// folder.
std::filesystem::path ownFolder(const DeviceSettings& settings, const char* kind, const char* variable,
                                const char* usual) {
  // The package isn't added here: with home "/tmp/t", the data folder is "/tmp/t/data".
  if (!settings.home.empty()) return settings.home / kind;
  // By convention, a relative path in a variable such as XDG_DATA_HOME is ignored.
  const char* set = std::getenv(variable);
  // With XDG_DATA_HOME unset and HOME at "/home/me", the default package gives
  // "/home/me/.local/share/vorn".
  return (set && *set == '/' ? std::filesystem::path(set) : userFolder() / usual) / settings.package;
}

void makeForUserOnly(const std::filesystem::path& folder) {
  // create_directories() returns true only if it made the folder, so a folder that was there
  // already keeps its permissions.
  if (std::filesystem::create_directories(folder))
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
}

bool leadsOutside(const std::string& address) {
  const std::size_t colon = address.find(':');
  // The cast is needed because isalpha() is undefined for negative values, which a plain char can
  // have.
  if (colon == std::string::npos || colon == 0 || !std::isalpha(static_cast<unsigned char>(address[0]))) return false;
  std::string scheme = address.substr(0, colon);
  // Schemes ignore case: "HTTPS:" passes, while "File:" becomes "file" and is refused.
  std::ranges::transform(scheme, scheme.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return scheme == "http" || scheme == "https";
}

}  // namespace

// Members are initialized in the order of their declaration, so both folders must stay declared
// after the settings and before the preferences and the bridge.
Device::Device(DeviceSettings given)
    : settings(std::move(given)),
      facts(ReadDeviceFacts(settings.platform)),
      persistentFolder(ownFolder(settings, "data", "XDG_DATA_HOME", ".local/share")),
      cacheFolder(ownFolder(settings, "cache", "XDG_CACHE_HOME", ".cache")),
      preferences(persistentFolder / "preferences.json"),
      bridge(persistentFolder / "expansion"),
      addressOpener([](const std::string& address) { return !RunsHeadless() && SDL_OpenURL(address.c_str()) == 0; }) {
  // Throwing here leaves the first device registered, because the destructor doesn't run for an
  // object whose constructor failed.
  if (mainDevice) throw std::logic_error("There is a device already");
  // Caught one by one, so that a failure with this folder neither stops the program nor prevents
  // the other folder.
  CatchAndLog([this] { makeForUserOnly(persistentFolder); });
  CatchAndLog([this] { makeForUserOnly(cacheFolder); });
  mainDevice = this;
  if (const Platform* platform = Platform::Find(); platform && !platform->Settings().link.empty())
    FollowLink(platform->Settings().link);
}

Device::~Device() {
  // The waiting routine holds a plain pointer to this device, so it has to end first.
  pendingLink.Stop();
  mainDevice = nullptr;
  for (const auto& folder : {persistentFolder, cacheFolder}) {
    std::error_code error;
    // The overload with an error code is used because an exception that left a destructor would
    // end the program.
    if (forgetsAll) std::filesystem::remove_all(folder, error);
    if (error) LogError("{} can't be removed: {}", folder.string(), error.message());
  }
}

Device& Device::Main() {
  if (!mainDevice) throw std::logic_error("There is no device");
  return *mainDevice;
}

Reachability Device::Network() const {
  // A fixed value wins even over servesItself.
  if (settings.network) return *settings.network;
  return servesItself ? Reachability::LocalNetwork : ReadReachability();
}

std::string Device::ClipboardText() const {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return clipboard;
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return text ? text.get() : "";
}

void Device::SetClipboardText(std::string text) {
  if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_SetClipboardText(text.c_str()) != 0)
    LogError("The text can't be copied: {}", SDL_GetError());
  // Kept even when the system has the text too; ClipboardText() falls back on it whenever SDL's
  // video part isn't running.
  clipboard = std::move(text);
}

bool Device::OpenAddress(const std::string& address) {
  if (!leadsOutside(address)) {
    LogWarning("This is no address to open: {}", address);
    return false;
  }
  return addressOpener(address);
}

void Device::FollowLink(std::string address) {
  pendingLink.Stop();
  // The lambda captures nothing, because captures would vanish with the lambda object at the end
  // of this statement. Parameters are copied into the coroutine's frame and last as long as it
  // does.
  pendingLink = Loop::Main().Start(nullptr, [](Device* device, std::string address) -> Steps<Wait> {
    co_yield Until{[device] { return device->OnLink.HasListeners(); }};
    device->OnLink.Raise(std::move(address));
  }(this, std::move(address)));
}

}  // namespace platform
