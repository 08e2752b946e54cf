/*
 * Checks how content is loaded, shared and unloaded, how fonts measure text, and how colors are
 * parsed. Each test writes its files before Start() and then works on the running program's
 * content.
 */
#include "platform/content/content.h"

#include "platform/content/font.h"
#include "platform/content/palette.h"
#include "platform/content/picture.h"
#include "platform/content/text_content.h"
#include "platform/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class ContentTest : public PlatformTest {};

TEST_F(ContentTest, WhatIsLoadedStaysWhileItIsInUse) {
  Write("a/one.txt", "1");
  Write("a/two.txt", "2");
  Content& content = Start().AllContent();
  EXPECT_THAT(content.Paths("a/"), ElementsAre("a/one", "a/two"));
  auto one = content.Load<TextContent>("a/one");
  // Only a weak pointer is kept, so UnloadUnused() may drop this text, while "one" is held and
  // must stay the same object.
  std::weak_ptr<const TextContent> two = content.Load<TextContent>("a/two");
  EXPECT_EQ(content.Load<TextContent>("a/one"), one);
  content.UnloadUnused();
  EXPECT_TRUE(two.expired());
  EXPECT_EQ(content.Load<TextContent>("a/one"), one);
  EXPECT_EQ(content.Find<TextContent>("a/three"), nullptr);
  EXPECT_THAT(complaints, IsEmpty());
}

TEST_F(ContentTest, TextsAreAsWideAtEverySize) {
  // The first font file doesn't exist, and the next in the list takes its place without a
  // complaint.
  Write("fonts/body.json", R"({"regular": ["NoSuchFont.ttf", "DejaVuSans.ttf"], "bold": ["DejaVuSans-Bold.ttf"]})");
  const FontPtr font = Start().AllContent().Load<Font>("fonts/body");
  const float width = font->Width("Mouse and fox ", 10);
  EXPECT_FLOAT_EQ(font->Width("Mouse and fox ", 37), width * 3.7f);
  // The pieces of a text are together as wide as the whole.
  EXPECT_NEAR(font->Width("Mouse ", 10) + font->Width("and fox ", 10), width, 0.1f);
  EXPECT_GT(font->Width("Mouse and fox ", 10, {.bold = true}), width);
  // A tab is as wide as four spaces, and a carriage return has no width.
  EXPECT_EQ(font->Width("\tfox\r", 10), font->Width("    fox", 10));
  EXPECT_GT(font->Ascent(10), font->Descent(10));
  EXPECT_THAT(complaints, IsEmpty());
}

TEST_F(ContentTest, ColorsHaveNames) {
  Write("ui/palette.json", R"({"leaf": "#00ff00"})");
  Start();
  // The last two digits are the alpha: hexadecimal 80 is 128 of 255.
  EXPECT_EQ(ParseColor("#ff000080")->a, 128.0f / 255);
  EXPECT_EQ(ParseColor("leaf"), (Color{0, 1, 0, 1}));
  EXPECT_EQ(ParseColor("leaf 0.5"), (Color{0, 1, 0, 0.5f}));
  // A color needs six or eight digits after "#", and a name followed by a space needs a number.
  for (const char* wrong : {"", "#ff00", "#gg0000", "branch", "leaf half", "leaf "})
    EXPECT_FALSE(ParseColor(wrong)) << wrong;
}

}  // namespace
}  // namespace platform
