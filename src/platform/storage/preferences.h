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
  // Reads the file. A missing one is an empty one; a damaged one is set aside: see files::ReadOrSetAside(). One that
  // can't be opened just now is read later, by Save(), and what was set meanwhile gives way to what it holds: at the
  // start the program sets a lot that it would otherwise have found there.
  explicit Preferences(std::filesystem::path file);

  // The value of a key, when it has one of the kind T: int, float or std::string.
  template <class T>
  std::optional<T> Get(std::string_view key) const {
    return valueOf<T>(entries.Find(key));
  }
  // The same as the file has it by now: another running copy of the program may have saved since.
  template <class T>
  std::optional<T> GetSaved(std::string_view key) const {
    return valueOf<T>(saved().Find(key));
  }
  bool Has(std::string_view key) const { return entries.contains(key); }
  // Another number after each change, and never one that other preferences of this process have had: for those who keep
  // what they have read.
  std::uint64_t Revision() const { return revision; }

  // Changes are lost unless Save() follows.
  void Set(std::string_view key, int value) { put(key, {.whole = value}); }
  void Set(std::string_view key, float value) { put(key, {.decimal = value}); }
  void Set(std::string_view key, std::string value) { put(key, {.text = std::move(value)}); }
  void Delete(std::string_view key);
  void DeleteAll();

  // Puts what was changed here into the file: what another running copy of the program has changed there stays. When
  // that fails it is told in the log, and the next call tries again.
  void Save();
  // Whether that is so: what was changed here would be lost with the program.
  bool HasFailed() const { return hasFailed; }

 private:
  // A value: one of the three. In the file each tells its kind, so that a volume of 1 is still a decimal.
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
  // What the file holds; all that is held here, when there is none or it is damaged. Throws when it can't be opened.
  Entries saved() const;
  void takeIn(const Entries& all);

  const std::filesystem::path file;
  Entries entries;
  std::set<std::string, std::less<>> changed;  // the keys
  static inline std::uint64_t revisions = 0;
  std::uint64_t revision = ++revisions;
  bool isRead = false;
  bool hasFailed = false;
};

}  // namespace platform
