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

// The greatest size of a texture, in pixels. For a picture and for a tilted picture, this limits the width and the
// height. For letters, it limits the font size. A LargePicture has a limit of its own. No picture needs many more
// pixels than a screen has. Tilted pictures and letters need even fewer, because nobody sees them that sharply.
constexpr float largestPicture = 4096;
constexpr float largestTilted = 2048;
constexpr float largestLetter = 500;
constexpr float leastFrame = 0.5f;
// How far from the window's corner anything is drawn, in pixels. Beyond, a float can't tell one pixel from the next.
constexpr float furthest = 1e7f;

// Rounds a size in steps, so that a picture that is seen at a hundred distances needs only a few textures.
vec2 stepUp(vec2 size) {
  const float longer = std::max({size.x, size.y, 1.0f});
  // The aspect ratio is rounded in finer steps than the size. This hardly leads to more textures, because a picture
  // usually has the same aspect ratio wherever it is shown.
  const vec2 shape = glm::exp2(glm::round(glm::log2(glm::max(size, 1.0f) / longer) * 8.0f) / 8.0f);
  return glm::ceil(shape * std::exp2(std::ceil(std::log2(longer) * 3) / 3));
}

// Limits both sides to this range. NaN becomes `least`.
vec2 within(vec2 size, float least, float most) {
  const auto one = [&](float length) { return length > least ? std::min(length, most) : least; };
  return {one(size.x), one(size.y)};
}

bool isPart(const Rect& part) {
  constexpr float whole = 1.001f;
  return part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0 && part.Max().x < whole &&
         part.Max().y < whole;
}

// Converts a part of a texture from fractions to whole pixels, which count from the upper left corner.
Rect partOf(vec2 size, const Rect& part) {
  const vec2 from = glm::clamp(glm::round(vec2(part.x, 1 - part.y - part.height) * size), vec2(0), size - 1.0f);
  return Rect::Between(from, glm::clamp(glm::round(from + part.Size() * size), from + 1.0f, size));
}

// A rectangle of an object as it appears on the screen.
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

  // Maps points of the rectangle to the screen: (0,0) is its upper left corner, and (1,1) its lower right one. The
  // result (x, y, distance) stands for the pixel (x/distance, y/distance).
  glm::mat3 matrix;
  // The mapped corners, clockwise from the upper left one.
  std::array<vec3, 4> corners;

  vec2 Corner(int which) const { return vec2(corners[which]) / corners[which].z; }

  // Returns the part of the window that the rectangle may cover, in whole pixels. This includes an additional pixel on
  // each side for soft edges.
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

  // Returns whether the rectangle is upright and parallel to the screen.
  bool IsStraight() const {
    for (const vec3& corner : corners)
      if (corner.z <= near || std::abs(corner.z - corners[0].z) > 1e-4f * corners[0].z) return false;
    constexpr float tolerance = 0.05f;
    const vec2 along = Corner(1) - Corner(0);
    const vec2 down = Corner(3) - Corner(0);
    return std::abs(along.y) < tolerance && std::abs(down.x) < tolerance && along.x >= 0 && down.y >= 0;
  }

  // Returns the size of the rectangle on the screen, in pixels. The longer one of two opposite edges counts.
  vec2 Edges() const {
    if (cornersInFront() < 4) return vec2(largestTilted);
    const auto edge = [&](int from, int to) { return glm::distance(Corner(from), Corner(to)); };
    return {std::max(edge(0, 1), edge(3, 2)), std::max(edge(0, 3), edge(1, 2))};
  }

  // Returns how large the rectangle would look if all of it were as far away as its point seen at `pixel`.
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

// Creates the Piece for one shape of a drawable: a picture, a text or a mesh of triangles. The piece says where and how
// the shape appears on the screen.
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
    // A picture with borders isn't drawn when it is almost flat: a bar that has just begun to fill would be all border.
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
      // The pixels of a very large texture may exist only on the graphics card.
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
    // Rounded to sixteenths of a pixel, so that rounding errors don't lead to another texture.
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
  // Forgets the last texture if it showed another picture. Also forgets it if a text or a picture with borders was
  // redrawn, because that may look different now.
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

  // The borders of the picture are scaled in proportion to the texture: by `borders` times its width in pixels.
  TexturePtr picture(const PicturePtr& picture, vec2 wanted, bool exact, float borders) {
    return choose(within(wanted, 1, largestPicture), exact, [&](vec2 pixels, bool make) {
      return textures.Of(picture, glm::min(pixels, largestPicture), borders * pixels.x, make);
    });
  }

  // Returns a texture of the size `wanted`. While that size changes or something moves, this may be an older texture of
  // a similar size, which is then stretched. When nothing moves anymore, a texture of the right size is made. After a
  // movement of the camera, hundreds of textures may be needed, so this can take several frames.
  //
  // If the older texture isn't similar enough, its replacement has a size rounded with stepUp(). `exact` is false if
  // `wanted` is already rounded in this way.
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

// Returns the work for a piece, as a number of pixels. This is the sum of the pixels that are painted, the pixels of
// the texture, and the pixels of the picture from which the texture is made. For a large picture, only the painted
// pixels count, because no frame waits for its texture.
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
