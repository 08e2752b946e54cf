#pragma once

#include <cstdint>
#include <exception>
#include <filesystem>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "platform/platform.h"

namespace platform {

// Small values that outlive the program: numbers and texts under their keys, in one file.
//
//   preferences.Get<float>("musicVolume").value_or(1)
//   preferences.Set("musicVolume", 0.5f);
//   preferences.Save();
class Preferences {
 public:
  // Reads the file. A missing file counts as an empty one, and a damaged one is renamed: see files::ReadOrSetAside().
  //
  // If the file can't be opened now, Save() reads it later. Then, if a key has a value in the file and was also set in
  // the meantime, the value in the file wins. The other value is usually just a default, which the program has set
  // because it found no value.
  explicit Preferences(std::filesystem::path file);

  // Returns the value of a key, or std::nullopt if it has none of the type T: int, float or std::string.
  template <class T>
  std::optional<T> Get(std::string_view key) const {
    return valueOf<T>(entries.Find(key));
  }
  // Like Get(), but reads the value from the file, because another running copy of the program may have saved since.
  template <class T>
  std::optional<T> GetSaved(std::string_view key) const {
    return valueOf<T>(saved().Find(key));
  }
  bool Has(std::string_view key) const { return entries.contains(key); }
  // Returns a number that is different after each change, for callers that keep what they have read. No two Preferences
  // objects of this process ever have the same number.
  std::uint64_t Revision() const { return revision; }

  // Changes are lost unless Save() follows.
  void Set(std::string_view key, int value) { put(key, {.whole = value}); }
  void Set(std::string_view key, float value) { put(key, {.decimal = value}); }
  void Set(std::string_view key, std::string value) { put(key, {.text = std::move(value)}); }
  void Delete(std::string_view key);
  void DeleteAll();

  // Writes the values that were changed here to the file, and keeps what another running copy of the program has
  // changed there. If that fails, it is logged, and the next call tries again.
  void Save();
  // Returns whether the file couldn't be read or saved. Changes would then be lost when the program ends.
  bool HasFailed() const { return hasFailed; }

 private:
  // A value of one of three types. Only the member for its type is set. The file also contains the type, as in
  // `"volume": {"float": 1}`. Otherwise, this 1 would be read as an int.
  struct Entry {
    std::optional<int> whole;
    std::optional<float> decimal;
    std::optional<std::string> text;
    friend bool operator==(const Entry&, const Entry&) = default;
    RECORD(Entry);
  };
  using Entries = OrderedMap<std::string, Entry>;

  template <class T>
  static std::optional<T> valueOf(const Entry* entry) {
    if (!entry) return std::nullopt;
    if constexpr (std::is_same_v<T, int>)
      return entry->whole;
    else if constexpr (std::is_same_v<T, float>)
      return entry->decimal;
    else
      return entry->text;
  }
  void put(std::string_view key, Entry value);
  void noteChange(std::string_view key);
  void noteFailure(std::string_view what, const std::exception& error);
  // Returns the content of the file, or `entries` if the file is missing or damaged. Throws if it can't be opened.
  Entries saved() const;
  void takeIn(const Entries& all);

  const std::filesystem::path file;
  Entries entries;
  std::set<std::string, std::less<>> changed;  // the keys whose changes aren't saved yet
  static inline std::uint64_t revisions = 0;
  std::uint64_t revision = ++revisions;
  bool isRead = false;
  bool hasFailed = false;
};

}  // namespace platform
