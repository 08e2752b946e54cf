#include "client/menus/updates/update_check.h"

#include <memory>
#include <random>
#include <string>

#include "client/core/app/exit_application_control.h"
#include "client/online/publications/update_version.h"
#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// As the service of updates knows it.
const char* platformString(PlatformKind platform) {
  switch (platform) {
    case PlatformKind::Windows:
    case PlatformKind::MacOS:
      return "steam";
    case PlatformKind::Android:
      return "android";
    case PlatformKind::IOS:
    case PlatformKind::Editor:
      return "ios";
    case PlatformKind::Switch:
      return "switch";
    default:
      return "linux";
  }
}

std::string updateAddress(PlatformKind platform) {
  // No cache on the way has an answer for this number.
  const std::string cacheBreaker = std::to_string(std::random_device()() % 1'000'000);
  return Replace(Replace(Prefs().UpdateCheckURL.Get(), "{0}", platformString(platform)), "{1}", cacheBreaker);
}

}  // namespace

Steps<Wait> PromptForUpdateCheck::execute() {
  if (Prefs().UpdateCheckURL.Get().empty()) co_return;
  const PlatformKind platform = Device::Main().facts.platform;
  const std::string address = updateAddress(platform);
  if (address.find("tests") != address.npos) {
    LogError("You can't use the word tests in the url on a release build!");
    co_return;
  }

  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = address});
  const FailablePtr asking = request | WaitingForServer();
  co_yield asking;
  UpdateVersionInfo newest;
  const auto current = UpdateVersionInfo::FromString(ClientVersion::Main().Version);
  if (asking->Status().Failed() || !current || !JSON::TryDeserialize(request->Response().Text(), newest)) co_return;

  // That console brings its programs up to date by itself.
  const bool shouldUpgrade = newest.IsNewerThan(*current) && platform != PlatformKind::Switch;
  if (!shouldUpgrade && !Prefs().ForceUpdatePrompt.Get()) co_return;
  Prefs().ForceUpdatePrompt.Set(false);

  const LocalizedString message(newest.forceClose ? "auto.update.body.forced" : "auto.update.body",
                                {current->ToVersionString(), newest.ToVersionString()});
  const auto offer = std::make_shared<ConfirmOrDenyPrompt>(message, "auto.update.title");
  offer->WithFlavor(PromptFlavors::ConfirmOrCancel);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, offer);
  if (offer->Result) Device::Main().OpenAddress(newest.upgradeURL);
  Quits = newest.forceClose;
  if (Quits) ExitApplicationControl::GlobalForceQuit();
}

}  // namespace client::menus
