#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "client/core/settings/setting.h"

namespace client::core {

// The configuration of the program: addresses of services, and switches. It is created at start-up and kept. While
// there is none, every entry has its default value.
//
// The text consists of lines with `key=value`; spaces around keys and values are ignored. Letter case doesn't matter in
// keys. If a key occurs twice, the first one counts. A line that begins with "#" or "//", without a space before it, is
// a comment.
class Configuration {
 public:
  // Has no effect if there already is a Configuration.
  explicit Configuration(std::string_view text);
  ~Configuration();
  Configuration(const Configuration&) = delete;
  Configuration& operator=(const Configuration&) = delete;

  // Returns the text of "game.cfg" in the device's persistent folder, or an empty text if there is no such file. If
  // there is a "game.cfg" in the content folder, this first copies it to the persistent folder.
  static std::string ReadGameFile();

  // Returns the configuration in effect, or nullptr.
  static Configuration* Find();
  // Returns a number that changes whenever an entry may have a new value.
  static std::uint64_t Revision();

  // Returns nullopt if there is no such entry, or if its value in the configuration file is empty.
  std::optional<std::string_view> Get(std::string_view key) const;
  // Overrides an entry until DeleteWithoutSave() or the end of the program. The file isn't changed. Unlike in the file,
  // an empty value counts as a value.
  void SetWithoutSave(std::string_view key, std::string value);
  void DeleteWithoutSave(std::string_view key);

 private:
  // The entries of the file, and those that SetWithoutSave() has set. All keys are in lower case.
  std::unordered_map<std::string, std::string> values, overrides;
};

// An entry of the configuration: a bool, an int or a std::string. If the entry is missing or isn't of this type, it has
// the default value.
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
