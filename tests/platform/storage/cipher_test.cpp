/*
 * Checks hashing, key derivation, AES, Base64 and inflating against published results, round trips
 * and damaged input. What goes in must come back byte for byte, zero bytes included, and bad input
 * must end in the right kind of exception instead of a wrong result.
 */
#include "platform/storage/cipher.h"

#include <gtest/gtest.h>

#include "platform/storage/compression.h"
#include "support/servers/deflate.h"

namespace platform {
namespace {

// The published test vectors of each algorithm.
TEST(Cipher, HashesAndKeysAreTheStandardOnes) {
  EXPECT_EQ(ToHex(HashOf(HashKind::MD5, "abc")), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(ToHex(HashOf(HashKind::SHA1, "abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(ToHex(HashOf(HashKind::SHA256, "abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(ToHex(DeriveKey("password", "salt", 4096, 20)), "4b26e5f19ecd8cad1b1bff6b7839d8b12183b633");

  // Adding a text in pieces, even an empty one, must give the same hash as the whole.
  Hash pieces(HashKind::MD5);
  pieces.Add("a");
  pieces.Add("");
  pieces.Add("bc");
  EXPECT_EQ(pieces.Finish(), HashOf(HashKind::MD5, "abc"));
}

TEST(Cipher, DecipheringNeedsTheKeyAndWholeBytes) {
  const std::string key = RandomBytes(32);
  const std::string vector = RandomBytes(16);
  // The last text is 8 bytes long in UTF-8 and has a zero byte in it, hence the explicit length.
  for (const std::string& plain : {std::string(), std::string("sixteen bytes ok"), std::string("Sünde\0!", 8)}) {
    const std::string enciphered = Encipher(plain, key, vector);
    // Padding is added even to whole blocks: 0 bytes become 16, 8 become 16 and 16 become 32.
    EXPECT_EQ(enciphered.size(), plain.size() / 16 * 16 + 16);
    EXPECT_EQ(Decipher(enciphered, key, vector), plain);
    // One byte less leaves 15 or 31, which is no whole number of blocks.
    EXPECT_THROW(Decipher(enciphered.substr(1), key, vector), CipherError);
  }
  EXPECT_THROW(Decipher("", key, vector), CipherError);
  EXPECT_THROW(Encipher("text", key.substr(1), vector), std::invalid_argument);
  // From the published vectors of AES-256 in CBC mode; the padding adds a block.
  EXPECT_EQ(
      ToHex(Encipher(FromBase64("a8G+4i5An5bpPX4Rc5MXKg=="), FromBase64("YD3rEBXKcb4rc67whX13gR81LAc7YQjXLZgQowkU3/Q="),
                     FromBase64("AAECAwQFBgcICQoLDA0ODw==")))
          .substr(0, 32),
      "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
}

TEST(Cipher, Base64IsStrict) {
  const std::pair<const char*, const char*> texts[] = {{"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
                                                       {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xff\xfe\xfd", "//79"}};
  for (const auto& [plain, encoded] : texts) {
    EXPECT_EQ(ToBase64(plain), encoded);
    EXPECT_EQ(FromBase64(encoded), plain);
  }
  // Too little padding, too much of it, a strange character, text after the padding, a space, and
  // the alphabet for web addresses are refused alike.
  for (const char* wrong : {"Zg=", "Zg", "Z===", "Zm9v!", "Zm9vYg==Zm9v", "Zm 9", "-_79"})
    EXPECT_THROW(FromBase64(wrong), std::invalid_argument) << wrong;
}

TEST(Compression, DamagedOrBoundlessDataIsRefused) {
  const std::string text = std::string(100'000, 'a') + "end";
  const std::string deflated = Deflate(text);
  EXPECT_LT(deflated.size(), 1000u);
  EXPECT_EQ(Inflate(deflated), text);
  // The compressed data marks its own end, so what follows it is ignored.
  EXPECT_EQ(Inflate(deflated + "more"), text);
  EXPECT_EQ(Inflate(Deflate("")), "");
  EXPECT_THROW(Inflate(deflated.substr(0, deflated.size() / 2)), std::runtime_error);
  EXPECT_THROW(Inflate("no deflate data"), std::runtime_error);
  // The limit is one byte short of the 100003 that come out.
  EXPECT_THROW(Inflate(deflated, text.size() - 1), std::runtime_error);
}

}  // namespace
}  // namespace platform
