#include "platform/ui/utf8.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

TEST(Utf8, OnlyValidCharactersAreRead) {
  struct Case {
    std::string_view bytes;
    char32_t character;
  };
  for (const auto& [bytes, character] : {
           Case{"a", U'a'}, Case{"ß", U'ß'}, Case{"€", U'€'}, Case{"\U0010FFFF", U'\U0010FFFF'},
           Case{"\x80", 0xFFFD},              // no lead byte
           Case{"\xE2\x82", 0xFFFD},          // cut off
           Case{"a\x80", 0xFFFD},             // longer than its first byte says
           Case{"\xC0\x80", 0xFFFD},          // a zero, spelled with two bytes
           Case{"\xED\xA0\x80", 0xFFFD},      // half of a UTF-16 pair
           Case{"\xF4\x90\x80\x80", 0xFFFD},  // beyond the last character
       }) {
    EXPECT_EQ(DecodeCharacter(bytes), character) << testing::PrintToString(bytes);
    if (character != 0xFFFD) EXPECT_EQ(EncodeCharacter(character), bytes);
  }
}

}  // namespace
}  // namespace platform
