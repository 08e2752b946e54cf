#include "platform/drawing/projection.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <limits>
#include <utility>

#include "platform/drawing/texture_store.h"

namespace platform {
namespace {

// What is drawn within a frame is never larger than a screen, and a tilted picture or a letter is never seen that
// sharply.
constexpr float largestPicture = 4096;
constexpr float largestTilted = 2048;
constexpr float largestLetter = 500;
constexpr float leastFrame = 0.5f;
// In pixels, from the window's corner. Beyond, a float no longer tells one pixel from the next.
constexpr float furthest = 1e7f;

// Sizes in steps, so that the same picture at a hundred distances needs a few textures only.
vec2 stepUp(vec2 size) {
  const float longer = std::max({size.x, size.y, 1.0f});
  // The shape is kept in finer steps than the size: it is the same for all that show one picture alike.
  const vec2 shape = glm::exp2(glm::round(glm::log2(glm::max(size, 1.0f) / longer) * 8.0f) / 8.0f);
  return glm::ceil(shape * std::exp2(std::ceil(std::log2(longer) * 3) / 3));
}

// Also of numbers that are none.
vec2 within(vec2 size, float least, float most) {
  const auto one = [&](float length) { return length > least ? std::min(length, most) : least; };
  return {one(size.x), one(size.y)};
}

bool isPart(const Rect& part) {
  constexpr float whole = 1.001f;
  return part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0 && part.Max().x < whole &&
         part.Max().y < whole;
}

// The part of a texture, in pixels from its upper left corner.
Rect partOf(vec2 size, const Rect& part) {
  const vec2 from = glm::clamp(glm::round(vec2(part.x, 1 - part.y - part.height) * size), vec2(0), size - 1.0f);
  return Rect::Between(from, glm::clamp(glm::round(from + part.Size() * size), from + 1.0f, size));
}

// A rectangle of an object on the screen.
class Outline {
 public:
  Outline(const mat4& toScreen, const Rect& place, float near) : near(near) {
    const auto flat = [&](vec2 point, float isPoint) {
      const vec4 seen = toScreen * vec4(point, 0, isPoint);
      return vec3(seen.x, seen.y, seen.w);
    };
    matrix = {flat({place.width, 0}, 0), flat({0, -place.height}, 0), flat({place.x, place.y + place.height}, 1)};
    corners = {matrix[2], matrix[2] + matrix[0], matrix * vec3(1), matrix[2] + matrix[1]};
  }

  // From (0,0), its upper left corner, and (1,1), its lower right one, to places before the division by their distance.
  glm::mat3 matrix;
  // From the upper left one on clockwise.
  std::array<vec3, 4> corners;

  vec2 Corner(int which) const { return vec2(corners[which]) / corners[which].z; }

  // The whole pixels of the window that it can reach, with a soft edge.
  Rect Within(const Rect& window) const {
    if (cornersInFront() == 0 || !std::isnormal(glm::determinant(matrix))) return {};
    if (cornersInFront() < 4) return window;
    vec2 low = Corner(0), high = low;
    for (int corner = 1; corner < 4; ++corner) {
      low = glm::min(low, Corner(corner));
      high = glm::max(high, Corner(corner));
    }
    if (const vec2 reach = glm::max(glm::abs(low), glm::abs(high)); !(reach.x < furthest && reach.y < furthest))
      return {};
    const Rect common = window.Intersection(Rect::Between(glm::floor(low) - 1.0f, glm::ceil(high) + 1.0f));
    return common.width > 0 && common.height > 0 ? common : Rect();
  }

  // Upright and parallel to the screen.
  bool IsStraight() const {
    for (const vec3& corner : corners)
      if (corner.z <= near || std::abs(corner.z - corners[0].z) > 1e-4f * corners[0].z) return false;
    constexpr float tolerance = 0.05f;
    const vec2 along = Corner(1) - Corner(0);
    const vec2 down = Corner(3) - Corner(0);
    return std::abs(along.y) < tolerance && std::abs(down.x) < tolerance && along.x >= 0 && down.y >= 0;
  }

  // The longer one of both pairs of edges, in pixels.
  vec2 Edges() const {
    if (cornersInFront() < 4) return vec2(largestTilted);
    const auto edge = [&](int from, int to) { return glm::distance(Corner(from), Corner(to)); };
    return {std::max(edge(0, 1), edge(3, 2)), std::max(edge(0, 3), edge(1, 2))};
  }

  // How large it would be if all of it were as near as what is seen at a pixel.
  vec2 SizeAt(vec2 pixel) const {
    const vec3 back = glm::inverse(matrix) * vec3(pixel, 1);
    if (back.z <= 0) return Edges();
    const vec3 seen = matrix * vec3(glm::clamp(vec2(back) / back.z, 0.0f, 1.0f), 1);
    if (seen.z <= near) return Edges();
    const auto along = [&](vec3 axis) { return glm::length(vec2(axis) - vec2(seen) / seen.z * axis.z) / seen.z; };
    return {along(matrix[0]), along(matrix[1])};
  }

