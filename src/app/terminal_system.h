#pragma once

#include "client/terminal/system.h"
#include "platform/content/content.h"
#include "platform/device/facts.h"
#include "platform/storage/files.h"

namespace app {

// This computer, for the terminal.
class TerminalSystem : public client::terminal::System {
 public:
  std::string ReadFile(const std::filesystem::path& file) const override { return platform::files::Read(file); }
  // A match is saved at every question, and doesn't wait for the disk each time.
  void WriteFile(const std::filesystem::path& file, std::string_view bytes) const override {
    platform::files::Write(file, bytes, platform::files::Durable::No);
  }
  void RemoveUnfinishedFiles(const std::filesystem::path& folder) const override {
    platform::files::RemoveUnfinished(folder);
  }
  std::filesystem::path ContentFolder() const override { return platform::Content::FindFolder(); }
  std::int64_t PeakMemory() const override { return platform::ReadMemoryUse().peak; }
};

}  // namespace app
