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

// An SVG or PNG file that was read. Throws std::runtime_error for anything else.
class ImageSource {
 public:
  explicit ImageSource(std::string bytes);
  ~ImageSource();

  const vec2& Size() const { return size; }
  // A part of it, in units from the upper left corner, at so many pixels.
  SurfacePtr Draw(const Rect& part, ivec2 pixels) const;

 private:
  std::unique_ptr<class Svg> svg;
  SurfacePtr pixels;  // of any other format
  vec2 size{0};
};

// The whole picture at this size; its borders are as wide as `borderScale` pixels for each of its units, or stretch
// like the rest for 0.
SurfacePtr DrawPicture(const Picture& picture, ivec2 pixels, float borderScale);

std::string EncodePng(SDL_Surface& surface);

// A run of text at a size in pixels, and how far below its top the baseline is.
SurfacePtr DrawText(const Font& font, const std::string& text, float size, FontStyle style, Color color, int& ascent);
// Letters that have grown by `width` pixels all round, in one colour. The surface grows by whole pixels on each side.
SurfacePtr Thickened(const SDL_Surface& letters, float width, Color color);

}  // namespace platform
