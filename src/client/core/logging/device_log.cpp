#include "client/core/logging/device_log.h"

#include <utility>

#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"

namespace client::core {

void DeviceOutputLogProvider::onAwake() {
  inbox.emplace();
  fresh = Device::Main().persistentFolder / freshLogFileName;
  stale = Device::Main().persistentFolder / staleLogFileName;
  freshenLogs();
  unwritten = "Log: ----- Start of New Session -----";
  OutputLog();
  Start(saveOnDelay());
}

void DeviceOutputLogProvider::onDestroy() {
  OutputLog();
  inbox.reset();
}

Steps<Wait> DeviceOutputLogProvider::saveOnDelay() {
  for (;;) {
    co_yield Seconds{outputLogFrequencySec};
    OutputLog();
  }
}

void DeviceOutputLogProvider::collect() {
  if (!inbox) return;
  for (const LogEntry& entry : inbox->Take()) {
    unwritten += fmt::format("{}: {}", EnumUtil::ToString(entry.Kind), entry.Text);
    if (entry.Kind != LogKind::Log) unwritten += '\n' + entry.StackTrace;
  }
}

void DeviceOutputLogProvider::freshenLogs() {
  std::error_code missing;
  std::filesystem::remove(stale, missing);
  std::filesystem::rename(fresh, stale, missing);
}

void DeviceOutputLogProvider::OutputLog() {
  collect();
  if (unwritten.empty()) return;
  const std::string text = std::exchange(unwritten, {});
  try {
    if (std::filesystem::exists(fresh) && std::filesystem::file_size(fresh) > freshenLogsSizeMb * 1024 * 1024)
      freshenLogs();
    GrowingFile(fresh).Append(text);
  } catch (const std::filesystem::filesystem_error& error) {
    if (!std::exchange(failureTold, true))
      inbox->Ignoring([&] { LogWarning("The log can't be written: {}", error.what()); });
  }
}

std::string DeviceOutputLogProvider::TryRetrieveLogs() {
  collect();
  std::string all;
  for (const std::filesystem::path& file : {stale, fresh})
    if (std::filesystem::exists(file)) all += files::Read(file);
  return all + unwritten;
}

void DeviceOutputLogProvider::ClearLogs() {
  std::filesystem::remove(stale);
  std::filesystem::remove(fresh);
}

DESCRIBE_RECORD(DeviceOutputLogProvider, void, MEMBER(freshenLogsSizeMb, "freshenLogsSizeMb"),
                MEMBER(outputLogFrequencySec, "outputLogFrequencySec"), MEMBER(freshLogFileName, "freshLogFileName"),
                MEMBER(staleLogFileName, "staleLogFileName"))

}  // namespace client::core
