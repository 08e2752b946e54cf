/*
 * Keeps the preferences in memory and merges them into a JSON file that other running copies may
 * also write. Each change puts its key into `changed`. Save() locks the file, reads it again,
 * applies just those keys and writes the result. If this throws, the keys still in `changed` wait
 * for the next Save().
 */
#include "platform/storage/preferences.h"

#include <utility>

#include "foundation/json/json.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace platform {

DESCRIBE_RECORD(Preferences::Entry, void, MEMBER(whole, "int"), MEMBER(decimal, "float"), MEMBER(text, "string"))

Preferences::Preferences(std::filesystem::path path) : file(std::move(path)) {
  try {
    entries = saved();
    isRead = true;
  } catch (const std::exception& error) {
    noteFailure("read", error);
  }
}

void Preferences::put(std::string_view key, Entry value) {
  // A new key counts as a change even though its value equals the one just inserted.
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

// Logs the first of several failures in a row; a successful Save() makes the next one count as
// first again.
void Preferences::noteFailure(std::string_view what, const std::exception& error) {
  if (!std::exchange(hasFailed, true)) LogError("The preferences can't be {}: {}", what, error.what());
}

Preferences::Entries Preferences::saved() const {
  Entries all;
  return files::ReadOrSetAside(file, [&](const std::string& text) { all = JSON::Parse<Entries>(text); }) ? all
                                                                                                         : entries;
}

void Preferences::takeIn(const Entries& all) {
  for (const auto& [key, value] : all) {
    entries[key] = value;
    changed.erase(key);
  }
  revision = ++revisions;
  isRead = true;
}

void Preferences::Save() {
  // Goes on without changes if the file hasn't been read yet, so that its values still get in.
  if (changed.empty() && isRead) return;
  try {
    const auto turn = FileLock::Take(file.string() + ".lock");
    Entries all = saved();
    if (!isRead) takeIn(all);
    for (const std::string& key : changed) {
      // A changed key that is missing from `entries` was deleted here, so it must leave the file
      // too.
      if (const Entry* own = entries.Find(key))
        all[key] = *own;
      else
        all.erase(key);
    }
    // Sliders save at each step, so this may not wait for the disk.
    files::Write(file, JSON::ToJSON(all, JsonWriter::Layout::Indented), files::Durable::No);
    changed.clear();
    hasFailed = false;
  } catch (const std::exception& error) {
    noteFailure("saved", error);
  }
}

}  // namespace platform
