/*
 * Keeps numbers per account under keys that join a name and the last account, and creates each
 * table of settings on first use.
 */
#include "client/shell/settings/prefs.h"

#include <fmt/format.h>

#include "client/shell/settings/activate_with_pref.h"
#include "platform/device/device.h"
#include "platform/scene/components.h"

namespace client::shell {

int PrefsTable::GetLastAccountInt(std::string_view name, int defaultValue) const {
  Preferences& store = Device::Main().preferences;
  const std::string nobodys = fmt::format("{}:", name);
  const std::string own = nobodys + LastAccount.Get();
  // If "x:" holds 7, the first read for account A moves 7 to "x:A" and resets "x:" to the default,
  // so that the next account doesn't inherit it.
  if (own != nobodys && !store.Has(own)) {
    store.Set(own, store.Get<int>(nobodys).value_or(defaultValue));
    store.Set(nobodys, defaultValue);
    store.Save();
  }
  return store.Get<int>(own).value_or(defaultValue);
}

void PrefsTable::SetLastAccountInt(std::string_view name, int value) const {
  Preferences& store = Device::Main().preferences;
  store.Set(fmt::format("{}:{}", name, LastAccount.Get()), value);
  store.Save();
}

PrefsTable& Prefs() {
  static PrefsTable table;
  return table;
}

KavonPrefsTable& KavonPrefs() {
  static KavonPrefsTable table;
  return table;
}

void RegisterSettings() {
  Prefs();
  KavonPrefs();
  components::Register<ActivateWithIntPrefDefinition>();
}

}  // namespace client::shell
