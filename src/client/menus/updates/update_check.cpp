#include "client/menus/updates/update_check.h"

#include <memory>
#include <random>
#include <string>

#include "client/core/app/exit_application_control.h"
#include "client/menus/landing/landing.h"
#include "client/online/publications/update_version.h"
#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

constexpr char offeredKey[] = "OfferedUpdate";
// In seconds. `patienceForAnswer` is short, because the user waits for the service's answer. If it is late, the next
// start asks again.
constexpr double patienceForAnswer = 5;
constexpr double secondsBeforeOffer = 1;

// Returns the name by which the update service knows a platform.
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
  // The address contains a random number, so that no cache answers with an old version.
  const std::string cacheBreaker = std::to_string(std::random_device()() % 1'000'000);
  return Replace(Replace(Prefs().UpdateCheckURL.Get(), "{0}", platformString(platform)), "{1}", cacheBreaker);
}

std::shared_ptr<ConfirmOrDenyPrompt> offerOf(const UpdateVersionInfo& newest, const UpdateVersionInfo& current) {
  const LocalizedString message(newest.forceClose ? "auto.update.body.forced" : "auto.update.body",
                                {current.ToVersionString(), newest.ToVersionString()});
  const auto offer = std::make_shared<ConfirmOrDenyPrompt>(message, "auto.update.title");
  offer->WithFlavor(PromptFlavors::ConfirmOrCancel);
  return offer;
}

// Offers each version once. Waits for the landing menu, so that a user can first return to a match that waits for them.
Steps<Wait> offerOnLanding(UpdateVersionInfo newest, UpdateVersionInfo current) {
  Preferences& preferences = Device::Main().preferences;
  if (preferences.Get<std::string>(offeredKey) == newest.ToVersionString()) co_return;
  co_yield Each(WaitForUncoveredLanding(secondsBeforeOffer));
  preferences.Set(offeredKey, newest.ToVersionString());
  preferences.Save();
  const auto offer = offerOf(newest, current);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, offer);
  if (offer->Result) Device::Main().OpenAddress(newest.upgradeURL);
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

  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = address, .onlyReads = true});
  const FailablePtr asking = request | WaitingForServer(patienceForAnswer);
  co_yield asking;
  UpdateVersionInfo newest;
  const auto current = UpdateVersionInfo::FromString(ClientVersion::Main().Version);
  if (asking->Status().Failed() || !current || !JSON::TryDeserialize(request->Response().Text(), newest)) co_return;

  // This game console updates its programs by itself.
  const bool shouldUpgrade = newest.IsNewerThan(*current) && platform != PlatformKind::Switch;
  if (!shouldUpgrade && !Prefs().ForceUpdatePrompt.Get()) co_return;
  if (Prefs().ForceUpdatePrompt.Get()) Device::Main().preferences.Delete(offeredKey);
  Prefs().ForceUpdatePrompt.Set(false);

  if (!newest.forceClose) {
    Execute(offerOnLanding(newest, *current));
    co_return;
  }
  const auto offer = offerOf(newest, *current);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, offer);
  if (offer->Result) Device::Main().OpenAddress(newest.upgradeURL);
  Quits = true;
  ExitApplicationControl::GlobalForceQuit();
}

}  // namespace client::menus
