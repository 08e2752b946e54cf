#pragma once

#include <cstdint>
#include <glm/mat3x3.hpp>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "platform/drawing/screen_mesh.h"
#include "platform/drawing/texture.h"

// What a frame is made of, and who paints it. From here on, pixels count from the upper left corner, as the machine has
// it.

namespace platform {

// One shape, where it lies on the screen: triangles, or a plain area, or a part of a texture.
struct Piece {
  Rect target;  // the whole pixels that it covers; empty when nothing of it shows
  ScreenMesh mesh;
  Tint tint{};

  TexturePtr texture;
  Rect source;  // whole pixels of the texture
  // For what is tilted or turned; else the source is stretched over the target. As a Warp takes them.
  std::optional<glm::mat3> toScreen;
  float near = 0;

  // What the output has computed for it, which is handed on to the piece that takes its place.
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
  const std::vector<Piece>* pieces;  // none: cleared
  std::int64_t stamp;                // another one whenever the pieces are; or the colour, 0xrrggbb
  Rect bounds;                       // nothing beyond is painted
  friend bool operator==(const Layer&, const Layer&) = default;
};

class Output {
 public:
  virtual ~Output() = default;

  // Paints the layers, each over those before it. Outside of the `changed` areas they are as in the last frame.
  virtual void Paint(std::span<const Layer> layers, std::span<const Rect> changed) = 0;
  // Has the window show what was painted.
  virtual void Present() = 0;
  // A copy of what was painted and not presented yet.
  virtual SurfacePtr Read() = 0;
  // The next frame has this size, and is changed as a whole.
  virtual void Resize(ivec2 size) = 0;

  // In pixels each way.
  virtual int LargestTexture() const = 0;
  // Does a frame's share of what it takes to paint a large texture; answers whether that is all done.
  virtual bool Prepare(const Texture& texture) = 0;
};

}  // namespace platform
