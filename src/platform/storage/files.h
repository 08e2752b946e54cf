#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/platform.h"

// Whole files, and files that grow. What std::filesystem does by itself is not repeated here: Exists, sizes, folders,
// copies, lists. Like there, std::filesystem::filesystem_error is thrown when something fails: it has the path and the
// system's own error code, so that a full disk can be told from other reasons.

namespace platform {
namespace files {

std::string Read(const std::filesystem::path& path);

// Hands the text of a file to its reader, and answers whether there was one that the reader took. When the reader
// throws, the file is damaged: that is told in the log, and it is set aside under the name FILE.damaged. One that can't
// be opened or read may be whole, so it stays where it is, and the system's error is thrown.
bool ReadOrSetAside(const std::filesystem::path& path, const std::function<void(const std::string& text)>& reader);

// Whether a write waits until the disk has the bytes. They are then safe from a loss of power too, but it can take
// longer than a frame.
enum class Durable { No, Yes };

// Puts a file in the place of whatever stood there. Whoever reads it sees the old content or the new one and never a
// part, even if the program is killed within this call. Only the file's owner can read it. Its folder must exist.
void Write(const std::filesystem::path& path, std::string_view bytes, Durable durable = Durable::Yes);

// Removes from a folder what writes have left there whose program was killed. It never fails: such files do no harm.
void RemoveUnfinished(const std::filesystem::path& folder);

}  // namespace files

// Of all running copies of the program only one holds the lock of a name, which the system frees with the process at
// the latest. Some folders know no locks, or can't be written to: there everybody gets one.
class FileLock {
 public:
  // Waits until it is free.
  static std::shared_ptr<const FileLock> Take(const std::filesystem::path& path) { return take(path, true); }
  // None while somebody else holds it, be it in this process.
  static std::shared_ptr<const FileLock> TryTake(const std::filesystem::path& path) { return take(path, false); }

  explicit FileLock(int handle) : handle(handle) {}
  ~FileLock();
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

 private:
  static std::shared_ptr<const FileLock> take(const std::filesystem::path& path, bool waits);

  const int handle;
};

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
