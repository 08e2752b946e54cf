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

// A value that may change. A version is remembered to notice that.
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

// A value that is known by a key: a preference, or an entry of the configuration. A key names one of them in the whole
// process; an empty one, or one that is taken, throws std::invalid_argument.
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

// A setting whose changes can wait: they show at once, but are only kept once they are saved.
class IRevertableSetting {
 public:
  virtual ~IRevertableSetting() = default;
  // Throws std::invalid_argument for a text that is no such value.
  virtual void SetTextWithoutSave(std::string_view text) = 0;
  virtual void DeleteWithoutSave() = 0;
  // These two do nothing when no change waits.
  virtual void Save() = 0;
  virtual void Revert() = 0;
};

// A setting holds no value of its own, only a copy of what its source said last. So tables of settings can outlive any
// number of devices and configurations, and looking at a version costs a few comparisons.
template <class T>
class Setting : public SettingDefinition, public ISetting<T> {
 public:
  T Get() const override { return current(); }
  // Moves when Get() would answer something else.
  std::uint64_t Version() const final {
    current();
    return VersionedModel::Version();
  }

 protected:
  using SettingDefinition::SettingDefinition;

  // While this stays the same, read() would answer the same.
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

// For content that names a setting.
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
