/*
 * Parses the text of the configuration and answers queries for its entries. The first
 * Configuration registers itself in a global pointer, through which each ConfigDefinition reads
 * its value. Entries set at run time lie in a separate map that takes precedence over the file's.
 * Whatever may change an entry also raises the global revision, which definitions hand out as
 * their stamp, so new code that changes entries must raise it too.
 */
#include "client/core/settings/configuration.h"

#include <filesystem>
#include <type_traits>

#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "platform/content/content.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::core {
namespace {

// Doesn't own the object. The constructor sets it and the destructor clears it.
Configuration* mainConfiguration = nullptr;
std::uint64_t configurationRevision = 0;

template <class T>
std::optional<T> parseEntry(std::string_view text) {
  // Text that doesn't fit the type gives nullopt, and so the default: for a bool, "TRUE" is
  // accepted, but "1" and "yes" are not.
  if constexpr (std::is_same_v<T, bool>) {
    const std::string word = LowerCase(text);
    if (word != "true" && word != "false") return std::nullopt;
    return word == "true";
  } else if constexpr (std::is_same_v<T, int>) {
    // "+5" is read as 5. The sign in "+-5" stays, so that the text isn't taken for -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return TryParseNumber<int>(text);
  } else {
    return T(text);
  }
}

}  // namespace

Configuration::Configuration(std::string_view text) {
  // A second object stays without entries from its text and isn't registered, so its destructor
  // leaves the first one in effect.
  if (mainConfiguration) {
    LogInfo("Default Config already set.");
    return;
  }
  // Otherwise the mark would become part of the first key, or hide a "#" at the start of the text.
  if (constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF"; text.starts_with(byteOrderMark))
    text.remove_prefix(byteOrderMark.size());
  // This accepts every style of line ending. "\r\n" produces an additional empty line, which is
  // skipped because it has no "=".
  const std::string lines = Replace(text, "\r", "\n");
  for (const std::string_view line : Split(lines, '\n')) {
    // Only the first "=" separates, so a value may contain others: "a=b=c" gives the key "a" and
    // the value "b=c".
    const std::size_t equals = line.find('=');
    if (equals == line.npos || line.starts_with('#') || line.starts_with("//")) continue;
    const std::string_view key = Trimmed(line.substr(0, equals));
    // try_emplace() leaves an existing entry untouched, which is why the first of two equal keys
    // wins.
    if (!key.empty() && !values.try_emplace(LowerCase(key), Trimmed(line.substr(equals + 1))).second)
      LogInfo("Duplicate key: {} will be ignored", key);
  }
  mainConfiguration = this;
  ++configurationRevision;
}

Configuration::~Configuration() {
  if (mainConfiguration != this) return;
  mainConfiguration = nullptr;
  ++configurationRevision;
}

std::string Configuration::ReadGameFile() {
  const std::filesystem::path packaged = Content::Main().Root() / "game.cfg";
  const std::filesystem::path installed = Device::Main().persistentFolder / "game.cfg";
  std::string text;
  // Errors are only logged, because the game also starts without the file.
  CatchAndLog([&] {
    if (std::filesystem::exists(installed)) text = files::Read(installed);
    if (!std::filesystem::exists(packaged)) return;
    // The packaged text replaces the installed one, and is written only if they differ. If reading
    // it fails, `text` still holds the installed version, because the exchange happens after the
    // reading.
    if (const std::string before = std::exchange(text, files::Read(packaged)); before != text)
      files::Write(installed, text);
  });
  return text;
}

Configuration* Configuration::Find() { return mainConfiguration; }

std::uint64_t Configuration::Revision() { return configurationRevision; }

std::optional<std::string_view> Configuration::Get(std::string_view key) const {
  // Overrides are returned even if empty. The view points into the map, so it must not be used
  // after the entry is changed or deleted.
  if (const auto given = overrides.find(LowerCase(key)); given != overrides.end()) return given->second;
  const auto found = values.find(LowerCase(key));
  if (found == values.end() || found->second.empty()) return std::nullopt;
  return found->second;
}

void Configuration::SetWithoutSave(std::string_view key, std::string value) {
  overrides[LowerCase(key)] = std::move(value);
  ++configurationRevision;
}

void Configuration::DeleteWithoutSave(std::string_view key) {
  // erase() returns 0 or 1, so the revision rises only if there was an override to remove.
  configurationRevision += overrides.erase(LowerCase(key));
}

template <class T>
T ConfigDefinition<T>::read() const {
  const std::optional<std::string_view> text = mainConfiguration ? mainConfiguration->Get(this->Key()) : std::nullopt;
  return text ? parseEntry<T>(*text).value_or(Default) : Default;
}

// read() is defined in this source file, so each type that an entry may have must be instantiated
// here and declared in the header.
template class ConfigDefinition<bool>;
template class ConfigDefinition<int>;
template class ConfigDefinition<std::string>;

}  // namespace client::core
