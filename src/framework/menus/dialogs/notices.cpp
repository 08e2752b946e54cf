/*
 * Handles the actions of two notices: one sends the user to the page for upgrading and then quits,
 * the other shows a short text about the queue.
 */
#include "framework/menus/dialogs/notices.h"

#include "client/core/app/exit_application_control.h"
#include "client/core/settings/configuration.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::menus {
namespace {

Steps<Wait> upgrade() {
  static const ConfigDefinition<std::string> upgradeURL{"UpgradeURL"};
  // Without a configured address no page opens, but the program still quits.
  if (const std::string address = upgradeURL.Get(); !address.empty()) Device::Main().OpenAddress(address);
  co_yield NextFrame{};
  ExitApplicationControl::GlobalForceQuit();
}

}  // namespace

void UpgradeDialog::Ok() { Execute(upgrade()); }

void QueuePopup::tell(const char* key) {
  // Each call replaces the title, so one popup serves all three messages. `key` is a localization
  // key, not the text itself.
  title->SetText(L::LT(key));
  Start(ShowOnStack());
}

DESCRIBE_RECORD(UpgradeDialog, DialogRenderer, OPERATION(Ok, "Ok"))
DESCRIBE_RECORD(QueuePopup, DialogRenderer, MEMBER(title, "title"))

}  // namespace framework::menus
