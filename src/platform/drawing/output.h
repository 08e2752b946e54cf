#pragma once

#include <cstdint>
#include <glm/mat3x3.hpp>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "platform/drawing/screen_mesh.h"
#include "platform/drawing/texture.h"

// The parts of a frame, and the interface of the classes that paint them. All positions are in pixels from the upper
// left corner, as in SDL, not from the lower left one.

namespace platform {

// One shape with its place on the screen: triangles, an area of one color, or a part of a texture.
struct Piece {
  Rect target;  // the whole pixels that it covers; empty when nothing of it shows
  ScreenMesh mesh;
  Tint tint{};

  TexturePtr texture;
  Rect source;  // the part of the texture that is shown, in whole pixels
  // Set only for a tilted or turned texture: how it is mapped to the screen (see Warp). Otherwise `source` is stretched
  // over `target`.
  std::optional<glm::mat3> toScreen;
  float near = 0;

  // Data that an Output has cached for this piece, such as its pixels. A piece that replaces this one takes over the
  // cache.
  struct Kept {
    virtual ~Kept() = default;
  };
  mutable std::shared_ptr<Kept> kept;

  bool LiesLike(const Piece& other) const {
    return target == other.target && texture == other.texture && source == other.source && toScreen == other.toScreen &&
           near == other.near;
  }
  bool LooksLike(const Piece& other) const { return LiesLike(other) && tint == other.tint && mesh == other.mesh; }
};

// The pieces of one drawable, or an area that is cleared.
struct Layer {
  const std::vector<Piece>* pieces;  // nullptr for an area that is cleared
  std::int64_t stamp;                // changes whenever the pieces do; for a cleared area its color, 0xrrggbb
  Rect bounds;                       // nothing outside of it is painted
  friend bool operator==(const Layer&, const Layer&) = default;
};

class Output {
 public:
  virtual ~Output() = default;

  // Paints the layers, each over the ones before it. Outside of the `changed` areas, they are as in the last frame.
  virtual void Paint(std::span<const Layer> layers, std::span<const Rect> changed) = 0;
  // Makes the window show what was painted.
  virtual void Present() = 0;
  // Returns a copy of a frame that was painted but not presented yet; nullptr if that fails.
  virtual SurfacePtr Read() = 0;
  // Sets the size of the next frames. The first of them must be painted as a whole.
  virtual void Resize(ivec2 size) = 0;

  // Returns the greatest width and height of a texture, in pixels.
  virtual int LargestTexture() const = 0;
  // Does one frame's share of preparing a large texture. Returns whether the texture is ready.
  virtual bool Prepare(const Texture& texture) = 0;
};

}  // namespace platform
