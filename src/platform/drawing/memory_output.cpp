#include "platform/drawing/memory_output.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/type_precision.hpp>
#include <glm/matrix.hpp>
#include <utility>

#include "platform/drawing/four_pixels.h"
#include "platform/drawing/warp.h"

namespace platform {
namespace {

// The number of lines in a band of the frame. It is so small that the band stays in the core's own cache while all of
// its layers are painted.
constexpr int bandHeight = 16;
// An area with fewer pixels is painted by one thread, which is done before a second one would have woken up.
constexpr float leastShared = 60'000;
// A warp is a stretched or tilted picture. If it has fewer pixels than this, they aren't kept, because computing them
// again is about as fast as fetching them from memory.
constexpr float leastKept = 30'000;
// The most pixels that are kept for all stretched or tilted pictures together. The others are computed again each time.
constexpr float mostKept = 30'000'000;

constexpr Tint untinted{255, 255, 255, 255};

Pixel pixelOf(const Tint& tint) { return Pixel{tint[3]} << 24 | tint[0] << 16 | tint[1] << 8 | tint[2]; }

SDL_Rect wholePixels(const Rect& rect) {
  return {static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
          static_cast<int>(rect.height)};
}

void blendLine(const Pixel* from, Pixel* to, int count, const Tint& tint) {
  const four::Pixels factors = four::Pixels{} + pixelOf(tint);
  const bool tints = tint != untinted;
  for (int x = 0; x < count; x += 4) {
    four::Pixels pixels = four::Load(from + x, count - x);
    const auto any = four::Pairs(pixels);
    if (!(any[0] | any[1])) continue;
    if (tints) pixels = four::Scaled(pixels, four::BlueAndRed(factors), four::GreenAndOpacity(factors));
    const auto clear = four::Pairs(~pixels >> 24);
    if (clear[0] | clear[1]) pixels = four::Over(pixels, four::Load(to + x, count - x));
    four::Store(pixels, to + x, count - x);
  }
}

bool needsWarp(const Piece& piece) {
  return piece.texture && piece.mesh.vertices.empty() && (piece.toScreen || piece.source.Size() != piece.target.Size());
}

Warp warpOf(const Piece& piece) {
  const Rect& to = piece.target;
  const glm::mat3 stretch(vec3(to.width, 0, 0), vec3(0, to.height, 0), vec3(to.Min(), 1));
  return {*piece.texture->pixels, piece.source, piece.toScreen.value_or(stretch), piece.toScreen ? piece.near : 0,
          /*softEdges=*/piece.toScreen.has_value()};
}

// The pixels of a stretched or tilted picture. Each line is computed when it is first painted. This needs no lock,
// because no two threads ever paint the same line.
class KeptWarp final : public Piece::Kept {
 public:
  // Gives the piece a KeptWarp that fits it, and subtracts its pixels from `room`, the number of pixels that may still
  // be kept. If the piece needs no warp, is small, or has more pixels than `room`, it gets none.
  static void Fit(const Piece& piece, const Rect& visible, float& room) {
    const float pixels = visible.width * visible.height;
    if (!needsWarp(piece) || pixels < leastKept || pixels > room) return piece.kept.reset();
    room -= pixels;
    if (!piece.kept) piece.kept = std::make_shared<KeptWarp>();
    auto& kept = static_cast<KeptWarp&>(*piece.kept);
    if (kept.of.LiesLike(piece) && kept.visible == visible) return;
    kept.of = piece;
    kept.of.kept = nullptr;
    kept.visible = visible;
    const SDL_Rect area = wholePixels(visible);
    kept.spans.assign(area.h, std::nullopt);
    const std::size_t needed = static_cast<std::size_t>(area.w) * area.h;
    if (needed <= kept.room) return;
    // A picture that grows on the screen will probably grow further.
    kept.room = needed + needed / 4;
    kept.pixels = std::make_unique_for_overwrite<Pixel[]>(kept.room);
  }

