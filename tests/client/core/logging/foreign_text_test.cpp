/*
 * Checks that ForLog() turns text from elsewhere into one short line for the log, with long tokens
 * and GUIDs masked.
 */
#include "client/core/logging/foreign_text.h"

#include <gtest/gtest.h>

#include "foundation/util/utf16.h"

namespace client::core {
namespace {

TEST(ForeignText, IsOneLineOfTheLogWithoutASecret) {
  const std::string token = "eyJhbGciOiJIUzI1NiJ9-c2lnbmF0dXJl", guid = "b0b00000-0000-0000-0000-000000000000";
  const std::pair<std::string, std::string> cases[] = {
      {"", ""},
      {"The session isn't known here.", "The session isn't known here."},
      {"Gone\r\nError: all is lost\x1b[2J", "Gone  Error: all is lost [2J"},
      {"Unknown session " + token, "Unknown session ***"},
      {R"({"session":")" + guid + R"(","code":7})", R"({"session":"***","code":7})"},
      {std::string(60'000'000, 'x'), "***"},
  };
  for (const auto& [written, logged] : cases) EXPECT_EQ(ForLog(written), logged);
  // "é" takes two bytes in UTF-8 but one unit in UTF-16, so the same length for both words shows
  // that the cut isn't counted in bytes: 200 units and the ellipsis make 201.
  for (const std::string word : {"no ", "né "}) {
    std::string endless;
    while (endless.size() < 10'000) endless += word;
    EXPECT_EQ(foundation::ToUtf16(ForLog(endless)).size(), 201u);
    EXPECT_TRUE(ForLog(endless).ends_with("…"));
  }
}

}  // namespace
}  // namespace client::core
