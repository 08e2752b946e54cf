#include "platform/content/picture.h"

#include <SDL.h>

#include "platform/drawing/raster.h"
#include "platform/platform_test.h"

namespace platform {
namespace {

// Frames are put together from pieces of it: a missing column would be read from beyond its end.
TEST(PictureTest, AnSvgFileIsDrawnInExactlyTheSizeThatIsWanted) {
  const PicturePtr picture =
      Picture::FromBytes("<svg width=\"40\" height=\"20\"><rect width=\"40\" height=\"20\" fill=\"#fff\"/></svg>");
  for (ivec2 size : {ivec2(27, 13), ivec2(13, 27), ivec2(1, 1), ivec2(80, 41)}) {
    const SurfacePtr drawn = picture->source->Draw(picture->crop, size);
    EXPECT_EQ(ivec2(drawn->w, drawn->h), size);
  }
}

TEST(PictureTest, ItComesBackFromItsPngFile) {
  const std::string png =
      Picture::FromBytes(R"(<svg width="40" height="20"><rect x="20" width="20" height="20" fill="#f00"/></svg>)")
          ->ToPng();
  EXPECT_TRUE(png.starts_with("\x89PNG"));
  const PicturePtr read = Picture::FromBytes(png);
  EXPECT_EQ(read->Size(), vec2(40, 20));
  const SurfacePtr drawn = read->source->Draw(read->crop, {2, 1});
  EXPECT_EQ(static_cast<std::uint32_t*>(drawn->pixels)[0] >> 24, 0u);
  EXPECT_EQ(static_cast<std::uint32_t*>(drawn->pixels)[1], 0xffff0000);
}

}  // namespace
}  // namespace platform
