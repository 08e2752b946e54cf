#pragma once

#include <SDL.h>

#include "platform/drawing/raster.h"
#include "platform/window/window.h"
#include "support/temporary_folder.h"

namespace platform {

// Returns the last frame, from the PNG file that the window saves of it.
inline SurfacePtr FramePicture() {
  const TemporaryFolder folder;
  Window::Main().SavePicture(folder / "frame.png");
  const ImageSource source(Content::ReadFile(folder / "frame.png"));
  return source.Draw({0, 0, source.Size().x, source.Size().y}, source.Size());
}

// Returns the picture that an SVG text draws.
inline PicturePtr Drawing(std::string svg) {
  auto picture = std::make_shared<Picture>();
  picture->source = std::make_shared<ImageSource>(std::move(svg));
  picture->crop = {0, 0, picture->source->Size().x, picture->source->Size().y};
  return picture;
}

// Returns the color of a pixel. `place` is measured from the lower left corner.
inline Color PixelOf(const SDL_Surface& picture, vec2 place) {
  const auto* line = static_cast<const char*>(picture.pixels) + (picture.h - 1 - int(place.y)) * picture.pitch;
  const auto value = reinterpret_cast<const std::uint32_t*>(line)[int(place.x)];
  return {float(value >> 16 & 0xff) / 255, float(value >> 8 & 0xff) / 255, float(value & 0xff) / 255};
}

}  // namespace platform
