/*
 * Installs the expansion file without holding up the program's start for good. After ruling out
 * the cases in which there is nothing to do, it runs the download as a separate routine and
 * watches it in each frame. The watch ends with the download, with the first reported error, after
 * a long silence or when the user wants to play without the file.
 */
#include "framework/menus/service/expansion_installer.h"

#include <exception>
#include <memory>
#include <utility>

#include "client/menus/updates/expansion_gate.h"
#include "client/online/web/web_request.h"
#include "client/shell/settings/prefs.h"
#include "framework/online/service/expansion_commands.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::menus {
namespace {

// How many seconds the program's start waits for a file server that sends nothing.
constexpr double patienceWithStore = 10;

}  // namespace

Steps<Wait> ExpansionInstaller::Install() {
  const std::string store = KavonPrefs().ObbURL.Get();
  if (store.empty()) co_return;
  ObbOptions options{.url = store + "/obb/" + ExpansionFileName()};
  // Shared with the callback, so that the callback doesn't refer to this coroutine's frame. An
  // error stored here ends the loop below.
  const auto failure = std::make_shared<ErrorInfo>();
  options.retryCallback = [failure](const ErrorInfo& error) { *failure = error; };
  try {
    options.outPath = Device::Main().bridge.expansion->Folder() / ExpansionFileName();
  } catch (const std::exception& error) {
    LogWarning("There is no place for the expansion file: {}", error.what());
    co_return;
  }
  DeleteOtherExpansions(options.outPath);
  if (ExpansionHasPassed(options.outPath)) co_return;

  // If the program is interrupted from here on, the next start checks the expansion file again.
  RecordExpansion(false);
  const auto installing = std::make_shared<AssertOrDownloadObbCommand>(options);
  const RoutineHandle running = Start(installing);
  double deadline = 0;
  float before = -1;
  while (!running.Ended() && failure->Succeeded() && !isLeftOut) {
    const double now = Clock::Main().RealTime();
    const float percent = installing->GetPercent();
    // The first pass sets the deadline, because a percentage of 0 is already more than -1. If the
    // last progress came at second 100, the wait ends after second 110. Verifying moves the
    // deadline too, as the percentage may stand still meanwhile.
    if (percent > std::exchange(before, percent) || installing->Verifying()) deadline = now + patienceWithStore;
    if (now > deadline) *failure = FailureWith(CoreErrors::GENERIC_INTERRUPTION, "The store doesn't answer");
    progress->SetActive(installing->Downloading());
    progressBar->SetFillAmount(percent);
    co_yield NextFrame{};
  }
  progress->SetActive(false);
  running.Stop();
  // The final status of a completed command replaces an error that was noted on the way.
  if (installing->Completed()) *failure = installing->Status();
  // Leaving the file out is the user's choice, so it isn't logged as a failure.
  if (installing->Completed() && failure->Succeeded())
    RecordExpansion(true);
  else if (!isLeftOut)
    LogWarning("The expansion file can't be installed: {}", failure->ToString());
}

DESCRIBE_RECORD(ExpansionInstaller, void, MEMBER(progress, "progress"), MEMBER(progressBar, "progressBar"),
                OPERATION(PlayWithout, "PlayWithout"))

}  // namespace framework::menus
