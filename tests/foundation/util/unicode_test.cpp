/*
 * Checks two string helpers: one strips combining marks from letters, the other strips invisible
 * format characters, but only from the front of the text.
 */
#include "foundation/util/unicode.h"

#include <gtest/gtest.h>

namespace foundation {
namespace {

TEST(Unicode, MarksAreRemovedHoweverTheyAreWritten) {
  // The stroke in ø is no combining mark, and 한 must come back whole.
  const std::pair<const char*, const char*> cases[] = {
      {"Crème brûlée", "Creme brulee"},
      {"Cre\u0300me", "Creme"},
      {"Việt Ǻ", "Viet A"},
      {"ά й が", "α и か"},
      {"ø ß 한 \U0001F98A", "ø ß 한 \U0001F98A"},
      {"", ""},
  };
  for (const auto& [text, plain] : cases) EXPECT_EQ(RemoveDiacritics(text), plain);
}

TEST(Unicode, OnlyLeadingFormatCharactersAreRemoved) {
  EXPECT_EQ(RemoveUnicodeFormatting("\uFEFF\u200E12\u200E €"), "12\u200E €");
  EXPECT_EQ(RemoveUnicodeFormatting("\u200E"), "");
}

}  // namespace
}  // namespace foundation
