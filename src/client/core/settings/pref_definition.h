#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/localization/locale.h"
#include "client/core/screen/resolution.h"
#include "client/core/settings/setting.h"

namespace client::core {

// Whose a preference is, and with that what follows its key in the store. Without either, it is the device's.
struct PrefScope {
  // While this has a text, the preference is another one: "rememberLogin.test".
  const Setting<std::string>* storageNamespace = nullptr;
  // Each account has its own: "AcceptedEULA." and the account's identifier. Get(), Set() and Delete() throw
  // std::logic_error while nobody is signed in.
  bool perAccount = false;
};
constexpr PrefScope PerAccount{.perAccount = true};

// Tells preferences who is signed in; none when nobody is. Accounts belong to a room above, which sets this.
void SetAccountOfPreferences(std::function<AccountID()> signedIn);

// Something that a person chose, or that the program remembers for them, in the device's preferences. A change is in
// the file when its call returns, unless it waits to be saved. One that waits is lost with the account that it is for.
template <class T>
class PrefDefinition : public Setting<T>, public IRevertableSetting {
 public:
  explicit PrefDefinition(std::string key, T defaultValue = {}, PrefScope scope = {})
      : Setting<T>(std::move(key)), defaultValue(std::move(defaultValue)), scope(scope) {}

  // What is stored, or the default when that is nothing or makes no sense.
  T Get() const final;
  // Writes nothing when that is stored already.
  void Set(const T& value);
  void Delete();

  void SetWithoutSave(const T& value);
  void SetTextWithoutSave(std::string_view text) final;
  void DeleteWithoutSave() final;
  void Save() final;
  void Revert() final;

 protected:
  virtual T fallback() const { return defaultValue; }
  virtual std::optional<T> load(const std::string& storageKey) const;
  virtual void store(const std::string& storageKey, const T& value) const;

 private:
  typename Setting<T>::Stamp stamp() const final;
  T read() const final;
  std::string storageKey() const;
  AccountID owner() const;
  void keepWaiting(std::optional<T> change);

  const T defaultValue;
  const PrefScope scope;

  struct Change {
    AccountID owner;
    std::optional<T> value;  // none for a deletion
  };
  std::optional<Change> waiting;
  std::uint64_t changes = 0;
};
extern template class PrefDefinition<bool>;
extern template class PrefDefinition<int>;
extern template class PrefDefinition<float>;
extern template class PrefDefinition<std::string>;
extern template class PrefDefinition<Locale>;
extern template class PrefDefinition<ScreenSettings>;
extern template class PrefDefinition<std::vector<AccountID>>;

class AccountsPrefDefinition final : public PrefDefinition<std::vector<AccountID>> {
 public:
  using PrefDefinition::PrefDefinition;

  void Add(AccountID account);
  void Remove(AccountID account);
};

// Until something is chosen: the full screen, in its own resolution.
class ScreenPrefsDefinition final : public PrefDefinition<ScreenSettings> {
 public:
  ScreenPrefsDefinition() : PrefDefinition("video.screen") {}

  bool IsChosen() const { return load(Key()).has_value(); }

 private:
  ScreenSettings fallback() const override { return {ScreenResolution::Native()}; }
};

}  // namespace client::core
