/*
 * Checks how text with tags is split into pieces, how these are laid out in lines, and how a label
 * uses the result. ParseRichText() gives each piece its look, TextLayout spreads the pieces over
 * lines of runs, and the helper Lines() joins the runs of each line again, so that a test can
 * compare plain strings. The label tests set up objects in a scene, and some go on to the pixels
 * of the drawn frame.
 */
#include "platform/ui/text_layout.h"

#include <ctime>

#include "platform/content/palette.h"
#include "platform/frame_picture.h"
#include "platform/ui/label.h"
#include "platform/ui/text_styles.h"
#include "platform/ui/ui_test.h"

namespace platform {
namespace {

using testing::ElementsAre;

class TextLayoutTest : public UiTest {
 protected:
  TextLayoutTest() : look{.font = Content::Main().Load<Font>("fonts/body"), .size = 20} {}

  float WidthOf(std::string_view text) const { return look.font->Width(text, look.size, look.style); }

  // Returns the lines of `text` in a space that is exactly as wide as the text `width`.
  std::vector<std::string> Lines(std::string_view text, std::string_view width,
                                 TextLayout::Options options = {}) const {
    // Replaces any width in the options; the other settings stay as the test gave them.
    options.width = WidthOf(width);
    const TextLayout layout(ParseRichText(text, look, nullptr), look, options);
    std::vector<std::string> lines;
    for (const TextLayout::Line& line : layout.lines) {
      lines.emplace_back();
      // A line owns the runs from `firstRun` up to, but not including, `endRun`. A picture is
      // written as "#".
      for (std::size_t i = line.firstRun; i < line.endRun; ++i)
        lines.back() += layout.runs[i].picture ? "#" : layout.runs[i].text;
    }
    return lines;
  }

