#pragma once

#include <memory>
#include <string>

#include "client/core/app/quit_handlers.h"
#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// The service that writes the log to two files in the persistent folder, for use in reports: the current file and the
// one before it. A new file begins at each start of the program, and when the current one has grown too large. An
// exception is written at once, with everything before it, because the program may crash next.
class DeviceOutputLogProvider final : public Component, public IApplicationQuitHandler {
 public:
  float freshenLogsSizeMb = 1;
  float outputLogFrequencySec = 30;
  std::string freshLogFileName = "output_log_fresh.txt";
  std::string staleLogFileName = "output_log_stale.txt";

  // Writes all entries that aren't in the file yet. If that fails, they are lost; only the first failure is logged.
  void OutputLog();
  // Returns the end of the log, at most a megabyte. It comes from the older file, the current file, and the entries
  // that haven't been written yet. This function and ClearLogs() throw if they can't access a file.
  std::string TryRetrieveLogs();
  void ClearLogs();

  void HandleApplicationQuit() override { OutputLog(); }

  RECORD(DeviceOutputLogProvider);

 private:
  void onAwake() override;
  void onDestroy() override;
  Steps<Wait> saveOnDelay();

  // Shared with the log listener, which another thread may still be running when this service is destroyed.
  struct Kept;
  std::shared_ptr<Kept> kept;
  Subscription listening;
};

}  // namespace client::core
