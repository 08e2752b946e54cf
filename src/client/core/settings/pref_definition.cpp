/*
 * Gives preferences their types, owners and unsaved changes on top of the device's key-value
 * store. A change first waits in memory, together with the account it was made for; read() prefers
 * it to the stored value until Save() writes it to the store or Revert() drops it. Stored<T>
 * splits or converts a value into what the store can hold. Get() goes through the cache in
 * Setting, which calls read() again only when stamp() differs, so whatever can change the result
 * of read() has to show up in stamp().
 */
#include "client/core/settings/pref_definition.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>
#include <type_traits>

#include "foundation/json/json.h"
#include "platform/device/device.h"

namespace client::core {
namespace {

// A local static is created at the first call, so the function can be set or asked for even while
// globals of other files are being initialized.
std::function<AccountID()>& accountOfPreferences() {
  static std::function<AccountID()> signedIn;
  return signedIn;
}

// Until SetAccountOfPreferences() is called, the function is empty and calling it would throw
// std::bad_function_call. That case counts as nobody signed in.
AccountID signedInAccount() { return accountOfPreferences() ? accountOfPreferences()() : AccountID(); }

void demandAccount(const PrefScope& scope) {
  if (scope.perAccount && signedInAccount().IsNone())
    throw std::logic_error("Account Preference cannot be accessed until Account exists.");
}

Preferences& prefStore() { return Device::Main().preferences; }

// Defines how a type is saved in the store, which itself only supports int, float and std::string.
template <class T>
struct Stored {
  static std::optional<T> Load(const std::string& key) { return prefStore().Get<T>(key); }
  static void Store(const std::string& key, const T& value) { prefStore().Set(key, value); }
};

template <>
struct Stored<bool> {
  static std::optional<bool> Load(const std::string& key) {
    const std::optional<int> number = Stored<int>::Load(key);
    // Store() writes 0 or 1, but any other number, such as 2, loads as true.
    return number ? std::optional(*number != 0) : std::nullopt;
  }
  static void Store(const std::string& key, bool value) { Stored<int>::Store(key, value); }
};

// Enums are stored by number, so renumbering the values of E changes the meaning of what is
// already on devices.
template <NamedEnum E>
struct Stored<E> {
  static std::optional<E> Load(const std::string& key) {
    const std::optional<int> number = Stored<int>::Load(key);
    return number ? EnumUtil::TryFromInt<E>(*number) : std::nullopt;
  }
  static void Store(const std::string& key, E value) { Stored<int>::Store(key, static_cast<int>(value)); }
};

template <class T>
struct Stored<std::vector<T>> {
  static std::optional<std::vector<T>> Load(const std::string& key) {
    std::vector<T> list;
    // A text that isn't a valid list counts as not stored, so read() falls back to the default
    // instead of failing.
    if (!JSON::TryDeserialize(Stored<std::string>::Load(key).value_or(""), list)) return std::nullopt;
    return list;
  }
  static void Store(const std::string& key, const std::vector<T>& list) { prefStore().Set(key, JSON::ToJSON(list)); }
};

template <>
struct Stored<ScreenResolution> {
  static std::array<std::string, 2> Keys(const std::string& key) { return {key + ".x", key + ".y"}; }
  static std::optional<ScreenResolution> Load(const std::string& key) {
    const auto [x, y] = Keys(key);
    const std::optional<int> width = Stored<int>::Load(x), height = Stored<int>::Load(y);
    return width && height ? std::optional(ScreenResolution{*width, *height}) : std::nullopt;
  }
  static void Store(const std::string& key, const ScreenResolution& size) {
    const auto [x, y] = Keys(key);
    Stored<int>::Store(x, size.Width);
    Stored<int>::Store(y, size.Height);
  }
};

template <>
struct Stored<ScreenSettings> {
  // Save() deletes exactly the keys listed here, so they must match those that Load() and Store()
  // use. For "video.screen" they are "video.screen.resolution.x", "video.screen.resolution.y" and
  // "video.screen.windowed".
  static std::array<std::string, 3> Keys(const std::string& key) {
    const auto [x, y] = Stored<ScreenResolution>::Keys(key + ".resolution");
    return {x, y, key + ".windowed"};
  }
  static std::optional<ScreenSettings> Load(const std::string& key) {
    const std::optional<ScreenResolution> size = Stored<ScreenResolution>::Load(key + ".resolution");
    const std::optional<bool> isWindowed = Stored<bool>::Load(key + ".windowed");
    return size && isWindowed ? std::optional(ScreenSettings{*size, *isWindowed}) : std::nullopt;
  }
  static void Store(const std::string& key, const ScreenSettings& screen) {
    Stored<ScreenResolution>::Store(key + ".resolution", screen.Resolution);
    Stored<bool>::Store(key + ".windowed", screen.IsWindowed);
  }
};

// Strings are taken as they stand, while numbers and bool are read as JSON. Other types, such as
// lists and ScreenResolution, have no text form here, so SetTextWithoutSave() throws for them.
template <class T>
std::optional<T> parse(std::string_view text) {
  if constexpr (std::is_same_v<T, std::string>) {
    return T(text);
  } else if constexpr (std::is_arithmetic_v<T>) {
    T value{};
    return JSON::TryDeserialize(text, value) ? std::optional(value) : std::nullopt;
  } else {
    return std::nullopt;
  }
}

}  // namespace

void SetAccountOfPreferences(std::function<AccountID()> signedIn) { accountOfPreferences() = std::move(signedIn); }

template <class T>
T PrefDefinition<T>::Get() const {
  // Only this check stops a read without an account. Version() doesn't pass through here, so it
  // can be asked while nobody is signed in.
  demandAccount(scope);
  return Setting<T>::Get();
}

template <class T>
void PrefDefinition<T>::Set(const T& value) {
  SetWithoutSave(value);
  Save();
}

template <class T>
void PrefDefinition<T>::Delete() {
  DeleteWithoutSave();
  Save();
}

template <class T>
void PrefDefinition<T>::SetWithoutSave(const T& value) {
  // Get() includes a waiting change, so going back to the stored value replaces that change. A
  // value equal to the default isn't stored if nothing was stored before.
  if (Get() != value) keepWaiting(value);
}

template <class T>
void PrefDefinition<T>::SetTextWithoutSave(std::string_view text) {
  const std::optional<T> value = parse<T>(text);
  if (!value) throw std::invalid_argument(fmt::format("{} can't be \"{}\"", this->Key(), text));
  SetWithoutSave(*value);
}

template <class T>
void PrefDefinition<T>::DeleteWithoutSave() {
  demandAccount(scope);
  keepWaiting(std::nullopt);
}

template <class T>
void PrefDefinition<T>::keepWaiting(std::optional<T> change) {
  // There is room for one change: a newer one replaces the older, even if that was made for
  // another account.
  waiting = Change{owner(), std::move(change)};
  // The store hasn't changed yet, so this count is what tells the cache to read again.
  ++changes;
}

template <class T>
void PrefDefinition<T>::Revert() {
  waiting.reset();
  ++changes;
}

template <class T>
void PrefDefinition<T>::Save() {
  // The change is taken out before the owner is compared, so a change for another account is
  // dropped rather than kept for a later Save().
  const std::optional<Change> change = std::exchange(waiting, std::nullopt);
  ++changes;
  if (!change || change->owner != owner()) return;
  if (change->value) {
    store(storageKey(), *change->value);
  } else if constexpr (requires { Stored<T>::Keys(""); }) {
    // Nothing is stored under the plain key of such a type, so its parts are deleted one by one.
    for (const std::string& key : Stored<T>::Keys(storageKey())) prefStore().Delete(key);
  } else {
    prefStore().Delete(storageKey());
  }
  prefStore().Save();
}

template <class T>
std::optional<T> PrefDefinition<T>::load(const std::string& storageKey) const {
  return Stored<T>::Load(storageKey);
}

template <class T>
void PrefDefinition<T>::store(const std::string& storageKey, const T& value) const {
  Stored<T>::Store(storageKey, value);
}

template <class T>
typename Setting<T>::Stamp PrefDefinition<T>::stamp() const {
  // Each part covers one reason to read again: the store was changed, the namespace gives another
  // key, another account signed in, or a waiting change came or went. When account A is replaced
  // by B, the owner differs even if nothing was written.
  return {prefStore().Revision(), scope.storageNamespace ? scope.storageNamespace->Version() : 0, owner(), changes};
}

template <class T>
AccountID PrefDefinition<T>::owner() const {
  // Preferences that aren't per account get an empty owner, so their waiting changes match whoever
  // is signed in.
  return scope.perAccount ? signedInAccount() : AccountID();
}

template <class T>
T PrefDefinition<T>::read() const {
  // A waiting deletion has no value and gives the default at once, although the old value is still
  // in the store. A change made for another account is passed over here.
  if (waiting && waiting->owner == owner()) return waiting->value.value_or(fallback());
  std::optional<T> stored = load(storageKey());
  return stored ? *std::move(stored) : fallback();
}

template <class T>
std::string PrefDefinition<T>::storageKey() const {
  // The account takes precedence: if a scope has both, the namespace isn't part of the key.
  const std::string suffix = scope.perAccount         ? signedInAccount().ToString()
                             : scope.storageNamespace ? scope.storageNamespace->Get()
                                                      : "";
  return suffix.empty() ? this->Key() : this->Key() + "." + suffix;
}

// The member templates are defined only in this file, so a preference of a new type needs a line
// here, or its users won't link.
template class PrefDefinition<bool>;
template class PrefDefinition<int>;
template class PrefDefinition<float>;
template class PrefDefinition<std::string>;
template class PrefDefinition<Locale>;
template class PrefDefinition<ScreenResolution>;
template class PrefDefinition<ScreenSettings>;
template class PrefDefinition<std::vector<AccountID>>;

void AccountsPrefDefinition::Add(AccountID account) {
  std::vector<AccountID> accounts = Get();
  // Duplicates aren't filtered: an account added twice has two entries, and Remove() erases the
  // first.
  accounts.push_back(account);
  Set(accounts);
}

void AccountsPrefDefinition::Remove(AccountID account) {
  std::vector<AccountID> accounts = Get();
  if (const auto found = std::ranges::find(accounts, account); found != accounts.end()) accounts.erase(found);
  Set(accounts);
}

}  // namespace client::core
