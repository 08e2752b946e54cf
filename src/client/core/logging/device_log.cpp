/*
 * Gathers log entries in memory and appends them to a file in batches. The log listener feeds
 * Kept::Add(), possibly on another thread, while the timer, quitting and destruction write out the
 * rest through OutputLog(). One mutex guards the buffer, the repetition count and the files, and
 * the private helpers of Kept expect it to be held already. onAwake() fills in Kept before it
 * starts listening, so no lock is needed there.
 */
#include "client/core/logging/device_log.h"

#include <filesystem>
#include <mutex>
#include <utility>

#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"

namespace client::core {
namespace {

constexpr std::size_t mostUnwritten = 64 << 10, mostHandedOut = 1 << 20;

}  // namespace

struct DeviceOutputLogProvider::Kept {
  std::filesystem::path fresh, stale;
  float largest = 0;

  std::mutex lock;
  std::string unwritten;
  // Repetitions of the last entry are only counted. Otherwise, an error in every frame would fill the files.
  std::string last;
  int repetitions = 0;
  std::string failure;
  bool failureTold = false;

  void Add(const LogEntry& entry) {
    const std::lock_guard guard(lock);
    std::string text = fmt::format("{}: {}", EnumUtil::ToString(entry.Kind), entry.Text);
    if (entry.Kind != LogKind::Log) text += '\n' + entry.StackTrace;
    if (text == last) {
      ++repetitions;
      return;
    }
    countRepetitions();
    unwritten += text;
    last = std::move(text);
    // A repeated exception has already returned above, so its count waits for the next different
    // entry or the next Write().
    if (entry.Kind == LogKind::Exception || unwritten.size() > mostUnwritten) write();
  }

  void Freshen() {
    // Errors are ignored because either file may be missing, as at the first start.
    std::error_code missing;
    std::filesystem::remove(stale, missing);
    std::filesystem::rename(fresh, stale, missing);
  }

  void Clear() {
    const std::lock_guard guard(lock);
    std::filesystem::remove(stale);
    std::filesystem::remove(fresh);
    last.clear();
    repetitions = 0;
  }

  // Writes all unwritten entries. If writing has failed, returns the reason once, and an empty string after that.
  std::string Write() {
    const std::lock_guard guard(lock);
    countRepetitions();
    write();
    // `failureTold` is set only once there is a failure, because || stops at an empty one.
    return failure.empty() || std::exchange(failureTold, true) ? "" : failure;
  }

  std::string All() {
    const std::lock_guard guard(lock);
    countRepetitions();
    std::string all;
    // The older file comes first, so that the text is in order of time and the cut below drops the
    // oldest part.
    for (const std::filesystem::path& file : {stale, fresh})
      if (std::filesystem::exists(file)) all += files::Read(file);
    all += unwritten;
    return all.size() > mostHandedOut ? all.substr(all.size() - mostHandedOut) : all;
  }

 private:
  // Five equal entries in a row give the text once and "(repeated 4 times)". `last` is kept, so
  // further repetitions after a write are counted from zero without the text.
  void countRepetitions() {
    if (const int count = std::exchange(repetitions, 0)) unwritten += fmt::format("\n(repeated {} times)\n", count);
  }

  void write() {
    if (unwritten.empty()) return;
    const std::string text = std::exchange(unwritten, {});
    try {
      // Tested before appending, so a file can exceed the limit by one batch. With `largest` 1,
      // the limit is 1048576 bytes.
      if (std::filesystem::exists(fresh) && std::filesystem::file_size(fresh) > largest * 1024 * 1024) Freshen();
      GrowingFile(fresh).Append(text);
    } catch (const std::filesystem::filesystem_error& error) {
      failure = error.what();
    }
  }
};

void DeviceOutputLogProvider::onAwake() {
  const std::filesystem::path& folder = Device::Main().persistentFolder;
  kept = std::make_shared<Kept>();
  kept->fresh = folder / freshLogFileName;
  kept->stale = folder / staleLogFileName;
  kept->largest = freshenLogsSizeMb;
  kept->Freshen();
  kept->unwritten = "Log: ----- Start of New Session -----";
  listening = ListenToLog([kept = kept](const LogEntry& entry) { kept->Add(entry); });
  OutputLog();
  Start(saveOnDelay());
}

void DeviceOutputLogProvider::onDestroy() {
  OutputLog();
  listening.reset();
}

Steps<Wait> DeviceOutputLogProvider::saveOnDelay() {
  for (;;) {
    co_yield Seconds{outputLogFrequencySec};
    OutputLog();
  }
}

void DeviceOutputLogProvider::OutputLog() {
  // Write() has released the lock by now, which matters because this warning can itself reach
  // Add().
  if (const std::string failure = kept->Write(); !failure.empty()) LogWarning("The log can't be written: {}", failure);
}

std::string DeviceOutputLogProvider::TryRetrieveLogs() { return kept->All(); }

void DeviceOutputLogProvider::ClearLogs() { kept->Clear(); }

DESCRIBE_RECORD(DeviceOutputLogProvider, void, MEMBER(freshenLogsSizeMb, "freshenLogsSizeMb"),
                MEMBER(outputLogFrequencySec, "outputLogFrequencySec"), MEMBER(freshLogFileName, "freshLogFileName"),
                MEMBER(staleLogFileName, "staleLogFileName"))

}  // namespace client::core
