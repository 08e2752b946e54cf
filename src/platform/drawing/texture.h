#pragma once

#include <cstdint>
#include <memory>

#include "platform/drawing/raster.h"

struct SDL_Texture;

namespace platform {

// A picture or a run of text at one size, ready to be painted: its colors are multiplied by their opacity.
struct Texture {
  // It may be made on any thread.
  explicit Texture(SurfacePtr surface);

  // nullptr once a large texture is on the graphics card.
  mutable SurfacePtr pixels;
  ivec2 size;
  bool opaque;

  // For a text: its font size, and the vector from the upper left corner to the start of the baseline.
  float fontSize = 0;
  vec2 origin{0};

  // While this exists, the texture counts toward the memory limit of the TextureStore.
  std::shared_ptr<const void> room;

  // The copy on the graphics card, and how many of its lines are there already.
  mutable std::shared_ptr<SDL_Texture> onCard;
  mutable int linesOnCard = 0;
};
using TexturePtr = std::shared_ptr<const Texture>;

}  // namespace platform
