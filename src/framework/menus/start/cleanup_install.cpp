#include "framework/menus/start/cleanup_install.h"

#include "client/core/app/exit_application_control.h"
#include "client/online/account/account_provider.h"
#include "platform/device/device.h"

namespace framework::menus {

Steps<Wait> CleanupInstall::execute() {
  // The password may lie in the desktop's keyring, outside of our folders.
  AccountProvider::Find().Forget();
  Device::Main().bridge.ratingPrompt->Reset();
  Device::Main().forgetsAll = true;
  ExitApplicationControl::GlobalForceQuit();
  co_return;
}

}  // namespace framework::menus
