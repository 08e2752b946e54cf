#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "client/terminal/room.h"

namespace client::terminal {

// What the terminal needs from the computer that it runs on; the program implements it. Failures throw
// std::filesystem::filesystem_error.
class System {
 public:
  virtual ~System() = default;

  virtual std::string ReadFile(const std::filesystem::path& file) const = 0;
  // Writes the file completely or not at all.
  virtual void WriteFile(const std::filesystem::path& file, std::string_view bytes) const = 0;
  // Removes the temporary files that WriteFile() has left in a folder because the program was killed.
  virtual void RemoveUnfinishedFiles(const std::filesystem::path& folder) const = 0;
  // Returns the lock that this file stands for, or nullptr while another program holds it.
  virtual std::shared_ptr<const void> TryLock(const std::filesystem::path& file) const = 0;

  // Returns the folder of the game's content, which has the texts.
  virtual std::filesystem::path ContentFolder() const = 0;
  // Returns the most memory that the program has used so far, in bytes.
  virtual std::int64_t PeakMemory() const = 0;
};

}  // namespace client::terminal