 private:
  std::ptrdiff_t cornersInFront() const {
    return std::ranges::count_if(corners, [&](const vec3& corner) { return corner.z > near; });
  }

  float near;
};

// Makes the piece for one shape.
class Projector {
 public:
  Projector(float near, ViewChange change, TextureStore& textures, Renderer::View& view,
            Renderer::View::Standby& standby)
      : near(near), change(change), textures(textures), view(view), standby(standby) {}

  Piece operator()(const Painter::Quad& quad) {
    if (!isPart(quad.part)) return {};
    useStandbyFor(quad.picture, quad.borderScale == 0);
    const Outline outline(view.toScreen, quad.place, near);
    Piece piece{.target = outline.Within(view.window), .tint = tintOf(quad.color)};
    if (piece.target.width <= 0) return {};
    // A bar that has just begun would be all border.
    const bool hasBorders = quad.picture && quad.borderScale != 0 && quad.picture->border != vec4(0);
    if (const vec2 edges = outline.Edges(); hasBorders && !(edges.x >= leastFrame && edges.y >= leastFrame)) return {};
    const vec2 middle = piece.target.Center();
    const bool straight = outline.IsStraight();
    if (straight) {
      const vec2 upperLeft = glm::round(outline.Corner(0));
      piece.target = Rect::Between(upperLeft, glm::max(glm::round(outline.Corner(2)), upperLeft + 1.0f));
    } else if (quad.picture) {
      piece.toScreen = outline.matrix;
      piece.near = near;
    } else {
      const auto corner = [&](int which) { return ScreenMesh::Corner{outline.corners[which], piece.tint}; };
      piece.mesh.Add(corner(0), corner(1), corner(2), near);
      piece.mesh.Add(corner(0), corner(2), corner(3), near);
    }
    if (!quad.picture) return piece;

    if (LargePicture::Is(*quad.picture) && quad.sector == 1) {
      piece.texture = large(quad.picture, outline.SizeAt(middle) / quad.part.Size());
    } else {
      const vec2 whole =
          quad.part == Rect{0, 0, 1, 1} && straight ? piece.target.Size() : outline.Edges() / quad.part.Size();
      const vec2 wanted = straight ? glm::round(whole) : glm::min(stepUp(whole), largestTilted);
      piece.texture = picture(quad.picture, wanted, straight, quad.borderScale / quad.place.width);
    }
    if (!piece.texture) return {};
    if (quad.sector != 1) {
      // The graphics card may have taken the pixels of a very large one.
      if (!piece.texture->pixels) return {};
      piece.texture = textures.Sector(*piece.texture, quad.sector);
      if (!piece.texture) return {};
    }
    piece.source = partOf(piece.texture->size, quad.part);
    return piece;
  }

  Piece operator()(const Painter::Run& run) {
    useStandbyFor(nullptr, false);
    // Letters may lean out of their box, and have an outline.
    const vec2 around(run.size / 4 + run.thickening);
    const Rect box = Rect::Between(
        run.baseline - vec2(0, run.font->Descent(run.size)) - around,
        run.baseline + vec2(run.font->Width(run.text, run.size, run.style), run.font->Ascent(run.size)) + around);
    const Outline outline(view.toScreen, box, near);
    if (outline.Within(view.window).width <= 0) return {};
    // In sixteenths of a pixel, so that the noise of computing makes no other size.
    const float size = std::round(outline.Edges().y / box.height * run.size * 16) / 16;
    if (!(size >= 1)) return {};

    const bool straight = outline.IsStraight();
    Piece piece{.tint = tintOf({1, 1, 1, run.color.a})};
    piece.texture = choose(glm::min(straight ? vec2(size) : stepUp(vec2(size)), largestLetter), straight,
                           [&](vec2 pixels, bool make) { return textures.Of(run, pixels.x, make); });
    const Texture& texture = *piece.texture;
    if (texture.fontSize == 0) return {};
    piece.source = Rect::Between(vec2(0), texture.size);
    if (straight) {
      const float stretch = size / texture.fontSize;
      const vec4 baseline = view.toScreen * vec4(run.baseline, 0, 1);
      const vec2 upperLeft = glm::round(vec2(baseline) / baseline.w - texture.origin * stretch);
      piece.target = Rect::Between(upperLeft, upperLeft + glm::max(glm::round(vec2(texture.size) * stretch), 1.0f));
    } else {
      const float unit = run.size / texture.fontSize;
      const vec2 upperLeft = run.baseline + texture.origin * vec2(-unit, unit);
      const vec2 extent = vec2(texture.size) * unit;
      const Outline letters(view.toScreen, {upperLeft.x, upperLeft.y - extent.y, extent.x, extent.y}, near);
      piece.target = letters.Within(view.window);
      piece.toScreen = letters.matrix;
      piece.near = near;
    }
    return piece;
  }

