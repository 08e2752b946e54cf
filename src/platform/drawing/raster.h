#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "platform/content/font.h"
#include "platform/content/picture.h"

struct SDL_Surface;

namespace platform {

// A SurfacePtr owns a picture in memory, with red, green, blue and opacity of each pixel in 32 bits.
struct SurfaceDeleter {
  void operator()(SDL_Surface* surface) const;
};
using SurfacePtr = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// Creates an empty surface of at least one pixel. Throws std::runtime_error if there is no memory for it.
SurfacePtr CreateSurface(ivec2 size);

// A picture from an SVG, PNG or JPEG file. Throws std::runtime_error for anything else, and for a picture that is too
// large. Published content can't have SVG files: a few lines can take hours to draw, and nothing could interrupt that.
class ImageSource {
 public:
  explicit ImageSource(std::string bytes, bool isPublished = false);
  ~ImageSource();

  const vec2& Size() const { return size; }
  // Draws a part of the picture at a size in pixels. `part` is in the units of Size(), from the upper left corner.
  SurfacePtr Draw(const Rect& part, ivec2 pixels) const;
  // Like Draw(), but the colors are multiplied by their opacity, as blending and warping require.
  SurfacePtr DrawMultiplied(const Rect& part, ivec2 pixels) const;
  // Like DrawMultiplied(), but can be called on any thread. Draws an SVG file with `threads` threads of its own.
  SurfacePtr DrawAside(const Rect& part, ivec2 pixels, int threads) const;
  // Returns whether a larger drawing shows more detail.
  bool Scalable() const { return svg != nullptr; }

 private:
  std::unique_ptr<class Svg> svg;
  std::string text;   // of the SVG file, which each thread of DrawAside() parses again
  SurfacePtr pixels;  // the decoded file, if it isn't an SVG file
  vec2 size{0};
  std::int64_t counted = 0;  // how much of PublishedLimits::Pixels it uses
};

// Draws the whole picture at this size. If `borderScale` is 0, the borders are stretched like the rest. Otherwise, they
// are as wide as Picture::border says, times `borderScale`, in pixels.
SurfacePtr DrawPicture(const Picture& picture, ivec2 pixels, float borderScale);

SurfacePtr Premultiplied(SurfacePtr surface);
// Returns a surface of half the width and height, which must be even. Needs colors that are multiplied by their
// opacity.
SurfacePtr Halved(const SDL_Surface& surface);
// Returns a copy that shows only a sector of the picture, like a slice of a pie. The sector begins at the top, and
// `amount` is its part of a full turn. Needs colors that are multiplied by their opacity.
SurfacePtr SectorOf(const SDL_Surface& surface, float amount, bool counterclockwise);

std::string EncodePng(SDL_Surface& surface);

// Draws text at a size in pixels, and sets `ascent` to the distance from its top to the baseline. Returns nullptr if no
// character has a width.
SurfacePtr DrawText(const Font& font, const std::string& text, float size, FontStyle style, Color color, int& ascent);
// Returns the letters in one color, and `width` pixels thicker all round. The surface grows by whole pixels on each
// side.
SurfacePtr Thickened(const SDL_Surface& letters, float width, Color color);

}  // namespace platform
