#pragma once

#include <cstddef>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/platform.h"

// Hashes and ciphers, and the conversion of bytes to hexadecimal and Base64 texts. Bytes are held in strings.

namespace platform {

enum class HashKind { MD5, SHA1, SHA256 };

// The hash of bytes that come piece by piece.
class Hash {
 public:
  explicit Hash(HashKind kind);
  ~Hash();

  void Add(std::string_view bytes);
  // The hash of all that was added, as bytes: see ToHex(). Nothing can be added any more.
  std::string Finish();

 private:
  struct State;
  std::unique_ptr<State> state;
};

std::string HashOf(HashKind kind, std::string_view bytes);

// Bytes that nobody can guess.
std::string RandomBytes(std::size_t count);

// Derives a key from a password with PBKDF2 over HMAC-SHA1.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, std::size_t length);

// Thrown if bytes can't be deciphered, because they are damaged or were enciphered with another key.
struct CipherError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// AES with a key of 32 bytes and a start vector of 16, in CBC mode with PKCS#7 padding. It hides a text but doesn't
// prove where it comes from: a damaged text may fail to decipher, or come out as nonsense.
std::string Encipher(std::string_view plain, std::string_view key, std::string_view vector);
std::string Decipher(std::string_view enciphered, std::string_view key, std::string_view vector);

// Two lower-case digits a byte.
std::string ToHex(std::string_view bytes);

// Base64 with the standard alphabet and padding. A text that isn't exactly that throws std::invalid_argument.
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

}  // namespace platform
