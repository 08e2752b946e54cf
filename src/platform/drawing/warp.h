#pragma once

#include <cstdint>
#include <glm/mat3x3.hpp>

#include "platform/geometry.h"

struct SDL_Surface;

namespace platform {

// Computes how a picture looks on a flat surface that is tilted, turned or stretched. Each call of Line() computes one
// row of pixels on the screen.
class Warp {
 public:
  // Uses only `part` of the picture, in whole pixels. The colors of the picture must be multiplied by their opacity.
  //
  // `toScreen` maps points of this part to pixels of the screen. The upper left corner of the part is (0,0), and its
  // lower right corner is (1,1). The result (x, y, z) stands for the pixel (x/z, y/z), and z is the distance from the
  // camera.
  //
  // Set `softEdges` if the edges are slanted on the screen, because they would look jagged otherwise.
  Warp(const SDL_Surface& picture, const Rect& part, const glm::mat3& toScreen, float near, bool softEdges);

  // A range of pixels in a line of the screen; `to` is one past the last.
  struct Span {
    int from = 0, to = 0;
  };
  // Computes the pixels of line `y` that are `wanted` and that the picture covers, and returns their range. `line`
  // points to where the pixel at `wanted.from` is stored.
  Span Line(int y, Span wanted, std::uint32_t* line) const;

 private:
  Span covered(vec3 start, Span wanted) const;
  std::uint32_t atEdge(int x, int y) const;

  const std::uint32_t* pixels;
  std::ptrdiff_t pitch;
  ivec2 size;
  // Maps a pixel of the screen to a position in the picture, in pixels. The first two values of the result must be
  // divided by the third one. The third one is 1 divided by the distance from the camera.
  glm::mat3 toPicture;
  float near;
  bool softEdges;
};

}  // namespace platform
