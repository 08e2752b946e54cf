/*
 * Checks text helpers: showing values as text, joining, replacing and shortening, reading
 * hexadecimal bytes, numbers and query strings, and converting between UTF-8 and UTF-16. Strings
 * are UTF-8, but Ellipsify counts UTF-16 units, so characters of several bytes or units appear in
 * the cases. Malformed input has differing outcomes: bytes in hexadecimal throw, numbers give
 * nullopt, and broken encodings are replaced.
 */
#include "foundation/util/text.h"

#include <gmock/gmock.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/util/utf16.h"

namespace foundation {
namespace {

using testing::ElementsAre;
using testing::Pair;

VORN_ENUM(Colour, Red, Green);

struct Clearing {
  std::string ToString() const { return "Clearing " + std::to_string(number); }
  int number;
};

TEST(Text, ThingsShowAsTexts) {
  EXPECT_EQ(TextOf("fox"), "fox");
  EXPECT_EQ(TextOf(-12), "-12");
  EXPECT_EQ(TextOf(0.5f), "0.5");
  EXPECT_EQ(TextOf(0.1), "0.1");
  EXPECT_EQ(TextOf(Colour::Green), "Green");
  // A shared pointer shows as the object it points to, by that object's ToString.
  EXPECT_EQ(TextOf(std::make_shared<Clearing>(Clearing{4})), "Clearing 4");
  EXPECT_EQ(TextOf(std::optional<int>()), "");
}

TEST(Text, Joins) {
  // An empty optional shows as nothing but keeps its separators.
  EXPECT_EQ(JoinString(std::vector<std::optional<int>>{1, std::nullopt, 3}, ","), "1,,3");
  EXPECT_EQ(JoinString(std::vector{Colour::Red}, ", "), "Red");
  EXPECT_EQ(JoinString(std::vector<int>{}, ", "), "");
}

TEST(Text, ReplacesParts) {
  EXPECT_EQ(Without("\"a\" and \"\"", "\""), "a and ");
  // Matches are taken from the left and don't overlap, so the last a remains. An empty search text
  // changes nothing.
  EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
  EXPECT_EQ(Replace("aaa", "", "b"), "aaa");
  // A written-out backslash with n and a br tag both become line breaks, and a real line break
  // stays.
  EXPECT_EQ(ParseNewLines("one\\ntwo<br>three\n"), "one\ntwo\nthree\n");
}

TEST(Text, EllipsifiesByUtf16Units) {
  EXPECT_EQ(Ellipsify("Trümmel", 7, "…"), "Trümmel");
  // The limit covers the kept text without the ellipsis. The ü is one unit, though it takes two
  // bytes.
  EXPECT_EQ(Ellipsify("Trümmel", 3, "…"), "Trü…");
  // The emoji takes two units, so a limit of 2 would split it, and it is dropped whole.
  EXPECT_EQ(Ellipsify("a😀b", 2, "."), "a.") << "half a character is none";
  EXPECT_EQ(Ellipsify("a😀b", 3, "."), "a😀.");
}

TEST(Text, ReadsHexadecimalBytes) {
  EXPECT_THAT(HexStringToBytes("00fFa7"), ElementsAre(0x00, 0xFF, 0xA7));
  EXPECT_THAT([] { HexStringToBytes("abc"); },
              testing::ThrowsMessage<std::invalid_argument>("Hex string cannot contain an odd number of characters."));
  EXPECT_THROW(HexStringToBytes("1x"), std::invalid_argument);
  // A sign is no hexadecimal digit, even though number parsers often accept one.
  EXPECT_THROW(HexStringToBytes("-1"), std::invalid_argument);
}

TEST(Text, SplitsAndReadsNumbers) {
  EXPECT_THAT(Split("a,,b,", ','), ElementsAre("a", "", "b", ""));
  EXPECT_THAT(Split("", ','), ElementsAre(""));
  EXPECT_EQ(TryParseNumber<int>("-12"), -12);
  EXPECT_EQ(TryParseNumber<std::uint32_t>("fFffFFff", 16), 0xFFFFFFFF);
  // The whole text must be a number, without spaces or a 0x prefix. The last case is one more than
  // the greatest int.
  for (const char* text : {"", "1x", " 1", "0x1", "2147483648"})
    EXPECT_EQ(TryParseNumber<int>(text), std::nullopt) << text;
}

TEST(Text, ReadsQueryStrings) {
  // What precedes the question mark is dropped. A part without a value, like b, or with two equals
  // signs, like c=2=3, becomes a key with an empty value.
  EXPECT_THAT(ParseQueryString("x?a=1&b&c=2=3"),
              ElementsAre(Pair("a", ElementsAre("1")), Pair("b", ElementsAre("")), Pair("c", ElementsAre(""))));
  // Here the text up to the question mark includes Key=1, so just the later KEY counts. Keys turn
  // to lower case, %20 isn't decoded, and the trailing & adds an empty key.
  EXPECT_THAT(ParseQueryString("Key=1&d=?%20&KEY=2&"),
              ElementsAre(Pair("%20", ElementsAre("")), Pair("key", ElementsAre("2")), Pair("", ElementsAre(""))));
  EXPECT_THAT(ParseQueryString("Key=1&KEY=2"), ElementsAre(Pair("key", ElementsAre("1", "2"))));
}

TEST(Utf16, ConvertsBothWays) {
  // The characters take one, two, three, four and four bytes in UTF-8; the last two need a pair of
  // units in UTF-16.
  const std::string text = "aß€😀\U0010FFFF";
  const std::u16string units = u"aß€😀\U0010FFFF";
  EXPECT_EQ(ToUtf16(text), units);
  EXPECT_EQ(ToUtf8(units), text);
}

TEST(Utf16, ReplacesWhatIsBroken) {
  // In these cases every byte of a broken sequence gets its own replacement character, so the
  // number of U+FFFD equals the number of bad bytes.
  const std::pair<std::string, std::u16string> cases[] = {
      {"\xFFz", u"\uFFFDz"},                              // no lead byte
      {"\xE2\x82", u"\uFFFD\uFFFD"},                      // cut off
      {"\xC0\xAF", u"\uFFFD\uFFFD"},                      // a slash, encoded in two bytes
      {"\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},            // half of a UTF-16 pair
      {"\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"},  // beyond the last character
  };
  for (const auto& [text, units] : cases) EXPECT_EQ(ToUtf16(text), units) << testing::PrintToString(text);
  // A second half without a first and a first half at the end are each replaced, and the letter
  // between them survives.
  EXPECT_EQ(ToUtf8(std::u16string{0xDC00, u'a', 0xD800}), "\uFFFDa\uFFFD");
}

}  // namespace
}  // namespace foundation
