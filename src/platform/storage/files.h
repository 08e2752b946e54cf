#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "platform/platform.h"

// Whole files, and files that grow. What std::filesystem does by itself is not repeated here: Exists, sizes, folders,
// copies, lists. Like there, std::filesystem::filesystem_error is thrown when something fails: it has the path and the
// system's own error code, so that a full disk can be told from other reasons.

namespace platform {
namespace files {

std::string Read(const std::filesystem::path& path);

// Whether a write waits until the disk has the bytes. They are then safe from a loss of power too, but it can take
// longer than a frame.
enum class Durable { No, Yes };

// Puts a file in the place of whatever stood there. Whoever reads it sees the old content or the new one and never a
// part, even if the program is killed within this call. Only the file's owner can read it. Its folder must exist.
void Write(const std::filesystem::path& path, std::string_view bytes, Durable durable = Durable::Yes);

// Removes from a folder what writes have left there whose program was killed. It never fails: such files do no harm.
void RemoveUnfinished(const std::filesystem::path& folder);

}  // namespace files

// A file that bytes are added to: a download, or a log. It is made when it is missing.
class GrowingFile {
 public:
  explicit GrowingFile(std::filesystem::path path);
  ~GrowingFile();
  GrowingFile(const GrowingFile&) = delete;
  GrowingFile& operator=(const GrowingFile&) = delete;

  // The bytes are in the file when this returns.
  void Append(std::string_view bytes);
  std::int64_t Size() const { return size; }

 private:
  const std::filesystem::path path;
  int handle;
  std::int64_t size;
};

}  // namespace platform
