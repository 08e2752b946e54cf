#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "client/core/settings/setting.h"

namespace client::core {

// What the program was set up with: addresses of services, and switches. Start-up makes one and keeps it; while there
// is none, every entry has its default.
//
// The text has lines of `key=value`, which are trimmed on both sides. Letter case makes no difference to a key, and of
// two the first counts. A line that begins with "#" or "//", with no blank before, is a comment.
class Configuration {
 public:
  // One that is made while another one lives has no effect.
  explicit Configuration(std::string_view text);
  ~Configuration();
  Configuration(const Configuration&) = delete;
  Configuration& operator=(const Configuration&) = delete;

  // The text of "game.cfg" in the device's persistent folder; empty when there is none. A file of that name in the
  // content is copied over it first.
  static std::string ReadGameFile();

  // The one in effect, or none.
  static Configuration* Find();
  // Another number whenever an entry may read otherwise.
  static std::uint64_t Revision();

  // None for an empty value in the file, too.
  std::optional<std::string_view> Get(std::string_view key) const;
  // Holds for this run, or until it is taken back; the file stays as it is. An empty text counts as well.
  void SetWithoutSave(std::string_view key, std::string value);
  void DeleteWithoutSave(std::string_view key);

 private:
  // By their keys in lower case.
  std::unordered_map<std::string, std::string> values, overrides;
};

// An entry of the configuration: a bool, an int or a std::string. One that isn't there, or isn't of its type, has the
// default.
template <class T>
class ConfigDefinition final : public Setting<T> {
 public:
  explicit ConfigDefinition(std::string key, T defaultValue = {})
      : Setting<T>(std::move(key)), Default(std::move(defaultValue)) {}

  const T Default;

 private:
  typename Setting<T>::Stamp stamp() const override { return {.source = Configuration::Revision()}; }
  T read() const override;
};
extern template class ConfigDefinition<bool>;
extern template class ConfigDefinition<int>;
extern template class ConfigDefinition<std::string>;

}  // namespace client::core
