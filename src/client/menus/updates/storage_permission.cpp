/*
 * Asks for permission to write to external storage, with a second prompt if the user skips the
 * first. The routine ends with the system's request, with the question left for the next start, or
 * with a warning after the user has declined further reminders.
 */
#include "client/menus/updates/storage_permission.h"

#include <memory>

#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "platform/device/device.h"

namespace client::menus {

Steps<Wait> PromptForAndroidExternalPermissions() {
  constexpr char permission[] = "android.permission.WRITE_EXTERNAL_STORAGE";
  constexpr Seconds pause{0.5};
  Permissions& system = *Device::Main().bridge.permissions;
  if (!Prefs().PromptForAndroidPermissions.Get() || !system.InstalledOnExternalStorage() || system.Has(permission))
    co_return;

  const auto query = std::make_shared<ConfirmOrDenyPrompt>("android.externalpermissions.query");
  query->WithFlavor("YesOrSkip");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, query);
  if (query->Result) {
    system.Request(permission);
    co_return;
  }

  co_yield pause;
  const auto reminder = std::make_shared<ConfirmOrDenyPrompt>("android.externalpermissions.reminder");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, reminder);
  // A reminder that closes without an answer isn't a refusal, so the preference stays set.
  if (reminder->Result || !reminder->Resolved()) co_return;

  Prefs().PromptForAndroidPermissions.Set(false);
  co_yield pause;
  co_yield ShowMessage("android.externalpermissions.warning");
}

}  // namespace client::menus
