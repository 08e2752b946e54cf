#include "platform/storage/preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <utility>

#include "foundation/json/json.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace platform {
namespace {

// Of all running copies of the program only one holds it; the others wait for the milliseconds that this takes. Some
// folders of a network know no locks. There two copies may undo each other's changes, but one alone loses nothing.
class OneAtATime {
 public:
  explicit OneAtATime(const std::string& lock) : handle(::open(lock.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    static bool isTold = false;
    if (handle >= 0 && ::flock(handle, LOCK_EX) != 0 && !std::exchange(isTold, true))
      LogWarning("{} can't be locked: {}", lock, std::generic_category().message(errno));
  }
  ~OneAtATime() {
    if (handle >= 0) ::close(handle);
  }
  OneAtATime(const OneAtATime&) = delete;

 private:
  const int handle;
};

}  // namespace

DESCRIBE_RECORD(Preferences::Entry, void, MEMBER(whole, "int"), MEMBER(decimal, "float"), MEMBER(text, "string"))

Preferences::Preferences(std::filesystem::path path) : file(std::move(path)) {
  if (!std::filesystem::exists(file)) return;
  try {
    entries = JSON::Parse<OrderedMap<std::string, Entry>>(files::Read(file));
  } catch (const std::exception& error) {
    LogError("The preferences in {} can't be read: {}", file.string(), error.what());
    std::error_code ignored;
    std::filesystem::rename(file, file.string() + ".damaged", ignored);
  }
}

void Preferences::put(std::string_view key, Entry value) {
  const auto [entry, isNew] = entries.try_emplace(key, value);
  if (!isNew && entry->second == value) return;
  entry->second = std::move(value);
  noteChange(key);
}

void Preferences::noteChange(std::string_view key) {
  changed.emplace(key);
  revision = ++revisions;
}

void Preferences::Delete(std::string_view key) {
  if (entries.erase(key)) noteChange(key);
}

void Preferences::DeleteAll() {
  for (const auto& [key, value] : std::exchange(entries, {})) noteChange(key);
}

Preferences::Entries Preferences::saved() const {
  Entries all;
  std::error_code ignored;
  return std::filesystem::exists(file, ignored) && JSON::TryDeserialize(files::Read(file), all) ? all : entries;
}

void Preferences::Save() {
  if (changed.empty()) return;
  try {
    const OneAtATime turn(file.string() + ".lock");
    Entries all = saved();
    for (const std::string& key : changed) {
      if (const Entry* own = entries.Find(key))
        all[key] = *own;
      else
        all.erase(key);
    }
    // Sliders save at each step, so this may not wait for the disk.
    files::Write(file, JSON::ToJSON(all, JsonWriter::Layout::Indented), files::Durable::No);
    changed.clear();
  } catch (const std::exception& error) {
    LogError("The preferences can't be saved: {}", error.what());
  }
}

}  // namespace platform
