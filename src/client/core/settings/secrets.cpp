/*
 * Encrypts texts with keys derived from the device's identifier, in two formats. An encrypted
 * preference derives both key and vector again for each access, so only the encrypted text is
 * stored. EncryptionSettings uses one key for the device and puts a random vector in front of each
 * text.
 */
#include "client/core/settings/secrets.h"

#include <cstddef>
#include <stdexcept>

#include "client/core/app/device_identifier.h"
#include "platform/device/device.h"
#include "platform/storage/cipher.h"
#include "runtime/log.h"

namespace client::core {
namespace {

constexpr std::size_t cipherKeySize = 32;
constexpr std::size_t cipherVectorSize = 16;
// The size of the initialization vector as four bytes, the lowest first.
constexpr std::string_view cipherVectorHeader{"\x10\0\0\0", 4};

struct PreferenceCipher {
  explicit PreferenceCipher(std::string_view preferenceKey) {
    std::string salt = DeviceUniqueIdentifier::ID();
    if (salt.size() < 8) {
      LogWarning("salt must be at least a length of 8, salt will be padded with = characters");
      // For example, "abc" becomes "abc=====".
      salt.resize(8, '=');
    }
    // Values stored earlier can only be read while these arguments stay the same.
    key = DeriveKey(HashOf(HashKind::SHA256, preferenceKey), salt, 1000, cipherKeySize + cipherVectorSize);
    // Of the 48 derived bytes, the last 16 are the vector and the first 32 the key. The vector is
    // copied first, because resize() cuts it off.
    vector = key.substr(cipherKeySize);
    key.resize(cipherKeySize);
  }

  std::string key;
  std::string vector;
};

std::string deviceCipherKey() {
  const std::string id = DeviceUniqueIdentifier::ID();
  return DeriveKey(HashOf(HashKind::SHA256, id), id, 100, cipherKeySize);
}

}  // namespace

std::optional<std::string> EncryptedStringPrefDefinition::load(const std::string& storageKey) const {
  const std::optional<std::string> stored = PrefDefinition::load(storageKey);
  // store() writes an empty text unencrypted, so there is nothing to decipher.
  if (!stored || stored->empty()) return stored;
  try {
    // The cipher depends on Key(), not on storageKey, so the account or namespace only decides
    // where the value is stored.
    const PreferenceCipher cipher(Key());
    return Decipher(FromBase64(*stored), cipher.key, cipher.vector);
  } catch (const std::exception& error) {
    LogError("Stored value for {} is corrupted!\n{}", storageKey, error.what());
    Device::Main().preferences.Delete(storageKey);
    Device::Main().preferences.Save();
    return std::nullopt;
  }
}

void EncryptedStringPrefDefinition::store(const std::string& storageKey, const std::string& value) const {
  const PreferenceCipher cipher(Key());
  PrefDefinition::store(storageKey, value.empty() ? value : ToBase64(Encipher(value, cipher.key, cipher.vector)));
}

std::string EncryptionSettings::Encrypt(std::string_view text) {
  const std::string vector = RandomBytes(cipherVectorSize);
  return ToBase64(std::string(cipherVectorHeader) + vector + Encipher(text, deviceCipherKey(), vector));
}

std::string EncryptionSettings::Decrypt(std::string_view contents) {
  const std::string bytes = FromBase64(contents);
  // substr() below would throw std::out_of_range for fewer than 4 bytes. With the vector, at least
  // 20 are needed.
  if (bytes.size() < cipherVectorHeader.size())
    throw std::runtime_error("Stream did not contain properly formatted byte array");
  const std::string_view rest = std::string_view(bytes).substr(cipherVectorHeader.size());
  if (!bytes.starts_with(cipherVectorHeader) || rest.size() < cipherVectorSize)
    throw std::runtime_error("Did not read byte array properly");
  return Decipher(rest.substr(cipherVectorSize), deviceCipherKey(), rest.substr(0, cipherVectorSize));
}

}  // namespace client::core