  // Narrows `wanted` to the part of line `y` that the picture covers, and returns the first pixel of this part.
  const Pixel* Line(const Warp& warp, int y, Warp::Span& wanted) {
    const SDL_Rect area = wholePixels(visible);
    Pixel* const line = &pixels[static_cast<std::size_t>(y - area.y) * area.w];
    std::optional<Warp::Span>& span = spans[y - area.y];
    if (!span) span = warp.Line(y, {area.x, area.x + area.w}, line);
    wanted = {std::max(wanted.from, span->from), std::min(wanted.to, span->to)};
    return line + (wanted.from - area.x);
  }

 private:
  Piece of;
  Rect visible;
  std::vector<std::optional<Warp::Span>> spans;
  std::unique_ptr<Pixel[]> pixels;
  std::size_t room = 0;
};

// Paints one part of the frame.
class Band {
 public:
  Band(SDL_Surface& frame, const Rect& area)
      : frame(frame), area(area), scratch(static_cast<std::size_t>(area.width)) {}

  void Paint(const Layer& layer) {
    const Rect visible = layer.bounds.Intersection(area);
    if (visible.width <= 0 || visible.height <= 0) return;
    if (!layer.pieces) {
      const SDL_Rect to = wholePixels(visible);
      for (int y = to.y; y < to.y + to.h; ++y)
        std::fill_n(LineOf(frame, y) + to.x, to.w, 0xff000000 | static_cast<Pixel>(layer.stamp));
      return;
    }
    for (const Piece& piece : *layer.pieces) {
      const SDL_Rect to = wholePixels(piece.target.Intersection(visible));
      if (to.w <= 0 || to.h <= 0) continue;
      if (const auto& vertices = piece.mesh.vertices; !vertices.empty()) {
        for (std::size_t i = 0; i < vertices.size(); i += 3) paintTriangle(&vertices[i], piece.texture.get(), to);
      } else if (!piece.texture) {
        std::fill_n(scratch.begin(), to.w, pixelOf(piece.tint));
        for (int y = to.y; y < to.y + to.h; ++y) blendLine(scratch.data(), LineOf(frame, y) + to.x, to.w, untinted);
      } else {
        needsWarp(piece) ? paintWarped(piece, to) : paintStraight(piece, to);
      }
    }
  }

 private:
  void paintStraight(const Piece& piece, const SDL_Rect& to) {
    const ivec2 shift = piece.source.Min() - piece.target.Min();
    for (int y = to.y; y < to.y + to.h; ++y) {
      const Pixel* const from = LineOf(*piece.texture->pixels, y + shift.y) + (to.x + shift.x);
      if (piece.texture->opaque && piece.tint == untinted) {
        std::copy_n(from, to.w, LineOf(frame, y) + to.x);
      } else {
        blendLine(from, LineOf(frame, y) + to.x, to.w, piece.tint);
      }
    }
  }

  void paintWarped(const Piece& piece, const SDL_Rect& to) {
    const Warp warp = warpOf(piece);
    for (int y = to.y; y < to.y + to.h; ++y) {
      Warp::Span span{to.x, to.x + to.w};
      if (piece.kept) {
        const Pixel* const from = static_cast<KeptWarp&>(*piece.kept).Line(warp, y, span);
        blendLine(from, LineOf(frame, y) + span.from, span.to - span.from, piece.tint);
      } else if (span = warp.Line(y, span, scratch.data()); span.from < span.to) {
        blendLine(scratch.data() + (span.from - to.x), LineOf(frame, y) + span.from, span.to - span.from, piece.tint);
      }
    }
  }

