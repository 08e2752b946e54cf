#include "platform/drawing/raster.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <future>
#include <glm/gtc/constants.hpp>
#include <span>
#include <stdexcept>
#include <vector>

#include "platform/content/bundle.h"
#include "platform/drawing/claimed_size.h"
#include "platform/drawing/four_pixels.h"
#include "platform/drawing/svg.h"

namespace platform {
namespace {

constexpr std::uint32_t pixelFormat = SDL_PIXELFORMAT_ARGB8888;
// The greatest width and height of a picture. Without this limit, a file of a few bytes could claim to be huge, and
// decoding it would fill the memory.
constexpr float largestSide = 4096;

std::atomic<std::int64_t> publishedPixels;

SurfacePtr converted(SurfacePtr surface) {
  if (!surface) throw std::runtime_error(SDL_GetError());
  if (surface->format->format == pixelFormat) return surface;
  return SurfacePtr(SDL_ConvertSurfaceFormat(surface.get(), pixelFormat, 0));
}

Pixel& pixel(SDL_Surface& surface, int x, int y) { return LineOf(surface, y)[x]; }

// Multiplies the four channels of a pixel by share/256.
Pixel dimmed(Pixel value, std::uint32_t share) {
  constexpr Pixel pair = 0x00ff00ff;
  return ((value & pair) * share >> 8 & pair) | ((value >> 8 & pair) * share & ~pair);
}

// Calls `change` for each pixel that is neither opaque nor empty.
template <class Change>
SurfacePtr changeTranslucent(SurfacePtr surface, Change change) {
  for (int y = 0; surface && y < surface->h; ++y)
    for (Pixel& value : std::span(LineOf(*surface, y), surface->w))
      if (const std::uint32_t opacity = value >> 24; opacity != 255)
        value = opacity ? opacity << 24 | change(value, opacity) : 0;
  return surface;
}

SurfacePtr unmultiplied(SurfacePtr surface) {
  return changeTranslucent(std::move(surface), [](Pixel value, std::uint32_t opacity) {
    const auto part = [&](int shift) { return std::min((value >> shift & 0xff) * 255 / opacity, 255u) << shift; };
    return part(16) | part(8) | part(0);
  });
}

// For scaling a picture along one axis. A Cover belongs to one pixel of the result. It says which pixels of the source
// are blended into this pixel, and `weights` is the index of their first weight in Covers::weights.
struct Cover {
  int first;
  int count;
  std::size_t weights;
};
struct Covers {
  std::vector<Cover> pixels;
  std::vector<float> weights;

  Covers(float from, float length, int targets, int available) {
    const float step = length / static_cast<float>(targets);
    // At least one pixel of the source, so that neighbors blend when a picture is enlarged.
    const float width = std::max(step, 1.0f);
    for (int i = 0; i < targets; ++i) {
      const float center = from + (static_cast<float>(i) + 0.5f) * step;
      const float low = std::max({center - width / 2, from, 0.0f});
      const float high = std::min({center + width / 2, from + length, static_cast<float>(available)});
      Cover cover{std::min(static_cast<int>(low), available - 1), 0, weights.size()};
      do {
        const auto at = static_cast<float>(cover.first + cover.count++);
        weights.push_back(high > low ? (std::min(high, at + 1) - std::max(low, at)) / (high - low) : 1);
      } while (static_cast<float>(cover.first + cover.count) < high);
      pixels.push_back(cover);
    }
  }
};

std::uint32_t pack(vec4 sum) {
  // The colors in the sum are weighted by their opacity.
  const float share = sum.a > 0 ? 1 / sum.a : 0;
  const auto part = [](float value) { return static_cast<std::uint32_t>(std::min(value + 0.5f, 255.0f)); };
  return part(sum.a) << 24 | part(sum.r * share) << 16 | part(sum.g * share) << 8 | part(sum.b * share);
}

// Each pixel of the target is the mean of what it covers in the source, so small copies keep thin lines.
void resample(SDL_Surface& source, const Rect& from, SDL_Surface& target, const SDL_Rect& to) {
  if (to.w <= 0 || to.h <= 0 || from.width <= 0 || from.height <= 0) return;
  if (from.x == std::floor(from.x) && from.y == std::floor(from.y) && from.width == static_cast<float>(to.w) &&
      from.height == static_cast<float>(to.h)) {
    const auto x = static_cast<int>(from.x);
    const auto y = static_cast<int>(from.y);
    for (int row = 0; row < to.h; ++row)
      std::copy_n(&pixel(source, x, y + row), to.w, &pixel(target, to.x, to.y + row));
    return;
  }
  const Covers columns(from.x, from.width, to.w, source.w);
  const Covers rows(from.y, from.height, to.h, source.h);

  // First scales the rows that are needed to their new width, then combines them to the new height.
  const int firstRow = rows.pixels.front().first;
  const int rowCount = rows.pixels.back().first + rows.pixels.back().count - firstRow;
  std::vector<vec4> squeezed(static_cast<std::size_t>(rowCount) * to.w);
  for (int row = 0; row < rowCount; ++row) {
    const std::uint32_t* const line = &pixel(source, 0, firstRow + row);
    for (int x = 0; x < to.w; ++x) {
      const Cover& cover = columns.pixels[x];
      vec4 sum{0};
      for (int i = 0; i < cover.count; ++i) {
        const std::uint32_t value = line[cover.first + i];
        const float opacity = static_cast<float>(value >> 24) * columns.weights[cover.weights + i];
        sum += opacity * vec4(value >> 16 & 0xff, value >> 8 & 0xff, value & 0xff, 1);
      }
      squeezed[static_cast<std::size_t>(row) * to.w + x] = sum;
    }
  }
  for (int y = 0; y < to.h; ++y) {
    const Cover& cover = rows.pixels[y];
    std::uint32_t* const line = &pixel(target, to.x, to.y + y);
    for (int x = 0; x < to.w; ++x) {
      vec4 sum{0};
      for (int i = 0; i < cover.count; ++i)
        sum +=
            rows.weights[cover.weights + i] * squeezed[static_cast<std::size_t>(cover.first - firstRow + i) * to.w + x];
      line[x] = pack(sum);
    }
  }
}

}  // namespace

void SurfaceDeleter::operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }

SurfacePtr CreateSurface(ivec2 size) {
  SurfacePtr surface(SDL_CreateRGBSurfaceWithFormat(0, std::max(size.x, 1), std::max(size.y, 1), 32, pixelFormat));
  if (!surface) throw std::runtime_error(SDL_GetError());
  return surface;
}

ImageSource::ImageSource(std::string bytes, bool isPublished) {
  if (!isPublished && bytes.find("<svg") < 2000) svg = std::make_unique<Svg>(bytes);
  size = svg ? svg->Size() : ClaimedSize(bytes);
  if (std::max(size.x, size.y) > largestSide) throw std::runtime_error("It is too large");
  if (svg) {
    text = std::move(bytes);
    return;
  }
  const auto needed = static_cast<std::int64_t>(size.x * size.y);
  if (isPublished && publishedPixels + needed > PublishedLimits::Pixels)
    throw std::runtime_error("There are too many large ones already");
  // SDL isn't left to guess the format. It would treat a damaged JPEG file that contains "<svg" as an SVG file, and
  // that could have any size.
  SDL_RWops* const file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  SurfacePtr unpacked(bytes.starts_with("\x89PNG") ? IMG_LoadPNG_RW(file) : IMG_LoadJPG_RW(file));
  SDL_RWclose(file);
  pixels = converted(std::move(unpacked));
  if (isPublished) publishedPixels += counted = needed;
}

ImageSource::~ImageSource() { publishedPixels -= counted; }

SurfacePtr ImageSource::Draw(const Rect& part, ivec2 wanted) const {
  SurfacePtr surface = CreateSurface(wanted);
  if (pixels) {
    resample(*pixels, part, *surface, {0, 0, surface->w, surface->h});
    return surface;
  }
  svg->Draw(part, *surface);
  return unmultiplied(std::move(surface));
}

SurfacePtr ImageSource::DrawMultiplied(const Rect& part, ivec2 wanted) const {
  if (pixels) return Premultiplied(Draw(part, wanted));
  SurfacePtr surface = CreateSurface(wanted);
  svg->Draw(part, *surface);
  return surface;
}

SurfacePtr ImageSource::DrawAside(const Rect& part, ivec2 wanted, int threads) const {
  if (pixels) return DrawMultiplied(part, wanted);
  SurfacePtr surface = CreateSurface(wanted);
  const float unitsPerLine = part.height / static_cast<float>(wanted.y);
  std::vector<std::future<void>> stripes;
  for (int stripe = 0; stripe < threads; ++stripe) {
    stripes.push_back(std::async(std::launch::async, [&, stripe] {
      const int top = wanted.y * stripe / threads;
      SDL_Surface lines = *surface;
      lines.pixels = LineOf(*surface, top);
      lines.h = wanted.y * (stripe + 1) / threads - top;
      Svg(text).Draw({part.x, part.y + static_cast<float>(top) * unitsPerLine, part.width,
                      static_cast<float>(lines.h) * unitsPerLine},
                     lines);
    }));
  }
  for (std::future<void>& stripe : stripes) stripe.get();
  return surface;
}

SurfacePtr Premultiplied(SurfacePtr surface) {
  return changeTranslucent(std::move(surface), [](Pixel value, std::uint32_t opacity) {
    return dimmed(value, opacity + (opacity >> 7)) & 0xffffff;
  });
}

SurfacePtr Halved(const SDL_Surface& surface) {
  SurfacePtr half = CreateSurface({surface.w / 2, surface.h / 2});
  constexpr Pixel pair = 0x00ff00ff;
  for (int y = 0; y < half->h; ++y) {
    const Pixel *upper = LineOf(surface, 2 * y), *lower = LineOf(surface, 2 * y + 1);
    for (Pixel& mean : std::span(LineOf(*half, y), half->w)) {
      Pixel low = 0x00020002, high = low;
      for (const Pixel value : {upper[0], upper[1], lower[0], lower[1]}) {
        low += value & pair;
        high += value >> 8 & pair;
      }
      mean = (low >> 2 & pair) | (high >> 2 & pair) << 8;
      upper += 2;
      lower += 2;
    }
  }
  return half;
}

