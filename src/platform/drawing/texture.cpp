/*
 * Wraps a finished surface as a Texture and scans it once to record whether it is opaque.
 */
#include "platform/drawing/texture.h"

#include <algorithm>
#include <span>
#include <utility>

#include "platform/drawing/four_pixels.h"

namespace platform {
namespace {

// Opacity is the top byte of a pixel, so a value below 0xff000000 isn't fully opaque.
bool isOpaque(const SDL_Surface& surface) {
  for (int y = 0; y < surface.h; ++y)
    if (std::ranges::any_of(std::span(LineOf(surface, y), surface.w), [](Pixel value) { return value < 0xff000000; }))
      return false;
  return true;
}

}  // namespace

Texture::Texture(SurfacePtr surface)
    : pixels(std::move(surface)), size(pixels->w, pixels->h), opaque(isOpaque(*pixels)) {}

}  // namespace platform
