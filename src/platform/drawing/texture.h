#pragma once

#include <cstdint>
#include <memory>

#include "platform/drawing/raster.h"

struct SDL_Texture;

namespace platform {

// A picture or a run of text at one size, ready to be painted: its colours are multiplied by their opacity.
struct Texture {
  // It may be made on any thread.
  explicit Texture(SurfacePtr surface);

  // None once a large one is on the graphics card.
  mutable SurfacePtr pixels;
  ivec2 size;
  bool opaque;

  // Of a text: its size, and the way from the upper left corner to the start of the baseline.
  float fontSize = 0;
  vec2 origin{0};

  // What it takes of its store's room, until it is gone.
  std::shared_ptr<const void> room;

  // Its copy on the graphics card, and how much of that is there.
  mutable std::shared_ptr<SDL_Texture> onCard;
  mutable int linesOnCard = 0;
};
using TexturePtr = std::shared_ptr<const Texture>;

}  // namespace platform