  // Paints the pixels whose middle lies in the triangle, so two triangles with a common edge never both paint a pixel.
  void paintTriangle(const ScreenMesh::Vertex* corners, const Texture* texture, const SDL_Rect& to) {
    std::array points{corners[0].position, corners[1].position, corners[2].position};
    const glm::dmat3 fromShares(glm::dvec3(points[0], 1), glm::dvec3(points[1], 1), glm::dvec3(points[2], 1));
    std::ranges::sort(points, {}, [](vec2 point) { return point.y; });
    const auto within = [](float place, int first, int count) {
      return static_cast<int>(
          std::clamp(std::ceil(place - 0.5f), static_cast<float>(first), static_cast<float>(first + count)));
    };
    const int top = within(points[0].y, to.y, to.h), bottom = within(points[2].y, to.y, to.h);
    if (top == bottom || glm::determinant(fromShares) == 0) return;

    const glm::dmat3 toShares = glm::inverse(fromShares);
    const bool plain = !texture && corners[0].tint == corners[1].tint && corners[0].tint == corners[2].tint;
    for (int y = top; y < bottom; ++y) {
      const float middle = static_cast<float>(y) + 0.5f;
      const auto crossing = [&](vec2 upper, vec2 lower) {
        return within(upper.x + (lower.x - upper.x) * (middle - upper.y) / (lower.y - upper.y), to.x, to.w);
      };
      const auto [left, right] =
          std::minmax({crossing(points[0], points[2]),
                       middle < points[1].y ? crossing(points[0], points[1]) : crossing(points[1], points[2])});
      for (int x = left; x < right; ++x)
        scratch[x - left] =
            plain ? pixelOf(corners[0].tint) : shade(corners, texture, toShares * glm::dvec3(x + 0.5, middle, 1));
      blendLine(scratch.data(), LineOf(frame, y) + left, right - left, untinted);
    }
  }

  // Returns the color of a point in a triangle. `shares` are the weights of the three corners at this point.
  static Pixel shade(const ScreenMesh::Vertex* corners, const Texture* texture, vec3 shares) {
    vec4 color(0.5f);
    vec2 place(0);
    for (int i = 0; i < 3; ++i) {
      color += shares[i] * vec4(corners[i].tint[0], corners[i].tint[1], corners[i].tint[2], corners[i].tint[3]);
      place += shares[i] * corners[i].texture;
    }
    const glm::u8vec4 parts(glm::clamp(color, 0.0f, 255.0f));
    const Pixel tint = pixelOf({parts.r, parts.g, parts.b, parts.a});
    if (!texture) return tint;
    const ivec2 nearest = glm::clamp(place * vec2(texture->size), vec2(0), vec2(texture->size - 1));
    const four::Pixels factors{tint};
    return four::Scaled(four::Pixels{LineOf(*texture->pixels, nearest.y)[nearest.x]}, four::BlueAndRed(factors),
                        four::GreenAndOpacity(factors))[0];
  }

  SDL_Surface& frame;
  const Rect area;
  std::vector<Pixel> scratch;  // for one line
};

}  // namespace

void MemoryOutput::Paint(std::span<const Layer> layers, std::span<const Rect> changed) {
  float room = mostKept;
  for (const Layer& layer : layers)
    if (layer.pieces)
      for (const Piece& piece : *layer.pieces) KeptWarp::Fit(piece, piece.target.Intersection(layer.bounds), room);

  const auto paint = [&](const Rect& area) {
    Band band(*frame, area);
    for (const Layer& layer : layers) band.Paint(layer);
  };
  for (const Rect& area : changed) {
    if (area.width * area.height < leastShared) {
      paint(area);
      continue;
    }
    threads.ParallelFor(static_cast<int>(std::ceil(area.height / bandHeight)), [&](int band) {
      paint(area.Intersection({area.x, area.y + static_cast<float>(band * bandHeight), area.width, bandHeight}));
    });
  }
  painted.assign(changed.begin(), changed.end());
}

void MemoryOutput::Present() {
  SDL_Surface* const shown = window ? SDL_GetWindowSurface(window) : nullptr;
  if (!shown) return;
  SDL_SetSurfaceBlendMode(frame.get(), SDL_BLENDMODE_NONE);
  std::vector<SDL_Rect> areas;
  for (const Rect& area : painted) {
    const SDL_Rect from = wholePixels(area);
    // The window may have become smaller already, so only the part that was really copied is shown.
    SDL_Rect to = from;
    if (SDL_BlitSurface(frame.get(), &from, shown, &to) == 0 && !SDL_RectEmpty(&to)) areas.push_back(to);
  }
  SDL_UpdateWindowSurfaceRects(window, areas.data(), static_cast<int>(areas.size()));
}

SurfacePtr MemoryOutput::Read() { return SurfacePtr(SDL_DuplicateSurface(frame.get())); }

}  // namespace platform
