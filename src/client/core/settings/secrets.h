#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/core/settings/pref_definition.h"

// Encryption for texts that are stored on the device, so that nobody can read them by just opening a file. The
// encryption keys are derived from the device's identifier, which is in the preferences. So this doesn't protect
// against somebody who has all of the user's files.

namespace client::core {

// A preference that is stored encrypted. If it can't be decrypted, an error is logged and it is deleted.
class EncryptedStringPrefDefinition final : public PrefDefinition<std::string> {
 public:
  using PrefDefinition::PrefDefinition;

 private:
  std::optional<std::string> load(const std::string& storageKey) const override;
  void store(const std::string& storageKey, const std::string& value) const override;
};

namespace EncryptionSettings {

// Returns plain ASCII, which is different each time, even for the same text.
std::string Encrypt(std::string_view text);
// Throws a std::exception for almost everything that wasn't made by Encrypt() on this device.
std::string Decrypt(std::string_view contents);

}  // namespace EncryptionSettings
}  // namespace client::core
