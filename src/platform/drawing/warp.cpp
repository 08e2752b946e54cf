#include "platform/drawing/warp.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/matrix.hpp>

#include "platform/drawing/four_pixels.h"

namespace platform {
namespace {

// Narrows a range of pixels to where a value is above 0. The value is `start` at pixel 0 and grows by `step` with each.
void narrow(float start, float step, float& from, float& to) {
  if (step == 0) {
    if (start < 0) to = from;
  } else if (step > 0) {
    from = std::max(from, -start / step);
  } else {
    to = std::min(to, -start / step);
  }
}

// Four pixels from any places, and the neighbor to the right of each.
struct Neighbours {
  four::Pixels left, right;
};

inline Neighbours neighboursAt(const Pixel* line, four::Ints places) {
  const auto pairAt = [line](int place) {
    std::uint64_t pair;
    std::memcpy(&pair, line + place, sizeof pair);
    return pair;
  };
  const auto first = four::Pixels(four::Pairs{pairAt(places[0]), pairAt(places[1])});
  const auto second = four::Pixels(four::Pairs{pairAt(places[2]), pairAt(places[3])});
  return {__builtin_shufflevector(first, second, 0, 2, 4, 6), __builtin_shufflevector(first, second, 1, 3, 5, 7)};
}

}  // namespace

Warp::Warp(const SDL_Surface& picture, const Rect& part, const glm::mat3& toScreen, float near, bool softEdges)
    : pixels(LineOf(picture, static_cast<int>(part.y)) + static_cast<int>(part.x)),
      pitch(picture.pitch / 4),
      size(part.Size()),
      toPicture(glm::inverse(glm::dmat3(toScreen))),
      near(near),
      softEdges(softEdges) {
  for (int column = 0; column < 3; ++column) toPicture[column] *= vec3(size, 1);
}

Warp::Span Warp::covered(vec3 start, Span wanted) const {
  const vec3 step = toPicture[0];
  auto from = static_cast<float>(wanted.from), to = static_cast<float>(wanted.to);
  // Half a pixel around the picture is part of its soft edge.
  for (int axis = 0; axis < 2; ++axis) {
    const float end = static_cast<float>(size[axis]) + 0.5f;
    narrow(start[axis] + 0.5f * start.z, step[axis] + 0.5f * step.z, from, to);
    narrow(end * start.z - start[axis], end * step.z - step[axis], from, to);
  }
  narrow(start.z, step.z, from, to);
  if (near > 0) narrow(1 / near - start.z, -step.z, from, to);
  if (from >= to) return {};
  return {static_cast<int>(std::ceil(from)), static_cast<int>(std::ceil(to))};
}

Pixel Warp::atEdge(int x, int y) const {
  const ivec2 inside = glm::clamp(ivec2(x, y), ivec2(0), size - 1);
  return softEdges && inside != ivec2(x, y) ? 0 : pixels[inside.y * pitch + inside.x];
}

Warp::Span Warp::Line(int y, Span wanted, Pixel* line) const {
  // Computes from the left edge of the screen, not from the first wanted pixel. Otherwise, rounding errors would make a
  // pixel look different when another part of its line is wanted.
  const vec3 start = toPicture * vec3(0.5f, static_cast<float>(y) + 0.5f, 1);
  const vec3 step = toPicture[0];
  const Span span = covered(start, wanted);
  const int lastLeft = size.x - 2, lastTop = size.y - 2;
  for (int x = span.from; x < span.to; x += 4) {
    four::Ints columns = x + four::Ints{0, 1, 2, 3};
    columns = columns < span.to ? columns : x;
    const auto along = __builtin_convertvector(columns, four::Floats);
    const four::Floats distance = 256 / (start.z + along * step.z);
    // Positions in the picture, in 256ths of a pixel. They are measured from the middle of its upper left pixel.
    const four::Ints across = __builtin_convertvector((start.x + along * step.x) * distance, four::Ints) - 128;
    const four::Ints down = __builtin_convertvector((start.y + along * step.y) * distance, four::Ints) - 128;
    const four::Ints left = across >> 8, top = down >> 8;

    Neighbours upper{}, lower{};
    const auto outside = four::Pairs((left | top | (lastLeft - left) | (lastTop - top)) < 0);
    if (!(outside[0] | outside[1])) {
      const four::Ints places = top * static_cast<int>(pitch) + left;
      upper = neighboursAt(pixels, places);
      lower = neighboursAt(pixels + pitch, places);
    } else {
      for (int i = 0; i < 4; ++i) {
        upper.left[i] = atEdge(left[i], top[i]);
        upper.right[i] = atEdge(left[i] + 1, top[i]);
        lower.left[i] = atEdge(left[i], top[i] + 1);
        lower.right[i] = atEdge(left[i] + 1, top[i] + 1);
      }
    }
    const four::Halves rightwards = four::InBothHalves(four::Pixels(across & 0xff));
    four::Store(
        four::Mixed(four::Mixed(upper.left, upper.right, rightwards), four::Mixed(lower.left, lower.right, rightwards),
                    four::InBothHalves(four::Pixels(down & 0xff))),
        line + (x - wanted.from), span.to - x);
  }
  return span;
}

}  // namespace platform
