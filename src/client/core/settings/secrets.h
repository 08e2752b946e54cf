#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/core/settings/pref_definition.h"

// Texts that are kept on the device, and that nobody should read by just opening a file. Their keys are derived from
// the device's identifier, which lies in the preferences: this is no defence against whoever has all of the user's
// files.

namespace client::core {

// A preference that is stored enciphered. One that can't be deciphered is told in the log and deleted.
class EncryptedStringPrefDefinition final : public PrefDefinition<std::string> {
 public:
  using PrefDefinition::PrefDefinition;

 private:
  std::optional<std::string> load(const std::string& storageKey) const override;
  void store(const std::string& storageKey, const std::string& value) const override;
};

namespace EncryptionSettings {

// Plain ASCII, and another text each time.
std::string Encrypt(std::string_view text);
// Throws a std::exception for what wasn't made by Encrypt() on this device.
std::string Decrypt(std::string_view contents);

}  // namespace EncryptionSettings
}  // namespace client::core
