#pragma once

#include "client/terminal/system.h"
#include "platform/content/content.h"
#include "platform/device/facts.h"
#include "platform/storage/files.h"

namespace app {

// Gives the terminal access to the files and the memory use of this computer.
class TerminalSystem : public client::terminal::System {
 public:
  std::string ReadFile(const std::filesystem::path& file) const override { return platform::files::Read(file); }
  // Doesn't wait until the bytes are on the disk, because a match is saved at every question.
  void WriteFile(const std::filesystem::path& file, std::string_view bytes) const override {
    platform::files::Write(file, bytes, platform::files::Durable::No);
  }
  void RemoveUnfinishedFiles(const std::filesystem::path& folder) const override {
    platform::files::RemoveUnfinished(folder);
  }
  std::shared_ptr<const void> TryLock(const std::filesystem::path& file) const override {
    return platform::FileLock::TryTake(file);
  }
  std::filesystem::path ContentFolder() const override { return platform::Content::FindFolder(); }
  std::int64_t PeakMemory() const override { return platform::ReadMemoryUse().peak; }
};

}  // namespace app
