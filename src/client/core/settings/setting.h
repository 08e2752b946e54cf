#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/core/core.h"
#include "foundation/attributes/versioned_model.h"
#include "foundation/ids/typed_id.h"

namespace client::core {

// A value that may change. Whenever it does, so does its version.
template <class T>
class ISetting {
 public:
  virtual ~ISetting() = default;
  virtual T Get() const = 0;
  virtual std::uint64_t Version() const = 0;
};

// A fixed value where a setting is expected.
template <class T>
class ConstantSetting final : public ISetting<T> {
 public:
  explicit ConstantSetting(T value) : value(std::move(value)) {}

  T Get() const override { return value; }
  std::uint64_t Version() const override { return 1; }

 private:
  const T value;
};

// A value with a key: a preference, or an entry of the configuration. Two settings can't have the same key
// at the same time. The constructor throws std::invalid_argument if the key is empty or in use.
class SettingDefinition : public VersionedModel {
 public:
  ~SettingDefinition() override;
  SettingDefinition(const SettingDefinition&) = delete;
  SettingDefinition& operator=(const SettingDefinition&) = delete;

  const std::string& Key() const { return key; }

 protected:
  explicit SettingDefinition(std::string key);

 private:
  const std::string key;
};

// A setting that can be changed without saving. Such a change takes effect at once, but is only kept if it is saved.
class IRevertableSetting {
 public:
  virtual ~IRevertableSetting() = default;
  // Throws std::invalid_argument if the text can't be converted to a value of this setting.
  virtual void SetTextWithoutSave(std::string_view text) = 0;
  virtual void DeleteWithoutSave() = 0;
  // Save() and Revert() do nothing if there is no unsaved change.
  virtual void Save() = 0;
  virtual void Revert() = 0;
};

// A setting whose value is stored in the preferences or the configuration. It keeps a copy of the value, and only reads
// the value again if the preferences or the configuration may have changed. So Get() and Version() are cheap. A setting
// may exist longer than the Preferences or Configuration object that its value was read from.
template <class T>
class Setting : public SettingDefinition, public ISetting<T> {
 public:
  T Get() const override { return current(); }
  // Increases when Get() returns another value than before, or the value of another account.
  std::uint64_t Version() const final {
    current();
    return VersionedModel::Version();
  }

 protected:
  using SettingDefinition::SettingDefinition;

  // While this stays the same, read() returns the same value.
  struct Stamp {
    std::uint64_t source = 0;
    std::uint64_t storageNamespace = 0;
    AccountID account;
    std::uint64_t waiting = 0;
    friend bool operator==(const Stamp&, const Stamp&) = default;
  };
  virtual Stamp stamp() const = 0;
  virtual T read() const = 0;

 private:
  const T& current() const {
    if (const Stamp now = stamp(); readAt != now) {
      T fresh = read();
      if (readAt && (fresh != value || readAt->account != now.account)) markDirty();
      value = std::move(fresh);
      readAt = now;
    }
    return value;
  }

  mutable T value{};
  mutable std::optional<Stamp> readAt;
};

// Finds settings by their keys, for content that refers to them.
namespace PrefsManager {

// Throws std::runtime_error when there is no such key. Letter case counts.
SettingDefinition& Find(std::string_view key);

// Throws std::bad_cast when the setting is no `Definition`.
template <class Definition>
Definition& GetConfig(std::string_view key) {
  return dynamic_cast<Definition&>(Find(key));
}

}  // namespace PrefsManager
}  // namespace client::core
