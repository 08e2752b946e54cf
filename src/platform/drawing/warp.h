#pragma once

#include <cstdint>
#include <glm/mat3x3.hpp>

#include "platform/geometry.h"

struct SDL_Surface;

namespace platform {

// A picture as it looks on a tilted, turned or stretched surface, line by line. Straight lines stay straight.
class Warp {
 public:
  // `part` of the picture counts, in whole pixels; its colours must have been multiplied by their opacity. `toScreen`
  // leads from that part, (0,0) its upper left corner and (1,1) its lower right one, to pixels of the screen, to be
  // divided by the third value: the distance. Edges that don't follow the screen's pixels should be soft.
  Warp(const SDL_Surface& picture, const Rect& part, const glm::mat3& toScreen, float near, bool softEdges);

  // Pixels of a line of the screen, without the last.
  struct Span {
    int from = 0, to = 0;
  };
  // Computes what falls into `wanted` of a line, and answers where that is. `line` stands for the first that is wanted.
  Span Line(int y, Span wanted, std::uint32_t* line) const;

 private:
  Span covered(vec3 start, Span wanted) const;
  std::uint32_t atEdge(int x, int y) const;

  const std::uint32_t* pixels;
  std::ptrdiff_t pitch;
  ivec2 size;
  // From a pixel of the screen to (x, y, 1) / distance, x and y in pixels of the picture.
  glm::mat3 toPicture;
  float near;
  bool softEdges;
};

}  // namespace platform
