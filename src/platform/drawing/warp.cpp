#include "platform/drawing/warp.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/matrix.hpp>
#include <limits>
#include <utility>

namespace platform {
namespace {

// Two colours of a pixel can be computed at once: they stand 16 bits apart.
constexpr std::uint32_t pairMask = 0x00ff00ff;

std::uint32_t mix(std::uint32_t one, std::uint32_t other, std::uint32_t share) {
  const std::uint32_t low = (one & pairMask) * (256 - share) + (other & pairMask) * share;
  const std::uint32_t high = (one >> 8 & pairMask) * (256 - share) + (other >> 8 & pairMask) * share;
  return (low >> 8 & pairMask) | (high & ~pairMask);
}

// All four values times share/256.
std::uint32_t scaled(std::uint32_t value, std::uint32_t share) {
  return ((value & pairMask) * share >> 8 & pairMask) | ((value >> 8 & pairMask) * share & ~pairMask);
}

std::uint32_t unmultiplied(std::uint32_t value) {
  const std::uint32_t opacity = value >> 24;
  if (opacity == 255 || opacity == 0) return value;
  const auto part = [&](int shift) { return std::min((value >> shift & 0xff) * 255 / opacity, 255u) << shift; };
  return opacity << 24 | part(16) | part(8) | part(0);
}

const std::uint32_t* line(const SDL_Surface& surface, int y) {
  return reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface.pixels) + y * surface.pitch);
}
std::uint32_t* line(SDL_Surface& surface, int y) { return const_cast<std::uint32_t*>(line(std::as_const(surface), y)); }

// Where on a line a value that grows evenly is above 0.
void narrow(float start, float step, float& from, float& to) {
  if (step == 0) {
    if (start < 0) to = from;
  } else if (step > 0) {
    from = std::max(from, -start / step);
  } else {
    to = std::min(to, -start / step);
  }
}

}  // namespace

SurfacePtr Warp(const SDL_Surface& picture, const glm::mat3& toScreen, float near, Rect& window) {
  // The part of the window that the picture can reach.
  vec2 low(std::numeric_limits<float>::max()), high = -low;
  bool cut = false;
  for (const vec3 corner : {vec3(0, 0, 1), vec3(1, 0, 1), vec3(1, 1, 1), vec3(0, 1, 1)}) {
    const vec3 seen = toScreen * corner;
    cut |= seen.z <= near;
    low = glm::min(low, vec2(seen) / seen.z - 1.0f);
    high = glm::max(high, vec2(seen) / seen.z + 1.0f);
  }
  if (!cut) window = window.Intersection(Rect::Between(glm::floor(low), glm::ceil(high)));
  if (window.width < 1 || window.height < 1 || glm::determinant(toScreen) == 0) return nullptr;

  const auto width = static_cast<int>(window.width);
  const auto height = static_cast<int>(window.height);
  SurfacePtr result(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888));
  if (!result) return nullptr;
  // From a pixel to (x, y, 1) / distance, x and y in pixels of the picture.
  const vec3 size(picture.w, picture.h, 1);
  glm::mat3 toPicture = glm::inverse(toScreen);
  for (int column = 0; column < 3; ++column) toPicture[column] *= size;

  for (int row = 0; row < height; ++row) {
    std::uint32_t* const target = line(*result, row);
    vec3 start = toPicture * vec3(window.x + 0.5f, window.y + static_cast<float>(row) + 0.5f, 1);
    const vec3 step = toPicture[0];
    // Half a pixel around the picture is part of its smooth edge.
    float from = 0, to = static_cast<float>(width);
    narrow(start.x + 0.5f * start.z, step.x + 0.5f * step.z, from, to);
    narrow(start.y + 0.5f * start.z, step.y + 0.5f * step.z, from, to);
    narrow((size.x + 0.5f) * start.z - start.x, (size.x + 0.5f) * step.z - step.x, from, to);
    narrow((size.y + 0.5f) * start.z - start.y, (size.y + 0.5f) * step.z - step.y, from, to);
    narrow(start.z, step.z, from, to);
    if (near > 0) narrow(1 / near - start.z, -step.z, from, to);
    const int first = std::clamp(static_cast<int>(std::ceil(from)), 0, width);
    const int last = std::clamp(static_cast<int>(std::ceil(to)), first, width);
    start += step * static_cast<float>(first);

    for (int column = first; column < last; ++column, start += step) {
      const float distance = 1 / start.z;
      const float x = start.x * distance - 0.5f;
      const float y = start.y * distance - 0.5f;
      const auto left = static_cast<int>(x + 1) - 1;  // rounds down: both are at least -1
      const auto top = static_cast<int>(y + 1) - 1;
      const auto shareX = static_cast<std::uint32_t>((x - static_cast<float>(left)) * 256);
      const auto shareY = static_cast<std::uint32_t>((y - static_cast<float>(top)) * 256);
      if (left >= 0 && top >= 0 && left + 1 < picture.w && top + 1 < picture.h) {
        const std::uint32_t* const upper = line(picture, top) + left;
        const std::uint32_t* const lower = line(picture, top + 1) + left;
        target[column] = unmultiplied(mix(mix(upper[0], upper[1], shareX), mix(lower[0], lower[1], shareX), shareY));
        continue;
      }
      // At the edge: beyond it there is nothing.
      const auto at = [&](int column, int row) {
        return column < 0 || row < 0 || column >= picture.w || row >= picture.h ? 0u : line(picture, row)[column];
      };
      target[column] = unmultiplied(mix(mix(at(left, top), at(left + 1, top), shareX),
                                        mix(at(left, top + 1), at(left + 1, top + 1), shareX), shareY));
    }
  }
  return result;
}

SurfacePtr Premultiplied(SurfacePtr surface) {
  for (int y = 0; surface && y < surface->h; ++y) {
    std::uint32_t* const pixels = line(*surface, y);
    for (int x = 0; x < surface->w; ++x) {
      const std::uint32_t opacity = pixels[x] >> 24;
      if (opacity == 255) continue;
      pixels[x] = opacity << 24 | (scaled(pixels[x], opacity + (opacity >> 7)) & 0xffffff);
    }
  }
  return surface;
}

SurfacePtr Unmultiplied(SurfacePtr surface) {
  for (int y = 0; y < surface->h; ++y)
    std::transform(line(*surface, y), line(*surface, y) + surface->w, line(*surface, y), unmultiplied);
  return surface;
}

void CutSector(SDL_Surface& surface, float amount, bool counterclockwise) {
  const vec2 center = vec2(surface.w, surface.h) / 2.0f;
  for (int y = 0; y < surface.h; ++y) {
    std::uint32_t* const pixels = line(surface, y);
    for (int x = 0; x < surface.w; ++x) {
      const vec2 away = vec2(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f) - center;
      float turn = std::atan2(counterclockwise ? -away.x : away.x, -away.y) / (2 * glm::pi<float>());
      if (turn < 0) turn += 1;
      // How many pixels it lies behind the hand.
      const float inside = (amount - turn) * 2 * glm::pi<float>() * std::max(glm::length(away), 0.5f) + 0.5f;
      if (inside >= 1) continue;
      pixels[x] = scaled(pixels[x], static_cast<std::uint32_t>(std::max(inside, 0.0f) * 256));
    }
  }
}

}  // namespace platform
