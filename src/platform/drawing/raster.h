#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "platform/content/font.h"
#include "platform/content/picture.h"

struct SDL_Surface;

namespace platform {

// Pictures in memory: red, green, blue and opacity of each pixel in 32 bits.
struct SurfaceDeleter {
  void operator()(SDL_Surface* surface) const;
};
using SurfacePtr = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// An empty one, of at least a pixel. Throws std::runtime_error when there is no memory for it.
SurfacePtr CreateSurface(ivec2 size);

// An SVG, PNG or JPEG file that was read. Throws std::runtime_error for anything else, and for one of absurd size. What
// is published can't be an SVG file: one of a few lines can take hours to draw, and nothing could interrupt it.
class ImageSource {
 public:
  explicit ImageSource(std::string bytes, bool isPublished = false);
  ~ImageSource();

  const vec2& Size() const { return size; }
  // A part of it, in units from the upper left corner, at so many pixels.
  SurfacePtr Draw(const Rect& part, ivec2 pixels) const;
  // The same with its colours multiplied by their opacity, as all that is blended or warped has them.
  SurfacePtr DrawMultiplied(const Rect& part, ivec2 pixels) const;
  // That again, for other threads than the loop's; it starts so many of its own.
  SurfacePtr DrawAside(const Rect& part, ivec2 pixels, int threads) const;
  // Whether more pixels than it has units show more of it.
  bool Scalable() const { return svg != nullptr; }

 private:
  std::unique_ptr<class Svg> svg;
  std::string text;   // of the SVG file, which each thread takes apart for itself
  SurfacePtr pixels;  // of any other format
  vec2 size{0};
  std::int64_t counted = 0;  // of PublishedLimits::Pixels
};

// The whole picture at this size; its borders are as wide as `borderScale` pixels for each of its units, or stretch
// like the rest for 0.
SurfacePtr DrawPicture(const Picture& picture, ivec2 pixels, float borderScale);

SurfacePtr Premultiplied(SurfacePtr surface);
// These two need multiplied colours. Half as wide and high, for an even width and height.
SurfacePtr Halved(const SDL_Surface& surface);
// What a clock's hand has passed over: `amount` of a whole turn from the top on.
SurfacePtr SectorOf(const SDL_Surface& surface, float amount, bool counterclockwise);

std::string EncodePng(SDL_Surface& surface);

// A run of text at a size in pixels, and how far below its top the baseline is.
SurfacePtr DrawText(const Font& font, const std::string& text, float size, FontStyle style, Color color, int& ascent);
// Letters that have grown by `width` pixels all round, in one colour. The surface grows by whole pixels on each side.
SurfacePtr Thickened(const SDL_Surface& letters, float width, Color color);

}  // namespace platform
