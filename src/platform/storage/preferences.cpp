#include "platform/storage/preferences.h"

#include <utility>

#include "foundation/json/json.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace platform {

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
  noteChange();
}

void Preferences::noteChange() {
  changed = true;
  revision = ++revisions;
}

void Preferences::Delete(std::string_view key) {
  if (entries.erase(key)) noteChange();
}

void Preferences::DeleteAll() {
  if (!entries.empty()) noteChange();
  entries.clear();
}

void Preferences::Save() {
  if (!changed) return;
  try {
    // Sliders save at each step, so this may not wait for the disk.
    files::Write(file, JSON::ToJSON(entries, JsonWriter::Layout::Indented), files::Durable::No);
    changed = false;
  } catch (const std::exception& error) {
    LogError("The preferences can't be saved: {}", error.what());
  }
}

}  // namespace platform
