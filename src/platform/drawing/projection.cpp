#include "platform/drawing/projection.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

#include "platform/drawing/warp.h"

namespace platform {
namespace {

using Piece = Renderer::View::Piece;

// No picture needs to be larger than a screen, and a tilted one or a letter is never seen that sharply.
constexpr float largestPicture = 4096;
constexpr float largestTilted = 2048;
constexpr float largestLetter = 500;

// Places on the screen before the division by their distance, w.
using Corners = std::array<vec4, 4>;

vec2 onScreen(const vec4& place) { return vec2(place) / place.w; }

struct Vertex {
  vec4 place;
  vec2 texture;
  Color color;
};

Vertex between(const Vertex& one, const Vertex& other, float t) {
  const auto mix = [t](float a, float b) { return a + (b - a) * t; };
  return {one.place + (other.place - one.place) * t,
          one.texture + (other.texture - one.texture) * t,
          {mix(one.color.r, other.color.r), mix(one.color.g, other.color.g), mix(one.color.b, other.color.b),
           mix(one.color.a, other.color.a)}};
}

// Sizes in steps, so that the same picture at a hundred distances needs a few textures only.
float stepUp(float size) { return std::exp2(std::ceil(std::log2(std::max(size, 1.0f)) * 4) / 4); }

class Projector {
 public:
  Projector(const Rect& window, float near, bool sameLooks, TextureStore& textures, Renderer::View& view)
      : window(window), near(near), textures(textures), view(view) {
    if (sameLooks) before = std::move(view.pieces);
    view.pieces.clear();
    view.vertices.clear();
    view.indices.clear();
    view.unfinished = false;
  }

  void operator()(const Painter::Quad& quad) {
    const Corners corners = cornersOf(quad.place);
    if (!visible(corners)) return skip();
    const vec2 size = edges(corners);
    const vec2 whole = size / quad.part.Size();
    const float borderScale = quad.borderScale * size.x / std::max(quad.place.width, 1e-6f);
    const bool straight = isStraight(corners);
    Piece piece{.color = bytes(quad.color)};
    if (straight) {
      const vec2 upperLeft = glm::round(onScreen(corners[3]));
      piece.target = Rect::Between(upperLeft, glm::max(glm::round(onScreen(corners[1])), upperLeft + 1.0f));
    }
    if (!quad.picture) {
      if (!straight) {
        piece.firstIndex = view.indices.size();
        addTriangle({corners[0], vec2(0), quad.color}, {corners[1], vec2(0), quad.color},
                    {corners[2], vec2(0), quad.color});
        addTriangle({corners[0], vec2(0), quad.color}, {corners[2], vec2(0), quad.color},
                    {corners[3], vec2(0), quad.color});
        piece.indexCount = view.indices.size() - piece.firstIndex;
      }
    } else if (straight && quad.sector == 1) {
      piece.wanted = quad.part == Rect{0, 0, 1, 1} ? piece.target.Size() : glm::round(whole);
      piece.texture = picture(quad.picture, piece.wanted, borderScale);
      piece.source = partOf(piece.texture->size, quad.part);
    } else {
      // The same picture at a hundred distances needs a few copies only.
      const vec2 pixels =
          glm::min(straight ? glm::round(whole) : vec2(stepUp(whole.x), stepUp(whole.y)), largestTilted);
      const auto drawn = textures.DrawPixels(quad.picture, pixels, borderScale * pixels.x / std::max(whole.x, 1.0f));
      const SurfacePtr surface = cut(*drawn.surface, quad);
      const vec2 low = piece.target.Min();
      const vec2 high = piece.target.Max();
      const Corners exact{vec4(low.x, high.y, 0, 1), vec4(high, 0, 1), vec4(high.x, low.y, 0, 1), vec4(low, 0, 1)};
      addWarped(piece, *surface, straight ? exact : corners);
    }
    add(std::move(piece));
  }

  void operator()(const Painter::Run& run) {
    const float width = run.font->Width(run.text, run.size);
    const Rect box = Rect::Between(run.baseline - vec2(0, run.font->Descent(run.size)),
                                   run.baseline + vec2(width, run.font->Ascent(run.size)));
    const Corners corners = cornersOf(box);
    if (!visible(corners)) return skip();
    const float size = edges(corners).y / box.height * run.size;
    if (size < 1) return skip();
    Piece piece{.color = bytes({1, 1, 1, run.color.a})};
    if (isStraight(corners)) {
      piece.wanted = vec2(size);
      piece.texture = text(run, size);
      // While the text grows or shrinks, its texture may be of an earlier size.
      const float stretch = size / piece.texture->fontSize;
      const vec2 baseline = onScreen(view.toScreen * vec4(run.baseline, 0, 1));
      const vec2 upperLeft = glm::round(baseline - piece.texture->origin * stretch);
      piece.source = partOf(piece.texture->size, {0, 0, 1, 1});
      piece.target = Rect::Between(upperLeft, upperLeft + glm::round(vec2(piece.texture->size) * stretch));
    } else {
      const float pixels = std::min(stepUp(size), largestLetter);
      const auto drawn = textures.TextPixels(run, pixels);
      const float unit = run.size / pixels;
      const vec2 upperLeft = run.baseline + drawn.origin * vec2(-unit, unit);
      const vec2 extent = vec2(drawn.surface->w, drawn.surface->h) * unit;
      addWarped(piece, *drawn.surface, cornersOf({upperLeft.x, upperLeft.y - extent.y, extent.x, extent.y}));
    }
    add(std::move(piece));
  }