SurfacePtr SectorOf(const SDL_Surface& surface, float amount, bool counterclockwise) {
  SurfacePtr sector = CreateSurface({surface.w, surface.h});
  const vec2 center = vec2(surface.w, surface.h) / 2.0f;
  for (int y = 0; y < surface.h; ++y) {
    for (int x = 0; x < surface.w; ++x) {
      const vec2 away = vec2(x, y) + 0.5f - center;
      float turn = std::atan2(counterclockwise ? -away.x : away.x, -away.y) / (2 * glm::pi<float>());
      if (turn < 0) turn += 1;
      // How far this pixel lies inside the sector, in pixels, measured from the edge where the sector ends.
      const float inside = (amount - turn) * 2 * glm::pi<float>() * std::max(glm::length(away), 0.5f) + 0.5f;
      pixel(*sector, x, y) =
          dimmed(LineOf(surface, y)[x], static_cast<std::uint32_t>(std::clamp(inside, 0.0f, 1.0f) * 256));
    }
  }
  return sector;
}

SurfacePtr Thickened(const SDL_Surface& letters, float width, Color color) {
  const int reach = static_cast<int>(std::ceil(width));
  SurfacePtr thick = CreateSurface({letters.w + 2 * reach, letters.h + 2 * reach});
  // Thickens the letters: paints them once for each point of a disc, shifted by that point. The disc has a soft edge.
  for (int down = -reach; down <= reach; ++down) {
    for (int right = -reach; right <= reach; ++right) {
      const float inside = std::min(width + 1 - glm::length(vec2(right, down)), 1.0f);
      if (inside <= 0) continue;
      const auto share = static_cast<std::uint32_t>(inside * 256);
      for (int y = 0; y < letters.h; ++y) {
        const std::uint32_t* const from = LineOf(letters, y);
        std::uint32_t* const to = &pixel(*thick, reach + right, reach + down + y);
        for (int x = 0, end = letters.w; x < end; ++x) to[x] = std::max(to[x], (from[x] >> 24) * share >> 8);
      }
    }
  }
  const std::uint32_t ink = pack(vec4(vec3(color.r, color.g, color.b) * 255.0f, 1)) & 0xffffff;
  for (int y = 0; y < thick->h; ++y)
    for (int x = 0; x < thick->w; ++x) pixel(*thick, x, y) = pixel(*thick, x, y) << 24 | ink;
  return thick;
}

std::string EncodePng(SDL_Surface& surface) {
  std::string bytes;
  SDL_RWops stream{};
  stream.hidden.unknown.data1 = &bytes;
  stream.write = [](SDL_RWops* self, const void* data, std::size_t size, std::size_t count) {
    static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
    return count;
  };
  if (IMG_SavePNG_RW(&surface, &stream, 0) != 0) throw std::runtime_error(SDL_GetError());
  return bytes;
}

SurfacePtr DrawPicture(const Picture& picture, ivec2 pixels, float borderScale) {
  if (borderScale == 0 || picture.border == vec4(0)) return picture.source->Draw(picture.crop, pixels);

  // At this scale, the borders fill the whole frame. A larger scale would look the same.
  float mostScale = 0;
  for (int axis = 0; axis < 2; ++axis) {
    const float edges = picture.border[2 * axis] + picture.border[2 * axis + 1];
    mostScale = std::max(mostScale, static_cast<float>(pixels[axis]) / (edges > 0 ? edges : picture.Size()[axis]));
  }
  borderScale = std::min({borderScale, mostScale, largestSide / std::max(picture.Size().x, picture.Size().y)});
  const ivec2 natural = glm::max(ivec2(glm::round(picture.Size() * borderScale)), ivec2(1));
  const SurfacePtr whole = picture.source->Draw(picture.crop, natural);
  SurfacePtr frame = CreateSurface(pixels);
  // Returns where the borders begin and end, in the picture or in the frame. If a frame is too small for its borders,
  // they are squeezed.
  const auto cuts = [](int length, float before, float after) {
    const auto first = static_cast<int>(std::round(before));
    const auto last = static_cast<int>(std::round(after));
    if (first + last <= length) return std::array{0, first, length - last, length};
    const int middle = length * first / (first + last);
    return std::array{0, middle, middle, length};
  };
  const vec4 border = picture.border * borderScale;
  const auto fromX = cuts(natural.x, border[0], border[1]);
  const auto fromY = cuts(natural.y, border[2], border[3]);
  const auto toX = cuts(frame->w, border[0], border[1]);
  const auto toY = cuts(frame->h, border[2], border[3]);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect from{static_cast<float>(fromX[column]), static_cast<float>(fromY[row]),
                      static_cast<float>(fromX[column + 1] - fromX[column]),
                      static_cast<float>(fromY[row + 1] - fromY[row])};
      resample(*whole, from, *frame, {toX[column], toY[row], toX[column + 1] - toX[column], toY[row + 1] - toY[row]});
    }
  }
  return frame;
}

}  // namespace platform
