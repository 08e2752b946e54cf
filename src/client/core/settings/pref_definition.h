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

// Decides whom a preference belongs to, and so what is appended to its key in the store. By default, it belongs to the
// device.
struct PrefScope {
  // While this setting isn't empty, its text is appended to the key, so the preference has a separate value. For
  // example, the text "test" changes the key "rememberLogin" to "rememberLogin.test".
  const Setting<std::string>* storageNamespace = nullptr;
  // Each account has its own value, under a key such as "AcceptedEULA." and the account's identifier. Get(), Set() and
  // Delete() throw std::logic_error while nobody is signed in.
  bool perAccount = false;
};
constexpr PrefScope PerAccount{.perAccount = true};

// Sets the function that returns the signed-in account, or an empty AccountID if nobody is signed in. AccountProvider
// calls this, because client::core can't use AccountProvider itself.
void SetAccountOfPreferences(std::function<AccountID()> signedIn);

// A preference of the device: something that a user has chosen, or that the program remembers for them. Set() and
// Delete() write the file before they return. SetWithoutSave() and DeleteWithoutSave() take effect at once, but are
// only written to the file by Save(). If the change was made for an account that is no longer signed in, Save()
// discards it.
template <class T>
class PrefDefinition : public Setting<T>, public IRevertableSetting {
 public:
  explicit PrefDefinition(std::string key, T defaultValue = {}, PrefScope scope = {})
      : Setting<T>(std::move(key)), defaultValue(std::move(defaultValue)), scope(scope) {}

  // Returns the current value, or the default if none is stored or the stored one is invalid.
  T Get() const final;
  // Writes nothing if Get() already returns this value, unless there is an unsaved change.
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
    std::optional<T> value;  // nullopt for a deletion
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

// The screen mode and resolution: by default, full screen with the screen's native resolution.
class ScreenPrefsDefinition final : public PrefDefinition<ScreenSettings> {
 public:
  ScreenPrefsDefinition() : PrefDefinition("video.screen") {}

  bool IsChosen() const { return load(Key()).has_value(); }

 private:
  ScreenSettings fallback() const override { return {ScreenResolution::Native()}; }
};

}  // namespace client::core
