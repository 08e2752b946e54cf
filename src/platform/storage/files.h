#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/platform.h"

// Reads and writes whole files, and appends to growing ones. For everything else, such as sizes, folders, copies and
// lists, use std::filesystem directly. Like there, failures throw std::filesystem::filesystem_error. It has the path
// and the system's own error code, so that a full disk can be told from other reasons.

namespace platform {
namespace files {

std::string Read(const std::filesystem::path& path);

// Passes the text of a file to `reader`, and returns whether the file exists and the reader accepts it. If the reader
// throws, the file is damaged: that is logged, and the file is renamed to FILE.damaged. A file that can't be opened or
// read may be intact, so it stays where it is, and the system's error is thrown.
bool ReadOrSetAside(const std::filesystem::path& path, const std::function<void(const std::string& text)>& reader);

// Whether a write waits until the disk has the bytes. They are then safe from a loss of power too, but it can take
// longer than a frame.
enum class Durable { No, Yes };

// Writes a file, and replaces any old one. Other programs see the old content or the new one, never a part, even if
// this program is killed during the call. Only the file's owner can read it. Its folder must exist.
void Write(const std::filesystem::path& path, std::string_view bytes, Durable durable = Durable::Yes);

// Removes the temporary files that Write() has left in a folder because the program was killed. Errors are ignored,
// since such files do no harm.
void RemoveUnfinished(const std::filesystem::path& folder);

}  // namespace files

// A lock that only one of all running copies of the program can hold for each path. The system frees it when the
// process ends, at the latest. In a folder that doesn't support locks, or can't be written to, everybody gets the lock.
class FileLock {
 public:
  // Waits until the lock is free.
  static std::shared_ptr<const FileLock> Take(const std::filesystem::path& path) { return take(path, true); }
  // Returns nullptr while anybody else holds the lock, even if that is in this process.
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
