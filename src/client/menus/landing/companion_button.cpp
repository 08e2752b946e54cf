/*
 * Shows or hides the button for the companion page, and opens that page. On start, visibility
 * follows the stored preference; if a switchboard address is set, a request then fetches a JSON
 * answer, whose "enabled" value is stored before show() runs again. A failed request or an
 * unreadable answer leaves the preference and the button as they were.
 */
#include "client/menus/landing/companion_button.h"

#include <memory>

#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// Testers have a page of their own.
std::string companionPage() {
  static const ConfigDefinition<std::string> page{"CompanionURL"}, testPage{"CompanionTestURL"};
  return Prefs().Environment.Get() == "QA" ? testPage.Get() : page.Get();
}

}  // namespace

void KavonPendryButtonBehaviour::onStart() {
  show();
  if (!KavonPrefs().SwitchboardURL.Get().empty()) Start(checkPDRButtonEnabled());
}

void KavonPendryButtonBehaviour::show() {
  // Without a page address the button stays hidden, even if the preference allows it.
  button->SetActive(KavonPrefs().PDRButtonVisible.Get() && !companionPage().empty());
}

Steps<Wait> KavonPendryButtonBehaviour::checkPDRButtonEnabled() {
  // No slash is added after the configured address, so it must end in one. The environment "QA"
  // becomes the folder "qa".
  const std::string url = KavonPrefs().SwitchboardURL.Get() + LowerCase(Prefs().Environment.Get()) + '/' +
                          ClientVersion::Main().Client + '/' + EnumUtil::ToString(Device::Main().facts.platform) +
                          "/pdr.json";
  LogInfo("CheckPDRButtonEnabled url: {}", url);
  const auto asking = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = url, .onlyReads = true});
  co_yield asking;
  if (asking->Status().Failed()) {
    LogInfo("Did not get a successful error code back from pdr enabled status: {}", asking->Status().ToString());
    co_return;
  }
  OrderedMap<std::string, bool> answer;
  if (!JSON::TryDeserialize(asking->Response().Text(), answer)) co_return;
  // An answer without "enabled" keeps the earlier preference.
  if (const bool* enabled = answer.Find("enabled")) KavonPrefs().PDRButtonVisible.Set(*enabled);
  show();
}

void KavonPendryButtonBehaviour::Event_GoToPDR() {
  LogInfo("Opening PDR URL: {}", companionPage());
  Device::Main().OpenAddress(companionPage());
}

DESCRIBE_RECORD(KavonPendryButtonBehaviour, void, MEMBER(button, "button"), OPERATION(Event_GoToPDR, "Event_GoToPDR"))

}  // namespace client::menus
