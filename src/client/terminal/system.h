#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "client/terminal/room.h"

namespace client::terminal {

// What the terminal needs of the computer that it runs on; the program hands it in. What fails throws
// std::filesystem::filesystem_error.
class System {
 public:
  virtual ~System() = default;

  virtual std::string ReadFile(const std::filesystem::path& file) const = 0;
  // Whole or not at all.
  virtual void WriteFile(const std::filesystem::path& file, std::string_view bytes) const = 0;
  // Removes from a folder what such writes have left there when their program was killed.
  virtual void RemoveUnfinishedFiles(const std::filesystem::path& folder) const = 0;

  // Where the game's texts lie, among its other content.
  virtual std::filesystem::path ContentFolder() const = 0;
  // The most bytes that the program has held so far.
  virtual std::int64_t PeakMemory() const = 0;
};

}  // namespace client::terminal
