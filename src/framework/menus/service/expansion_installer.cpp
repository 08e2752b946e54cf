#include "framework/menus/service/expansion_installer.h"

#include <exception>
#include <memory>

#include "client/menus/updates/expansion_gate.h"
#include "client/shell/settings/prefs.h"
#include "framework/online/service/expansion_commands.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "runtime/log.h"

namespace framework::menus {

Steps<Wait> ExpansionInstaller::Install() {
  const std::string store = KavonPrefs().ObbURL.Get();
  if (store.empty()) co_return;
  ObbOptions options{.url = store + "/obb/" + ExpansionFileName()};
  const auto isHopeless = std::make_shared<bool>(false);
  options.retryCallback = [isHopeless](const ErrorInfo&) { *isHopeless = true; };
  try {
    options.outPath = Device::Main().bridge.expansion->Folder() / ExpansionFileName();
  } catch (const std::exception& error) {
    LogWarning("There is no place for the expansion file: {}", error.what());
    co_return;
  }
  DeleteOtherExpansions(options.outPath);

  const auto installing = std::make_shared<AssertOrDownloadObbCommand>(options);
  const RoutineHandle running = Start(installing);
  while (!running.Ended() && !*isHopeless) {
    progress->SetActive(installing->Downloading());
    progressBar->SetFillAmount(installing->GetPercent());
    co_yield NextFrame{};
  }
  running.Stop();
  progress->SetActive(false);
  if (!installing->Completed() || installing->Status().Failed())
    LogWarning("The expansion file can't be installed: {}", installing->Status().ToString());
}

DESCRIBE_RECORD(ExpansionInstaller, void, MEMBER(progress, "progress"), MEMBER(progressBar, "progressBar"))

}  // namespace framework::menus
