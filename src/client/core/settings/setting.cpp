/*
 * Keeps a register of the existing settings, which enter and leave it with their constructor and
 * destructor.
 */
#include "client/core/settings/setting.h"

#include <map>
#include <stdexcept>

namespace client::core {
namespace {

std::map<std::string_view, SettingDefinition*>& settingsByKey() {
  // The map's keys are views of each setting's own key, so an entry must go before its setting
  // does.
  static std::map<std::string_view, SettingDefinition*> settings;
  return settings;
}

}  // namespace

SettingDefinition::SettingDefinition(std::string name) : key(std::move(name)) {
  if (key.empty()) throw std::invalid_argument("Key cannot be empty.");
  // When this throws, the destructor doesn't run, so the entry of the first setting stays.
  if (!settingsByKey().emplace(key, this).second) throw std::invalid_argument("Two settings have the key " + key);
}

SettingDefinition::~SettingDefinition() { settingsByKey().erase(key); }

SettingDefinition& PrefsManager::Find(std::string_view key) {
  const auto found = settingsByKey().find(key);
  if (found == settingsByKey().end()) throw std::runtime_error("No pref found for key:" + std::string(key));
  return *found->second;
}

}  // namespace client::core
