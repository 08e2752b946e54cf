#pragma once

#include <memory>
#include <string>

#include "client/core/app/quit_handlers.h"
#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// The service that keeps the log in two files of the persistent folder, for reports: the fresh one, and the one before
// it. A new one begins with each start of the program, and when the fresh one has grown too large. An exception is
// written at once, with all before it, for it may be the last that the program does.
class DeviceOutputLogProvider final : public Component, public IApplicationQuitHandler {
 public:
  float freshenLogsSizeMb = 1;
  float outputLogFrequencySec = 30;
  std::string freshLogFileName = "output_log_fresh.txt";
  std::string staleLogFileName = "output_log_stale.txt";

  // Writes what was logged since the last time. What the disk doesn't take is lost; that is told once.
  void OutputLog();
  // The last megabyte of both files and what isn't written yet. These two throw when a file fails.
  std::string TryRetrieveLogs();
  void ClearLogs();

  void HandleApplicationQuit() override { OutputLog(); }

  RECORD(DeviceOutputLogProvider);

 private:
  void onAwake() override;
  void onDestroy() override;
  Steps<Wait> saveOnDelay();

  // Shared with the listener: another thread may be inside it when the service ends.
  struct Kept;
  std::shared_ptr<Kept> kept;
  Subscription listening;
};

}  // namespace client::core
