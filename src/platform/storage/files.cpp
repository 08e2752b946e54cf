/*
 * Reads, replaces, locks and extends files with the system's own calls, and turns their failures
 * into filesystem_error. Write() fills a temporary file and renames it over the target. The
 * process id in the temporary name lets RemoveUnfinished() tell abandoned files from those still
 * in use. Write() and GrowingFile share writeAll().
 */
#include "platform/storage/files.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <utility>

#include "foundation/util/text.h"
#include "runtime/log.h"

namespace platform {
namespace {

// The extension of a file that is being written. Before it, the name has the id of the process that writes the file.
constexpr char unfinished[] = ".unfinished";

// The default reads errno at the moment of the call. Where another system call comes in between,
// such as close(), the caller must save the error first and pass it.
[[noreturn]] void fail(const char* what, const std::filesystem::path& path, int error = errno) {
  throw std::filesystem::filesystem_error(what, path, std::error_code(error, std::generic_category()));
}

bool writeAll(int handle, std::string_view bytes) {
  while (!bytes.empty()) {
    // The system may take fewer bytes than offered, so the loop goes on with the rest. A call that
    // a signal interrupts is repeated.
    const ssize_t written = ::write(handle, bytes.data(), bytes.size());
    if (written >= 0)
      bytes.remove_prefix(written);
    else if (errno != EINTR)
      return false;
  }
  return true;
}

}  // namespace

std::string files::Read(const std::filesystem::path& path) {
  const int handle = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (handle < 0) fail("The file can't be opened", path);
  std::string bytes;
  struct stat facts;
  // The size only saves reallocations. The loop below reads to the end, even if the file grows
  // meanwhile.
  if (::fstat(handle, &facts) == 0) bytes.reserve(facts.st_size);
  char buffer[1 << 16];
  ssize_t count;
  while ((count = ::read(handle, buffer, sizeof buffer)) != 0) {
    if (count > 0) {
      bytes.append(buffer, count);
    } else if (const int error = errno; error != EINTR) {
      ::close(handle);
      fail("The file can't be read", path, error);
    }
  }
  ::close(handle);
  return bytes;
}

bool files::ReadOrSetAside(const std::filesystem::path& path, const std::function<void(const std::string&)>& reader) {
  std::string text;
  try {
    text = Read(path);
  } catch (const std::filesystem::filesystem_error& error) {
    if (error.code() == std::errc::no_such_file_or_directory) return false;
    throw;
  }
  // Separate from the reading above, so that only an exception of the reader renames the file.
  try {
    reader(text);
    return true;
  } catch (const std::exception& error) {
    LogError("{} can't be read: {}", path.string(), error.what());
    std::error_code ignored;
    // Replaces an older .damaged file. If renaming fails, the file keeps its name.
    std::filesystem::rename(path, path.string() + ".damaged", ignored);
    return false;
  }
}

void files::Write(const std::filesystem::path& path, std::string_view bytes, Durable durable) {
  const std::string ending = "." + std::to_string(::getpid()) + unfinished;
  // For "a.json" and process 4711, this gives a name like "a.json.k3TxQ9.4711.unfinished". It is
  // in the target's folder, because rename() can't move a file to another file system.
  std::string temporary = path.string() + ".XXXXXX" + ending;
  // From the start, only the owner can read this file.
  const int handle = ::mkostemps(temporary.data(), static_cast<int>(ending.size()), O_CLOEXEC);
  if (handle < 0) fail("The file can't be written", path);
  // The bytes must be on the disk before the renaming, or a loss of power could leave the new name
  // with incomplete content.
  bool written = writeAll(handle, bytes) && (durable == Durable::No || ::fsync(handle) == 0);
  int error = errno;
  // Closing can report a late write error. An earlier error is kept, because it is the cause.
  if (::close(handle) != 0 && written) {
    written = false;
    error = errno;
  }
  if (written && ::rename(temporary.c_str(), path.c_str()) == 0) return;
  if (written) error = errno;
  ::unlink(temporary.c_str());
  fail("The file can't be written", path, error);
}

void files::RemoveUnfinished(const std::filesystem::path& folder) {
  std::error_code ignored;
  for (std::filesystem::directory_iterator file(folder, ignored), end; file != end; file.increment(ignored)) {
    if (file->path().extension() != unfinished) continue;
    // Taking ".unfinished" off "a.json.k3TxQ9.4711.unfinished" leaves ".4711" as the extension,
    // and the dot is skipped below.
    const std::string number = file->path().stem().extension().string();
    const int writer = number.empty() ? 0 : TryParseNumber<int>(std::string_view(number).substr(1)).value_or(0);
    // Signal 0 sends nothing and only checks whether the process exists. Only ESRCH proves that it
    // is gone: a process of another user gives a different error, and its file stays. Ids of 0 or
    // less would address groups of processes.
    if (writer > 0 && ::kill(writer, 0) != 0 && errno == ESRCH) std::filesystem::remove(file->path(), ignored);
  }
}

std::shared_ptr<const FileLock> FileLock::take(const std::filesystem::path& path, bool waits) {
  const int handle = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  // Made before locking, so that each way out closes the handle. A negative handle also makes a
  // lock, which holds nothing.
  auto lock = std::make_shared<const FileLock>(handle);
  // The lock belongs to this opening of the file, not to the process, so a second attempt in the
  // same process is refused too.
  if (handle < 0 || ::flock(handle, waits ? LOCK_EX : LOCK_EX | LOCK_NB) == 0) return lock;
  if (errno == EWOULDBLOCK) return nullptr;
  static bool isTold = false;
  if (!std::exchange(isTold, true))
    LogWarning("{} can't be locked: {}", path.string(), std::generic_category().message(errno));
  return lock;
}

FileLock::~FileLock() {
  // Closing the handle also frees the lock.
  if (handle >= 0) ::close(handle);
}

GrowingFile::GrowingFile(std::filesystem::path path)
    : path(std::move(path)), handle(::open(this->path.c_str(), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600)) {
  // The parameter has been moved from, so the message needs the member.
  if (handle < 0) fail("The file can't be opened", this->path);
  // Starts with the length of what is already there, and Append() counts on from it.
  size = ::lseek(handle, 0, SEEK_END);
}

GrowingFile::~GrowingFile() { ::close(handle); }

void GrowingFile::Append(std::string_view bytes) {
  if (!writeAll(handle, bytes)) fail("The file can't be written", path);
  size += static_cast<std::int64_t>(bytes.size());
}

}  // namespace platform