  void operator()(const Painter::Triangles& mesh) {
    std::vector<Vertex> vertices;
    vec2 low(std::numeric_limits<float>::max()), high = -low, textureLow = low, textureHigh = high;
    for (const MeshVertex& vertex : mesh.vertices) {
      const Vertex& seen = vertices.emplace_back(view.toScreen * vec4(vertex.position, 1),
                                                 vec2(vertex.texture.x, 1 - vertex.texture.y), vertex.color);
      if (seen.place.w <= near) continue;
      low = glm::min(low, onScreen(seen.place));
      high = glm::max(high, onScreen(seen.place));
      textureLow = glm::min(textureLow, seen.texture);
      textureHigh = glm::max(textureHigh, seen.texture);
    }
    if (low.x > high.x) return skip();
    Piece piece{.firstIndex = view.indices.size()};
    if (mesh.picture) {
      const vec2 whole = (high - low) / glm::max(textureHigh - textureLow, vec2(0.01f));
      piece.wanted = {stepUp(whole.x), stepUp(whole.y)};
      piece.texture = picture(mesh.picture, piece.wanted, 0);
    }
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
      addTriangle(vertices[mesh.indices[i]], vertices[mesh.indices[i + 1]], vertices[mesh.indices[i + 2]]);
    piece.indexCount = view.indices.size() - piece.firstIndex;
    add(std::move(piece));
  }

  void FindBounds() {
    vec2 low(std::numeric_limits<float>::max()), high = -low;
    for (const Piece& piece : view.pieces) {
      if (piece.target.width <= 0) continue;
      low = glm::min(low, piece.target.Min());
      high = glm::max(high, piece.target.Max());
    }
    for (const ScreenVertex& vertex : view.vertices) {
      low = glm::min(low, glm::floor(vertex.position));
      high = glm::max(high, glm::ceil(vertex.position) + 1.0f);
    }
    view.bounds = low.x < high.x ? Rect::Between(low, high) : Rect();
  }

 private:
  // The corners of a rectangle in the object's space, from the lower left one on counterclockwise.
  Corners cornersOf(const Rect& place) const {
    const vec2 min = place.Min();
    const vec2 max = place.Max();
    return {view.toScreen * vec4(min, 0, 1), view.toScreen * vec4(max.x, min.y, 0, 1), view.toScreen * vec4(max, 0, 1),
            view.toScreen * vec4(min.x, max.y, 0, 1)};
  }

  bool visible(const Corners& corners) const {
    return std::ranges::any_of(corners, [&](const vec4& corner) { return corner.w > near; });
  }

  // The longer one of both pairs of edges, in pixels.
  vec2 edges(const Corners& corners) const {
    if (std::ranges::any_of(corners, [&](const vec4& corner) { return corner.w <= near; })) return vec2(largestTilted);
    const auto edge = [&](int from, int to) { return glm::distance(onScreen(corners[from]), onScreen(corners[to])); };
    return {std::max(edge(0, 1), edge(3, 2)), std::max(edge(0, 3), edge(1, 2))};
  }

  // Upright and parallel to the screen.
  bool isStraight(const Corners& corners) const {
    for (const vec4& corner : corners)
      if (corner.w <= near || std::abs(corner.w - corners[0].w) > 1e-4f * corners[0].w) return false;
    constexpr float tolerance = 0.05f;
    const vec2 along = onScreen(corners[1]) - onScreen(corners[0]);
    const vec2 upwards = onScreen(corners[3]) - onScreen(corners[0]);
    return std::abs(along.y) < tolerance && std::abs(upwards.x) < tolerance && along.x >= 0 && upwards.y <= 0;
  }

  const Piece* earlier() const { return view.pieces.size() < before.size() ? &before[view.pieces.size()] : nullptr; }