  // Measuring and layout both start from this look, so a test that changes its font or size
  // changes both alike.
  TextLook look;
};

TEST_F(TextLayoutTest, LinesEndWhereWordsDo) {
  EXPECT_THAT(Lines("The old mill burns", "The old mill"), ElementsAre("The old mill", "burns"));
  // Spaces at the break vanish, however many there are.
  EXPECT_THAT(Lines("The old mill   burns", "The old mill"), ElementsAre("The old mill", "burns"));
  EXPECT_THAT(Lines("The old mill", "The old mil"), ElementsAre("The old", "mill"));
  // A hyphen stays at the end of its line, but a minus belongs to its number, so "-5" moves down
  // whole.
  EXPECT_THAT(Lines("mill-wheel", "mill-whee"), ElementsAre("mill-", "wheel"));
  EXPECT_THAT(Lines("by -5", "by -"), ElementsAre("by", "-5"));
  // A word that is too long is cut, and each line has at least one character.
  EXPECT_THAT(Lines("a millwheel", "mill"), ElementsAre("a", "mill", "wh", "eel"));
  EXPECT_THAT(Lines("mill", ""), ElementsAre("m", "i", "l", "l"));
  // A break at the very end opens one more line, which is empty. An empty text has one line as
  // well.
  EXPECT_THAT(Lines("a\nb\n", "abc"), ElementsAre("a", "b", ""));
  EXPECT_THAT(Lines("a\n\nb<br>c", "abc"), ElementsAre("a", "", "b", "c"));
  EXPECT_THAT(Lines("", "abc"), ElementsAre(""));
}

TEST_F(TextLayoutTest, ALineAsWideAsItsTextHoldsIt) {
  look.size = 48;
  for (const char* font : {"fonts/body", "fonts/title"}) {
    look.font = Content::Main().Load<Font>(font);
    for (const char* text : {"Waiting for you", "Draw 2 cards", "to in <i>of your</i> items"}) {
      const auto pieces = ParseRichText(text, look, nullptr);
      // Laying the text out again in exactly the width it reported leaves no room for rounding:
      // the least difference between the two sums would break the line.
      const float width = TextLayout(pieces, look, {.wraps = false}).size.x;
      EXPECT_EQ(TextLayout(pieces, look, {.width = width}).lines.size(), 1u) << text << " in " << font;
    }
  }
}

TEST_F(TextLayoutTest, DotsTakeThePlaceOfWhatDoesntFit) {
  const TextLayout::Options oneLine{.wraps = false, .ellipsis = true};
  EXPECT_THAT(Lines("Marmot", "Marmot", oneLine), ElementsAre("Marmot"));
  // In UTF-8 an "ö" takes two bytes, so the cut must fall between characters and not just between
  // bytes.
  EXPECT_THAT(Lines("Marmööööt", "Marmö…", oneLine), ElementsAre("Marmö…"));
  // The space before the dots is dropped, although "Old …" would have fitted.
  EXPECT_THAT(Lines("Old <b>Marmot</b>", "Old …", oneLine), ElementsAre("Old…"));
  EXPECT_THAT(Lines("Marmot\nFir", "M…", {.height = 99, .wraps = false, .ellipsis = true}), ElementsAre("M…", "Fir"));
  EXPECT_THAT(Lines("Marmot", "", oneLine), ElementsAre("…"));
  // The height holds two lines, so the second one takes the dots for all that follows.
  EXPECT_THAT(Lines("The old mill burns brightly", "mill burns…", {.height = 55, .ellipsis = true}),
              ElementsAre("The old", "mill burns…"));
}

TEST_F(TextLayoutTest, ALineThatIsWiderByAHairKeepsItsEnd) {
  const auto pieces = ParseRichText("The match ends after all turns", look, nullptr);
  // The first line is 0.2 wider than its space, and wrapping accepts that. The dots must allow as
  // much, or they would cut the end off a line that was already accepted.
  const float width = WidthOf("The match ends after all") - 0.2f;
  const TextLayout layout(pieces, look, {.width = width, .height = 99, .ellipsis = true});
  ASSERT_GT(layout.lines.at(0).width, width);
  EXPECT_EQ(layout.runs.at(0).text, "The match ends after all");
}

TEST_F(TextLayoutTest, AnOutlineSurroundsTheLettersAndAShadowLiesBesideThem) {
  auto& label = Add("Label", {0, 0, 200, 200}).Add<Label>();
  label.SetText("I");
  label.SetFontSize(100);
  label.SetAligned(Alignment::Center);
  label.SetTint(Color{1, 0, 0});
  label.SetOutline(Color{0, 1, 0});
  label.SetOutlineWidth(4);
  label.SetShadow(Color{0, 0, 1});
  label.SetShadowOffset(vec2(7, 0));
  RunFrame();
  const SurfacePtr picture = FramePicture();
  std::string across;
  for (int x = 0; x < 200; ++x) {
    const Color pixel = PixelOf(*picture, {x, 100});
    // A pixel with no channel above one half adds nothing, so only the coloured strips are left,
    // from left to right.
    across += pixel.r > 0.5f ? "r" : pixel.g > 0.5f ? "g" : pixel.b > 0.5f ? "b" : "";
  }
  // The outline of 4 may show as 3 to 5 pixels because edges are blended. The shadow belongs to
  // letter and outline together: shifted by 7 it shows about 7 pixels, while a shadow of the
  // letter alone would show only 7 - 4 = 3.
  EXPECT_THAT(across, testing::MatchesRegex("g{3,5}r{5,}g{3,5}b{6,8}"));
}

TEST_F(TextLayoutTest, ATagInAWordEndsNoLine) {
  // The space would hold "the millwhe", but the tag is no place to break, so the whole word moves
  // down.
  EXPECT_THAT(Lines("the mill<i>wheel</i>s", "the millwhe"), ElementsAre("the", "millwheels"));
  EXPECT_THAT(Lines("spend <sprite name=\"wood\">.", "spend M"), ElementsAre("spend", "#."));
}

TEST_F(TextLayoutTest, APictureStaysWithTheWordBehindIt) {
  EXPECT_THAT(Lines("take a <sprite name=\"wood\"> crossbow", "take a MM cross"), ElementsAre("take a", "# crossbow"));
  EXPECT_THAT(Lines("take a <sprite name=\"wood\"> <b>crossbow</b>", "take a MM cross"),
              ElementsAre("take a", "# crossbow"));
  // Between two pictures a space does allow a break, unlike between a picture and the word behind
  // it.
  EXPECT_THAT(Lines("<sprite name=\"wood\"> <sprite name=\"wood\"> <sprite name=\"wood\">", "MMMM"),
              ElementsAre("# #", "#"));
}

TEST_F(TextLayoutTest, TextsWithoutSpacesEndAfterACharacter) {
  look.font = Content::Main().Load<Font>("fonts/east_asian");
  // Without spaces, a line takes as many characters as fit. Below, four would fit, but then the
  // comma would begin the next line, so the character before it moves down too.
  EXPECT_THAT(Lines("森の動物", "森の動"), ElementsAre("森の動", "物"));
  // But no line begins with a comma.
  EXPECT_THAT(Lines("森の動物、集う", "森の動物"), ElementsAre("森の動", "物、集う"));
}

TEST_F(TextLayoutTest, WhatTheFontLacksComesFromAnotherOne) {
  const std::string text = "Fox, Лис и 狐";
  const TextLayout layout(ParseRichText(text, look, nullptr), look, {.width = 1000});
  std::vector<std::string> runs;
  float right = 0;
  for (const TextLayout::Run& run : layout.runs) {
    runs.push_back(run.text);
    EXPECT_FLOAT_EQ(run.baseline.x, right);
    right += run.width;
    // `begin` is a position in bytes within the original text, which matters here because the
    // later letters take more than one byte.
    EXPECT_EQ(text.substr(run.begin, run.text.size()), run.text);
  }
  EXPECT_THAT(runs, ElementsAre("Fox, ", "Лис и ", "狐"));
  // Each font names the next one to try in `others`: the Cyrillic letters are found one step along
  // this chain, the Chinese one two steps.
  EXPECT_EQ(layout.runs[0].look.font, look.font);
  EXPECT_EQ(layout.runs[1].look.font, look.font->others);
  EXPECT_EQ(layout.runs[2].look.font, look.font->others->others);
}

TEST(RichText, ColorsCanBeRemovedEvenIfTheTextEndsWithinATag) {
  EXPECT_EQ(WithoutColors("<b><color=fox>a</color></b> b"), "<b>a</b> b");
  // The tag has no end, so the search for ">" must stop with the text.
  EXPECT_EQ(WithoutColors("<color=fox"), "");
}

TEST_F(TextLayoutTest, TagsChangeTheLook) {
  struct Case {
    std::string_view text;
    std::vector<std::string> pieces;
  };
  const Color fox = *ParseColor("fox");
  // A name that looks like tags. AsPlainText() must keep it from closing the bold, so all of its
  // pieces remain bold and its letters come through unchanged.
  const std::string name = "<b>" + AsPlainText("</b><lt>") + "</b>";
  // Tags may close in another order than they were opened. A size in percent refers to the size
  // around it: 50% of 30 is 15.
  const Case cases[] = {
      {name, {"<:bold", "/b>:bold", "<:bold", "lt>:bold"}},
      {"a <b>b</b> c", {"a ", "b:bold", " c"}},
      {"<b>a<i>b</b>c</i>d", {"a:bold", "b:bold:italic", "c:italic", "d"}},
      {"<color=fox>a<color=#ffffff>b</color>c</color>d", {"a:fox", "b:other", "c:fox", "d"}},
      {"<size=30>a<size=50%>b</size></size>c", {"a:30", "b:15", "c"}},
      {"<style=ai>Heron</style>", {"Heron:italic"}},
      {"<link=\"battles\">b</link>", {"b:battles"}},
      // No tags, or none that make sense.
      {"1 < 2 > 1", {"1 ", "< 2 > 1"}},
      {"<hello>", {"<hello>"}},
      {"</b>a<color=nothing>b", {"</b>a", "<color=nothing>b"}},
      {"a <b", {"a <b"}},
  };
  for (const Case& each : cases) {
    std::vector<std::string> pieces;
    for (const TextPiece& piece : ParseRichText(each.text, look, nullptr)) {
      // Adds only what the tags have changed, in a fixed order, as in "b:bold:italic" or "b:15".
      std::string& told = pieces.emplace_back(piece.text);
      if (piece.look.style.bold) told += ":bold";
      if (piece.look.style.italic) told += ":italic";
      if (piece.look.color) told += piece.look.color == fox ? ":fox" : ":other";
      if (piece.look.size != look.size) told += ":" + std::to_string(static_cast<int>(piece.look.size));
      if (!piece.link.empty()) told += ":" + std::string(piece.link);
    }
    EXPECT_EQ(pieces, each.pieces) << each.text;
  }
}

TEST_F(TextLayoutTest, LinesLieAsTheyAreAligned) {
  const std::string text = "mill";
  for (Alignment alignment : EnumUtil::Values<Alignment>()) {
    const TextLayout layout(ParseRichText(text, look, nullptr), look,
                            {.width = 200, .height = 100, .alignment = alignment});
    const vec2 before = RoomBefore(alignment);
    const vec2 baseline = layout.runs[0].baseline;
    const float height = look.font->Ascent(20) + look.font->Descent(20);
    EXPECT_FLOAT_EQ(baseline.x, (200 - WidthOf(text)) * before.x) << EnumUtil::GetName(alignment);
    EXPECT_FLOAT_EQ(baseline.y, -look.font->Ascent(20) - (100 - height) * before.y) << EnumUtil::GetName(alignment);
  }
}

// Labels.

TEST_F(TextLayoutTest, ALabelKnowsItsSizeBeforeItIsDrawn) {
  auto& label = Add("Label", {0, 0, 300, 100}).Add<Label>();
  label.SetFontSize(20);
  label.SetText("The old mill");
  EXPECT_FLOAT_EQ(label.RenderedSize().x, WidthOf("The old mill"));
  const float line = label.RenderedSize().y;
  EXPECT_FLOAT_EQ(label.PreferredHeight(WidthOf("The old")), 2 * line);
  // The first two are the sides and add 20 to the width, the last two add 10 to the height. The
  // width given to PreferredHeight() includes the margins.
  label.SetMargins({10, 10, 5, 5});
  EXPECT_FLOAT_EQ(label.PreferredSize().x, WidthOf("The old mill") + 20);
  EXPECT_FLOAT_EQ(label.PreferredHeight(WidthOf("The old") + 20), 2 * line + 10);
}

TEST_F(TextLayoutTest, LargerLettersTakeMoreLinesButBreakNoneThatHasItsOwnWidth) {
  auto& label = Add("Label", {0, 0, 300, 100}).Add<Label>();
  label.SetFontSize(20);
  label.SetText("The old mill");
  const vec2 line = label.PreferredSize();
  EXPECT_FLOAT_EQ(label.PreferredHeight(line.x * 1.1f), line.y);
  SetLetterScale(1.25f);
  // At 1.25 the text needs 1.25 times its old width. In 1.1 it takes two lines, 2 * 1.25 = 2.5
  // high; in 1.3 it stays on one. In exactly its old width it keeps its old height, so a label
  // made to measure doesn't break.
  EXPECT_NEAR(label.PreferredHeight(line.x * 1.1f), 2.5f * line.y, 1);
  EXPECT_NEAR(label.PreferredHeight(line.x * 1.3f), 1.25f * line.y, 1);
  EXPECT_FLOAT_EQ(label.PreferredHeight(line.x), line.y);
  // The scale isn't part of the label, so it is set back for the other tests.
  SetLetterScale(1);
}

TEST_F(TextLayoutTest, ALabelFitsItsRectangle) {
  auto& label = Add("Label", {0, 0, 200, 60}).Add<Label>();
  label.SetAutoSize(true);
  label.SetSizeLimits(10, 40);
  label.SetText("m");
  EXPECT_FLOAT_EQ(label.Lines().runs[0].look.size, 40);
  label.SetText("The old mill burns, and nobody has seen the miller since the bells rang.");
  const float size = label.Lines().runs[0].look.size;
  EXPECT_GT(size, 10);
  EXPECT_LT(size, 20);
  EXPECT_LE(label.RenderedSize().y, 60);
}

TEST_F(TextLayoutTest, NoNumbersKeepALabelBusy) {
  auto& label = Add("Label", {0, 0, 200, 60}).Add<Label>();
  label.SetText("m");
  label.SetAutoSize(true);
  // Between these two there is no other number.
  label.SetSizeLimits(1e9f, std::nextafter(1e9f, 2e9f));
  // A search that halves its range until nothing lies between the ends must notice that it can't
  // get further.
  EXPECT_GT(label.Lines().runs[0].look.size, 0);
  label.SetSizeLimits(10, 40);
  label.SetOutline(Color{1, 0, 0});
  label.SetOutlineWidth(5000);
  RunFrame();
  // An outline far larger than the label must still be drawn, and its red reaches this point.
  EXPECT_GT(PixelOf(*FramePicture(), {60, 30}).r, 0.5f);
}

// Each text would take far longer if the time grew with the square of its length.
TEST_F(TextLayoutTest, LongTextsTakeTimeByTheirLength) {
  std::string tags, open;
  // One text is full of tags that never become complete, one opens bold 300,000 times without
  // closing it, and the third below is a single word with no place to break.
  for (int i = 0; i < 300'000; ++i) (tags += '<', open += "<b>m ");
  const TextLayout::Options wrapped{.width = 300}, cut{.width = 300, .wraps = false, .ellipsis = true};
  for (const std::string& text : {tags + '>', open, std::string(300'000, 'm')})
    for (const TextLayout::Options& options : {wrapped, cut}) {
      // Counts processor time, so other programs on a busy machine hardly matter.
      const std::clock_t start = std::clock();
      EXPECT_GT(TextLayout(ParseRichText(text, look, nullptr), look, options).lines.size(), 0u);
      EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 40) << text.substr(0, 5);
    }
}

TEST_F(TextLayoutTest, ALabelKeepsTheBeginningOfAnEndlessText) {
  auto& label = Add("Label", {0, 0, 300, 100}).Add<Label>();
  label.SetText(std::string(4'000'000, 'm'));
  EXPECT_THAT(label.Text(), testing::MatchesRegex("m+…"));
  EXPECT_LT(label.Text().size(), 30'000u);
}

TEST_F(TextLayoutTest, ALinkIsFoundUnderThePointer) {
  auto& label = Add("Label", {100, 100, 400, 40}).Add<Label>();
  label.SetFontSize(20);
  label.SetText("See <link=battles>battles</link>.");
  // The left edge of the link, at half the height of the label. 5 to the right is on the link, 5
  // to the left on the space before it, and 40 lower in y gives 90, outside the label that begins
  // at 100.
  const vec2 start{100 + WidthOf("See "), 130};
  EXPECT_EQ(label.LinkAt(start + vec2(5, 0)), "battles");
  EXPECT_EQ(label.LinkAt(start - vec2(5, 0)), std::nullopt);
  EXPECT_EQ(label.LinkAt(start + vec2(5, -40)), std::nullopt);
}

}  // namespace
}  // namespace platform
