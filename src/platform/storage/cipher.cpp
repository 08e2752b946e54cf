/*
 * Wraps OpenSSL's hashes, AES, random numbers and key derivation, and converts bytes to and from
 * text. Encipher() and Decipher() share runCipher(), and HashOf() takes a Hash through its
 * required order: construct, add, finish. Failures of the library become exceptions through
 * must(), except in the last step of the cipher, which has its own error.
 */
#include "platform/storage/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <cstdint>

namespace platform {
namespace {

const unsigned char* raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

// Checks the result of a call that only fails if the library itself is broken or out of memory.
void must(int result) {
  if (result != 1) throw std::runtime_error("The cryptographic library failed");
}

const EVP_MD* methodOf(HashKind kind) {
  switch (kind) {
    case HashKind::MD5:
      return EVP_md5();
    case HashKind::SHA1:
      return EVP_sha1();
    case HashKind::SHA256:
      return EVP_sha256();
  }
  throw std::invalid_argument("There is no such hash");
}

std::string runCipher(bool encipher, std::string_view bytes, std::string_view key, std::string_view vector) {
  // OpenSSL gets bare pointers and reads 32 and 16 bytes from them whatever the strings hold, so
  // shorter ones must be refused here.
  if (key.size() != 32 || vector.size() != 16)
    throw std::invalid_argument("The cipher needs a key of 32 bytes and a vector of 16");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                &EVP_CIPHER_CTX_free);
  must(EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, raw(key), raw(vector), encipher));
  // The padding adds 1 to 16 bytes: 5 bytes become 16, and 16 become 32. Deciphering needs no more
  // room than this either.
  std::string result(bytes.size() + 16, '\0');
  int size = 0;
  int rest = 0;
  must(EVP_CipherUpdate(context.get(), raw(result), &size, raw(bytes), static_cast<int>(bytes.size())));
  // When deciphering, this step checks the padding, which is where a wrong key or damage usually
  // shows. It writes behind the `size` bytes that the update has produced, so the result has `size
  // + rest` bytes.
  if (EVP_CipherFinal_ex(context.get(), raw(result) + size, &rest) != 1)
    throw CipherError("The bytes are damaged, or were enciphered with another key");
  result.resize(size + rest);
  return result;
}

constexpr std::string_view Base64Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

struct Hash::State {
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context{EVP_MD_CTX_new(), &EVP_MD_CTX_free};
};

Hash::Hash(HashKind kind) : state(std::make_unique<State>()) {
  must(EVP_DigestInit_ex(state->context.get(), methodOf(kind), nullptr));
}

// Defined here, because the unique_ptr can only delete a State where that type is complete.
Hash::~Hash() = default;

void Hash::Add(std::string_view bytes) { must(EVP_DigestUpdate(state->context.get(), bytes.data(), bytes.size())); }

std::string Hash::Finish() {
  // There is room for the longest hash that the library knows, and the real length is cut out
  // below: 16 bytes for MD5, 32 for SHA256.
  std::string hash(EVP_MAX_MD_SIZE, '\0');
  unsigned int size = 0;
  must(EVP_DigestFinal_ex(state->context.get(), raw(hash), &size));
  hash.resize(size);
  return hash;
}

std::string HashOf(HashKind kind, std::string_view bytes) {
  Hash hash(kind);
  hash.Add(bytes);
  return hash.Finish();
}

std::string RandomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  must(RAND_bytes(raw(bytes), static_cast<int>(count)));
  return bytes;
}

// The same four arguments give the same key, so whoever needs the key again must keep the salt and
// the number of iterations.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, std::size_t length) {
  std::string key(length, '\0');
  must(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), raw(salt), static_cast<int>(salt.size()),
                         iterations, EVP_sha1(), static_cast<int>(length), raw(key)));
  return key;
}

std::string Encipher(std::string_view plain, std::string_view key, std::string_view vector) {
  return runCipher(true, plain, key, vector);
}

std::string Decipher(std::string_view enciphered, std::string_view key, std::string_view vector) {
  return runCipher(false, enciphered, key, vector);
}

std::string ToHex(std::string_view bytes) {
  constexpr std::string_view digits = "0123456789abcdef";
  std::string text;
  text.reserve(bytes.size() * 2);
  // The byte must be unsigned: a negative char would give an index outside of `digits`. 0xAF gives
  // 10 and 15, so "af".
  for (const unsigned char byte : bytes) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

std::string ToBase64(std::string_view bytes) {
  // The library writes a closing zero as well.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  // For 4 bytes, the text has room for 6 / 3 * 4 + 1 = 9 characters. The call returns 8, without
  // the closing zero, which is cut off.
  text.resize(EVP_EncodeBlock(raw(text), raw(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::string FromBase64(std::string_view text) {
  std::string_view digits = text;
  // At most two signs of padding are removed. A third one stays, and fails below because it isn't
  // in the alphabet.
  for (int padding = 0; padding < 2 && digits.ends_with('='); ++padding) digits.remove_suffix(1);
  if (text.size() % 4 != 0) throw std::invalid_argument("The text is no Base64: its length is wrong");
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t held = 0;
  int heldBits = 0;
  for (const char digit : digits) {
    const std::size_t value = Base64Alphabet.find(digit);
    if (value == std::string_view::npos) throw std::invalid_argument("The text is no Base64: it has other characters");
    // In "TWFu", T is 19 and W is 22, which makes 19 * 64 + 22 = 1238 in 12 bits. Shifted by 4
    // that is 77, the letter M, and 4 bits wait for the next digit. Older bits stay in `held`, but
    // the cast to char drops them.
    held = held << 6 | static_cast<std::uint32_t>(value);
    heldBits += 6;
    if (heldBits < 8) continue;
    heldBits -= 8;
    bytes += static_cast<char>(held >> heldBits);
  }
  return bytes;
}

}  // namespace platform