  // While a size changes from frame to frame, the texture is stretched a little; it is drawn anew when the size has
  // come to rest. None when it has, or when there is no texture of about that size.
  TexturePtr lagging(vec2 wanted) {
    const Piece* piece = earlier();
    if (!piece || !piece->texture || piece->wanted == wanted) return nullptr;
    const vec2 size = piece->texture->fontSize > 0 ? vec2(piece->texture->fontSize) : vec2(piece->texture->size);
    if (glm::any(glm::greaterThan(glm::abs(glm::log2(wanted / size)), vec2(0.5f)))) return nullptr;
    view.unfinished = true;
    return piece->texture;
  }

  TexturePtr picture(const PicturePtr& picture, vec2& wanted, float borderScale) {
    wanted = glm::clamp(wanted, vec2(1), vec2(largestPicture));
    if (borderScale == 0 || picture->border == vec4(0)) {
      if (TexturePtr known = textures.Find(picture, wanted, 0)) return known;
      if (TexturePtr near = lagging(wanted)) return near;
    }
    return textures.Draw(picture, wanted, borderScale);
  }

  TexturePtr text(const Painter::Run& run, float size) {
    const TexturePtr near = lagging(vec2(size));
    return near ? near : textures.Text(run, size);
  }

  // The part of a texture, in pixels from its upper left corner.
  static Rect partOf(vec2 size, const Rect& part) {
    const vec2 from = glm::round(vec2(part.x, 1 - part.y - part.height) * size);
    return Rect::Between(from, glm::round(from + part.Size() * size));
  }

  // What shows of a picture; it refers to the picture's pixels where it can.
  static SurfacePtr cut(const SDL_Surface& surface, const Painter::Quad& quad) {
    if (quad.sector != 1) {
      SurfacePtr copy(SDL_DuplicateSurface(const_cast<SDL_Surface*>(&surface)));
      CutSector(*copy, std::abs(quad.sector), quad.sector < 0);
      return copy;
    }
    const Rect part = partOf({surface.w, surface.h}, quad.part);
    char* const start =
        static_cast<char*>(surface.pixels) + static_cast<int>(part.y) * surface.pitch + 4 * static_cast<int>(part.x);
    return SurfacePtr(SDL_CreateRGBSurfaceWithFormatFrom(start, std::max(static_cast<int>(part.width), 1),
                                                         std::max(static_cast<int>(part.height), 1), 32, surface.pitch,
                                                         surface.format->format));
  }

  // The texture of what looks tilted or turned is drawn for this very view.
  void addWarped(Piece& piece, const SDL_Surface& surface, const Corners& corners) {
    const auto flat = [](const vec4& corner) { return vec3(corner.x, corner.y, corner.w); };
    const vec3 origin = flat(corners[3]);
    const glm::mat3 toScreen(flat(corners[2]) - origin, flat(corners[0]) - origin, origin);
    piece.target = window;
    const SurfacePtr warped = Warp(surface, toScreen, near, piece.target);
    if (!warped) {
      piece.target = {};
      return;
    }
    piece.texture = textures.Upload(warped.get());
    piece.source = {0, 0, piece.target.width, piece.target.height};
  }

  // A shape of which nothing shows still counts, so that the others are found again.
  void skip() { view.pieces.emplace_back(); }

  void add(Piece piece) { view.pieces.push_back(std::move(piece)); }

  void addTriangle(const Vertex& first, const Vertex& second, const Vertex& third) {
    const Vertex* const corners[] = {&first, &second, &third};
    // What is left of it in front of the camera has up to four corners.
    std::array<Vertex, 4> left;
    int count = 0;
    for (int i = 0; i < 3; ++i) {
      const Vertex& here = *corners[i];
      const Vertex& next = *corners[(i + 1) % 3];
      const bool isHere = here.place.w > near;
      const bool isNext = next.place.w > near;
      if (isHere) left[count++] = here;
      if (isHere != isNext) left[count++] = between(here, next, (near - here.place.w) / (next.place.w - here.place.w));
    }
    if (count < 3) return;
    const auto base = static_cast<int>(view.vertices.size());
    for (int i = 0; i < count; ++i)
      view.vertices.push_back({onScreen(left[i].place), bytes(left[i].color), left[i].texture});
    for (int i = 2; i < count; ++i) view.indices.insert(view.indices.end(), {base, base + i - 1, base + i});
  }

  std::array<std::uint8_t, 4> bytes(const Color& color) const {
    const auto part = [](float value) {
      return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
    };
    return {part(color.r), part(color.g), part(color.b), part(color.a * view.alpha)};
  }

  const Rect window;
  const float near;
  TextureStore& textures;
  Renderer::View& view;
  std::vector<Piece> before;
};

}  // namespace

void Project(const std::vector<Painter::Shape>& shapes, const Rect& window, float near, bool sameLooks,
             TextureStore& textures, Renderer::View& view) {
  Projector projector(window, near, sameLooks, textures, view);
  for (const Painter::Shape& shape : shapes) std::visit(projector, shape);
  projector.FindBounds();
}

}  // namespace platform