  Piece operator()(const Painter::Triangles& mesh) {
    useStandbyFor(mesh.picture, true);
    const auto corner = [&](std::size_t index) -> ScreenMesh::Corner {
      const MeshVertex& vertex = mesh.vertices[mesh.indices[index]];
      const vec4 seen = view.toScreen * vec4(vertex.position, 1);
      return {{seen.x, seen.y, seen.w}, tintOf(vertex.color), {vertex.texture.x, 1 - vertex.texture.y}};
    };
    Piece piece;
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
      piece.mesh.Add(corner(i), corner(i + 1), corner(i + 2), near);
    const Rect bounds = piece.mesh.Bounds();
    piece.target = bounds.Intersection(view.window);
    if (piece.target.width <= 0 || piece.target.height <= 0) return {};
    if (!mesh.picture) return piece;

    vec2 low(1), high(0);
    for (const ScreenMesh::Vertex& vertex : piece.mesh.vertices) {
      low = glm::min(low, vertex.texture);
      high = glm::max(high, vertex.texture);
    }
    const vec2 whole = bounds.Size() / glm::max(high - low, 0.01f);
    piece.texture = LargePicture::Is(*mesh.picture)
                        ? large(mesh.picture, whole)
                        : picture(mesh.picture, glm::min(stepUp(whole), largestTilted), false, 0);
    return piece.texture ? piece : Piece();
  }

 private:
  // Forgets a texture that showed something else. Of a text or a frame, all that is known is whether it was redrawn.
  void useStandbyFor(const PicturePtr& picture, bool plain) {
    const bool hasBorders = picture && !plain && picture->border != vec4(0);
    if (standby.picture != picture || (change.redrawn && (!picture || hasBorders))) standby = {picture};
  }

  TexturePtr large(const PicturePtr& picture, vec2 pixels) {
    const TextureStore::Large found = textures.OfLarge(picture, pixels, standby.texture);
    view.unfinished |= !found.final;
    standby.large = found.picture;
    return standby.texture = found.texture;
  }

  // `borders`: the scale of the picture's borders for each pixel of the width.
  TexturePtr picture(const PicturePtr& picture, vec2 wanted, bool exact, float borders) {
    return choose(within(wanted, 1, largestPicture), exact, [&](vec2 pixels, bool make) {
      return textures.Of(picture, glm::min(pixels, largestPicture), borders * pixels.x, make);
    });
  }

  // While a size changes, a texture of about that size is stretched. The `exact` one is made when all has come to rest,
  // and a frame has the time: when the camera stops, hundreds want theirs.
  template <class Get>
  TexturePtr choose(vec2 wanted, bool exact, Get get) {
    const bool changing = std::exchange(standby.wanted, wanted) != wanted || change.moved;
    TexturePtr& texture = standby.texture;
    if (TexturePtr right = get(wanted, !texture || (!changing && textures.HasTime()))) return texture = right;
    view.unfinished = true;
    const vec2 stretch = wanted / (texture->fontSize > 0 ? vec2(texture->fontSize) : vec2(texture->size));
    if (std::min(stretch.x, stretch.y) > 0.6f && std::max(stretch.x, stretch.y) < 1.15f) return texture;
    if (TexturePtr stepped = get(exact ? stepUp(wanted) : wanted, textures.HasTime())) texture = stepped;
    return texture;
  }

  Tint tintOf(const Color& color) const { return TintOf(color.WithOpacity(view.alpha)); }

  const float near;
  const ViewChange change;
  TextureStore& textures;
  Renderer::View& view;
  Renderer::View::Standby& standby;
};

double areaOf(vec2 size) { return size.x > 0 && size.y > 0 ? double{size.x} * size.y : 0; }

// In pixels: those that are painted, those of the texture, and those of the picture that it is made from. No frame
// waits for the texture of a large picture.
double workFor(const Piece& piece, const Renderer::View::Standby& source, const Rect& window) {
  const double painted = areaOf(piece.target.Intersection(window).Size());
  if (!piece.texture || source.large) return painted;
  return painted + areaOf(piece.texture->size) + (source.picture ? areaOf(source.picture->Size()) : 0);
}

}  // namespace

bool Project(const std::vector<Painter::Shape>& shapes, float near, ViewChange change, TextureStore& textures,
             Renderer::View& view) {
  bool different = view.pieces.size() != shapes.size();
  view.pieces.resize(shapes.size());
  view.standbys.resize(shapes.size());
  view.unfinished = false;
  view.work = 0;
  vec2 low(std::numeric_limits<float>::max()), high = -low;
  for (std::size_t i = 0; i < shapes.size(); ++i) {
    Piece piece = std::visit(Projector(near, change, textures, view, view.standbys[i]), shapes[i]);
    different |= !piece.LooksLike(view.pieces[i]);
    view.work += workFor(piece, view.standbys[i], view.window);
    if (piece.target.width > 0) {
      low = glm::min(low, piece.target.Min());
      high = glm::max(high, piece.target.Max());
      piece.kept = std::move(view.pieces[i].kept);
    }
    view.pieces[i] = std::move(piece);
  }
  view.bounds = low.x < high.x ? Rect::Between(low, high) : Rect();
  return different;
}

}  // namespace platform
