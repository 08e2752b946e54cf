/*
 * Checks pictures by drawing them into surfaces and reading single pixels. SVG text goes through
 * Drawing, while bytes from outside go through Picture::FromBytes, which accepts no SVG. The last
 * test joins the two by writing a drawing as PNG and reading it back.
 */
#include "platform/content/picture.h"

#include <SDL.h>

#include "platform/drawing/raster.h"
#include "platform/frame_picture.h"
#include "platform/platform_test.h"

namespace platform {
namespace {

// Frames with borders are put together from pieces of the drawn picture, so a missing column would be read from beyond
// its end.
TEST(PictureTest, AnSvgFileIsDrawnInExactlyTheSizeThatIsWanted) {
  const PicturePtr picture =
      Drawing("<svg width=\"40\" height=\"20\"><rect width=\"40\" height=\"20\" fill=\"#fff\"/></svg>");
  // The drawing is twice as wide as high, and none of these sizes need keep that shape: the result
  // is stretched to the wanted size, not fitted into it.
  for (ivec2 size : {ivec2(27, 13), ivec2(13, 27), ivec2(1, 1), ivec2(80, 41)}) {
    const SurfacePtr drawn = picture->source->Draw(picture->crop, size);
    EXPECT_EQ(ivec2(drawn->w, drawn->h), size);
  }
}

TEST(PictureTest, AllOfTheFormatShows) {
  // Each makes the right half red, and leaves the left one empty.
  for (
      const std::string shapes : {
          R"svg(<defs><path id="a" d="M0 0H10V10H0z" fill="red"/></defs><use href="#a" x="10"/>)svg",
          R"svg(<clipPath id="a"><path d="M10 0H20V10H10z"/></clipPath><path d="M0 0H20V10H0z" fill="red" clip-path="url(#a)"/>)svg",
          R"svg(<mask id="a"><path d="M10 0H20V10H10z" fill="#fff"/></mask><path d="M0 0H20V10H0z" fill="red" mask="url(#a)"/>)svg",
          R"svg(<filter id="a" width="3"><feOffset dx="10"/></filter><path d="M0 0H10V10H0z" fill="red" filter="url(#a)"/>)svg",
          R"svg(<path d="M10 5a5 5 0 1110 0a5 5 0 11-10 0" fill="rgba(255,0,0,1)"/>)svg",
      }) {
    const PicturePtr picture = Drawing(R"(<svg viewBox="0 0 20 10">)" + shapes + "</svg>");
    const SurfacePtr drawn = picture->source->Draw(picture->crop, {20, 10});
    // Row 5, column 5 lies in the left half and column 15 in the right. The index takes rows to be
    // 20 pixels long without padding; the expected value is opaque red.
    EXPECT_EQ(static_cast<std::uint32_t*>(drawn->pixels)[5 * 20 + 5], 0u) << shapes;
    EXPECT_EQ(static_cast<std::uint32_t*>(drawn->pixels)[5 * 20 + 15], 0xffff0000) << shapes;
  }
  EXPECT_THROW(Drawing(R"(<svg viewBox="0 0 20 10"><g></svg>)"), std::runtime_error);
  // Without a width, height or viewBox there is no size to draw in.
  EXPECT_THROW(Drawing("<svg></svg>"), std::runtime_error);
}

TEST(PictureTest, WhatComesFromOutsideIsNoDrawingAndTakesNoHoursToUnpack) {
  using namespace std::string_literals;
  std::string slow = "\xFF\xD8\xFF\xC2\0\x11\x08\x10\0\x10\0\x03"s;
  // The file must be refused for the number of its scans, before time is spent on unpacking them.
  for (int scan = 0; scan < 1000; ++scan) slow += "\xFF\xDA";
  const std::string drawing = R"(<svg width="9" height="9"/>)";
  std::string inNote = drawing;
  // The length field written below, 0x1010, counts its own two bytes, so the note must be two
  // bytes shorter. The drawing hidden in it mustn't make the file pass as SVG.
  inNote.resize(0x1010 - 2, ' ');
  inNote = "\xFF\xD8\xFF\xFE\x10\x10" + inNote + "\xFF\xC0\0\x11\x08\0\x09\0\x09\x03"s;
  for (const auto& [bytes, reason] :
       {std::pair<std::string, const char*>{slow, "too many scans"}, {drawing, "no picture"}, {inNote, "JPEG"}})
    EXPECT_THAT([&] { Picture::FromBytes(bytes); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(reason)));
}

TEST(PictureTest, ItComesBackFromItsPngFile) {
  const std::string png =
      Drawing(R"(<svg width="40" height="20"><rect x="20" width="20" height="20" fill="#f00"/></svg>)")->ToPng();
  EXPECT_TRUE(png.starts_with("\x89PNG"));
  const PicturePtr read = Picture::FromBytes(png);
  EXPECT_EQ(read->Size(), vec2(40, 20));
  // Shrunk to two pixels, each stands for one half of the picture: the left is transparent and the
  // right is red.
  const SurfacePtr drawn = read->source->Draw(read->crop, {2, 1});
  EXPECT_EQ(static_cast<std::uint32_t*>(drawn->pixels)[0] >> 24, 0u);
  EXPECT_EQ(static_cast<std::uint32_t*>(drawn->pixels)[1], 0xffff0000);
  // On the way through PNG, the long side is limited to 2048, and the other shrinks with it from
  // 100 to 50.
  EXPECT_EQ(Picture::FromBytes(Drawing(R"(<svg width="4096" height="100"/>)")->ToPng())->Size(), vec2(2048, 50));
}

}  // namespace
}  // namespace platform
