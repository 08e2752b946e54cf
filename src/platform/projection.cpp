/*
 * Turns a painter's shapes into the pieces, vertices and indices of a Renderer::View. Project()
 * visits the shapes in order with a Projector, which transforms them by view.toScreen, picks a
 * texture size from their size in pixels and adds exactly one piece for each. Upright rectangles
 * become a target on whole pixels; everything else becomes triangles, cut off at the near
 * distance. As a piece has the index of its shape, it can be compared with its predecessor from
 * the last call. The bounds come last, from all that was added.
 */
#include "platform/projection.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

namespace platform {
namespace {

using Piece = Renderer::View::Piece;

// No texture needs to be larger than any screen.
constexpr float largestTexture = 2048;

// A vertex on its way to the screen. The place stays undivided so that edges can be cut and
// subdivided linearly, with the right perspective.
struct Corner {
  vec4 place;  // before the division by its distance
  vec2 texture;
  Color color;
};

// Callers first make sure that w is greater than near.
vec2 onScreen(const vec4& place) { return vec2(place) / place.w; }

// Gives `one` for t = 0 and `other` for t = 1.
Corner between(const Corner& one, const Corner& other, float t) {
  const auto mix = [t](float a, float b) { return a + (b - a) * t; };
  return {one.place + (other.place - one.place) * t,
          one.texture + (other.texture - one.texture) * t,
          {mix(one.color.r, other.color.r), mix(one.color.g, other.color.g), mix(one.color.b, other.color.b),
           mix(one.color.a, other.color.a)}};
}

// Sizes in steps, so that the same picture at a hundred distances needs a few textures only.
float stepUp(float size) { return std::exp2(std::ceil(std::log2(std::max(size, 1.0f)) * 4) / 4); }

// Serves a single call of Project(). It reads toScreen and alpha from the view, so both must be
// set beforehand.
class Projector {
 public:
  Projector(float near, bool sameLooks, TextureStore& textures, Renderer::View& view)
      : near(near), textures(textures), view(view) {
    // Without sameLooks, `before` stays empty, and then no texture of an earlier size is used.
    if (sameLooks) before = std::move(view.pieces);
    view.pieces.clear();
    view.vertices.clear();
    view.indices.clear();
    view.unfinished = false;
  }

  void operator()(const Painter::Quad& quad) {
    std::array<Corner, 4> corners = cornersOf(quad.place);
    if (!visible(corners)) return skip();
    const vec2 size = edges(corners);
    // The size that the complete picture would have: if a quarter of its width covers 50 pixels,
    // the whole is 200 wide.
    const vec2 whole = size / quad.part.Size();
    // Converts the border from units of the rectangle to pixels. A place 100 wide that covers 200
    // pixels doubles it.
    const float borderScale = quad.borderScale * size.x / std::max(quad.place.width, 1e-6f);

    if (isStraight(corners)) {
      // Screen y grows downwards, so corner 3 is the upper left and corner 1 the lower right. At
      // least one pixel remains, or thin lines would vanish through rounding.
      const vec2 upperLeft = glm::round(onScreen(corners[3].place));
      const vec2 lowerRight = glm::max(glm::round(onScreen(corners[1].place)), upperLeft + 1.0f);
      Piece piece{.target = Rect::Between(upperLeft, lowerRight), .color = bytes(quad.color)};
      if (quad.picture) {
        const bool all = quad.part == Rect{0, 0, 1, 1};
        piece.wanted = all ? piece.target.Size() : glm::round(whole);
        piece.texture = picture(quad.picture, piece.wanted, borderScale);
        const vec2 texture = piece.texture->size;
        // The part counts from below, the texture from above. The lowest quarter of a texture 200
        // pixels high is thus read from 150 to 200.
        const vec2 from = glm::round(vec2(quad.part.x, 1 - quad.part.y - quad.part.height) * texture);
        piece.source = Rect::Between(from, glm::round(from + quad.part.Size() * texture));
      }
      return add(std::move(piece));
    }

    Piece piece;
    if (quad.picture) {
      // Steps are quarters of a power of two: 300 pixels become about 304, and 310 become about
      // 362.
      piece.wanted = {stepUp(whole.x), stepUp(whole.y)};
      // The texture is larger than what is shown, so its border must grow in the same proportion.
      piece.texture = picture(quad.picture, piece.wanted, borderScale * piece.wanted.x / std::max(whole.x, 1.0f));
    }
    // Texture coordinates from 0 to 1, with y from above: for a whole picture, low is (0,1) and
    // high is (1,0).
    const vec2 low(quad.part.x, 1 - quad.part.y);
    const vec2 high(quad.part.x + quad.part.width, 1 - quad.part.y - quad.part.height);
    corners[0].texture = low;
    corners[1].texture = {high.x, low.y};
    corners[2].texture = high;
    corners[3].texture = {low.x, high.y};
    for (Corner& corner : corners) corner.color = quad.color;
    addCells(std::move(piece), corners, size);
  }

  // Measures the run to find its scale on the screen, then lays out the rectangle again from the
  // texture that it gets, whose size can differ from the measured box.
  void operator()(const Painter::Run& run) {
    const float width = run.font->Width(run.text, run.size);
    const Rect box = Rect::Between(run.baseline - vec2(0, run.font->Descent(run.size)),
                                   run.baseline + vec2(width, run.font->Ascent(run.size)));
    std::array<Corner, 4> corners = cornersOf(box);
    if (!visible(corners)) return skip();
    const vec2 size = edges(corners);
    // Pixels per unit, taken from the height.
    const float scale = size.y / box.height;
    const bool straight = isStraight(corners);
    Piece piece{.wanted = vec2(straight ? scale * run.size : stepUp(scale * run.size)),
                .color = bytes({1, 1, 1, run.color.a})};
    if (piece.wanted.y < 1) return skip();
    piece.texture = text(run, piece.wanted.y);
    // While the text grows or shrinks, its texture may be of an earlier size.
    const float stretch = piece.wanted.y / piece.texture->fontSize;
    // If 20 pixels are wanted and the texture was made for 16, the stretch is 1.25, and 80 pixels
    // of texture cover 100.
    const vec2 pixels = vec2(piece.texture->size) * stretch;
    const float ascent = static_cast<float>(piece.texture->ascent) * stretch;
    if (straight) {
      const vec2 baseline = onScreen(view.toScreen * vec4(run.baseline, 0, 1));
      const vec2 upperLeft = glm::round(vec2(baseline.x, baseline.y - ascent));
      piece.source = {0, 0, static_cast<float>(piece.texture->size.x), static_cast<float>(piece.texture->size.y)};
      piece.target = Rect::Between(upperLeft, upperLeft + glm::round(pixels));
      return add(std::move(piece));
    }
    // Units per pixel: a run of size 10 with 20 pixels wanted has 0.5. This takes the texture's
    // size back to the painter's plane, where the corners are projected anew.
    const float unit = run.size / piece.wanted.y;
    const vec2 upperLeft = run.baseline + vec2(0, ascent * unit);
    corners = cornersOf(Rect::Between(upperLeft - vec2(0, pixels.y * unit), upperLeft + vec2(pixels.x * unit, 0)));
    corners[0].texture = {0, 1};
    corners[1].texture = {1, 1};
    corners[2].texture = {1, 0};
    corners[3].texture = {0, 0};
    for (Corner& corner : corners) corner.color = {1, 1, 1, run.color.a};
    addCells(std::move(piece), corners, size);
  }

  void operator()(const Painter::Triangles& mesh) {
    std::vector<Corner> corners;
    // Starts inverted, so that low.x stays above high.x if no vertex lies in front of the camera.
    vec2 low(std::numeric_limits<float>::max()), high = -low, textureLow = low, textureHigh = high;
    for (const MeshVertex& vertex : mesh.vertices) {
      const Corner& corner = corners.emplace_back(view.toScreen * vec4(vertex.position, 1),
                                                  vec2(vertex.texture.x, 1 - vertex.texture.y), vertex.color);
      // The corner stays in the list, as the indices count it, but it has no usable place on the
      // screen to measure.
      if (corner.place.w <= near) continue;
      low = glm::min(low, onScreen(corner.place));
      high = glm::max(high, onScreen(corner.place));
      textureLow = glm::min(textureLow, corner.texture);
      textureHigh = glm::max(textureHigh, corner.texture);
    }
    if (low.x > high.x) return skip();
    Piece piece;
    if (mesh.picture) {
      // Estimates the size of the whole picture: a mesh 100 pixels wide that shows the texture
      // from 0.25 to 0.75 needs 200. The lower limit prevents a division by zero.
      const vec2 whole = (high - low) / glm::max(textureHigh - textureLow, vec2(0.01f));
      piece.wanted = {stepUp(whole.x), stepUp(whole.y)};
      piece.texture = picture(mesh.picture, piece.wanted, 0);
    }
    // Must be read before the triangles are added, since addTriangles() counts from here.
    piece.firstIndex = view.indices.size();
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
      addTriangle(corners[mesh.indices[i]], corners[mesh.indices[i + 1]], corners[mesh.indices[i + 2]]);
    addTriangles(std::move(piece));
  }

  // Needs all pieces and vertices to be in place. If nothing shows, the bounds are empty.
  void FindBounds() {
    vec2 low(std::numeric_limits<float>::max()), high = -low;
    for (const Piece& piece : view.pieces) {
      // Pieces made of triangles have no target; their vertices are counted below.
      if (piece.target.width <= 0) continue;
      low = glm::min(low, piece.target.Min());
      high = glm::max(high, piece.target.Max());
    }
    for (const ScreenVertex& vertex : view.vertices) {
      low = glm::min(low, glm::floor(vertex.position));
      // Rounded outwards with a pixel to spare: a vertex at 10.2 reaches from 10 to 12.
      high = glm::max(high, glm::ceil(vertex.position) + 1.0f);
    }
    view.bounds = low.x < high.x ? Rect::Between(low, high) : Rect();
  }

 private:
  // The order is lower left, lower right, upper right, upper left. Texture coordinates, edges()
  // and addCells() rely on it.
  std::array<Corner, 4> cornersOf(const Rect& place) const {
    const vec2 min = place.Min();
    const vec2 max = place.Max();
    std::array<Corner, 4> corners;
    const vec2 points[] = {min, {max.x, min.y}, max, {min.x, max.y}};
    for (int i = 0; i < 4; ++i) corners[i].place = view.toScreen * vec4(points[i], 0, 1);
    return corners;
  }

  // One corner in front is enough; addTriangle() cuts off the rest.
  bool visible(const std::array<Corner, 4>& corners) const {
    return std::ranges::any_of(corners, [&](const Corner& corner) { return corner.place.w > near; });
  }

  // The longer one of both pairs of edges, in pixels.
  vec2 edges(const std::array<Corner, 4>& corners) const {
    // Lengths can't be measured through a corner behind the near distance, so the largest size is
    // assumed.
    if (std::ranges::any_of(corners, [&](const Corner& corner) { return corner.place.w <= near; }))
      return vec2(largestTexture);
    vec2 points[4];
    for (int i = 0; i < 4; ++i) points[i] = onScreen(corners[i].place);
    return glm::max(vec2(glm::distance(points[0], points[1]), glm::distance(points[0], points[3])),
                    vec2(glm::distance(points[3], points[2]), glm::distance(points[1], points[2])));
  }

  // Upright and parallel to the screen.
  bool isStraight(const std::array<Corner, 4>& corners) const {
    // With equal w there is no perspective and the shape is a parallelogram, so checking two of
    // its edges is enough. The last two conditions rule out mirrored and upside-down ones.
    for (const Corner& corner : corners)
      if (corner.place.w <= near || std::abs(corner.place.w - corners[0].place.w) > 1e-4f * corners[0].place.w)
        return false;
    vec2 points[4];
    for (int i = 0; i < 4; ++i) points[i] = onScreen(corners[i].place);
    constexpr float tolerance = 0.05f;
    return std::abs(points[0].y - points[1].y) < tolerance && std::abs(points[0].x - points[3].x) < tolerance &&
           points[1].x >= points[0].x && points[0].y >= points[3].y;
  }

  // The last call's piece for the shape being handled now. This holds only until the new piece is
  // added.
  const Piece* earlier() const { return view.pieces.size() < before.size() ? &before[view.pieces.size()] : nullptr; }

  // While a picture's size changes from frame to frame it is stretched; it is drawn anew when it has come to rest.
  bool mayLag(vec2 wanted) const {
    // Compares with the size wanted last time, not with that of the texture. A change from 100 to
    // 150 may lag, but one to 200 may not, as it must stay below a factor of two.
    const Piece* piece = earlier();
    return piece && piece->texture && piece->texture->sdl && piece->wanted != wanted &&
           glm::all(glm::lessThan(glm::abs(glm::log2(wanted / piece->wanted)), vec2(1)));
  }

  // Also limits `wanted` for the caller, who keeps it in the piece for the next comparison.
  // Pictures with a scaled border are never stretched to a new size here.
  TexturePtr picture(const PicturePtr& picture, vec2& wanted, float borderScale) {
    wanted = glm::clamp(wanted, vec2(1), vec2(largestTexture));
    if (borderScale == 0 || picture->border == vec4(0)) {
      if (TexturePtr known = textures.Find(picture, wanted, 0)) return known;
      if (mayLag(wanted)) {
        // Tells the view's user that a texture of another size stands in for now.
        view.unfinished = true;
        return earlier()->texture;
      }
    }
    return textures.Draw(picture, wanted, borderScale);
  }

  TexturePtr text(const Painter::Run& run, float size) {
    if (mayLag(vec2(size))) {
      view.unfinished = true;
      return earlier()->texture;
    }
    return textures.Text(run, size);
  }

  // A shape of which nothing shows still counts, so that the others are found again.
  void skip() { view.pieces.emplace_back(); }

  void add(Piece piece) { view.pieces.push_back(std::move(piece)); }

  // Straight lines stay straight: the surface is cut into cells so small that the bend within one can't be seen.
  void addCells(Piece piece, const std::array<Corner, 4>& corners, vec2 size) {
    const auto cellsAlong = [&](float length, int from, int to) {
      const float one = std::max(corners[from].place.w, near);
      const float other = std::max(corners[to].place.w, near);
      // How much the distance changes along the edge. For 200 pixels and distances 1 and 2 the
      // bend is 1, which gives 10 cells; equal distances give one.
      const float bend = std::max(one, other) / std::min(one, other) - 1;
      return std::clamp(static_cast<int>(std::ceil(std::sqrt(length * bend / 2))), 1, 32);
    };
    // The more demanding of two opposite edges decides, so that the grid is regular.
    const int columns = std::max(cellsAlong(size.x, 0, 1), cellsAlong(size.x, 3, 2));
    const int rows = std::max(cellsAlong(size.y, 0, 3), cellsAlong(size.y, 1, 2));
    const auto at = [&](int column, int row) {
      const float x = static_cast<float>(column) / static_cast<float>(columns);
      return between(between(corners[0], corners[1], x), between(corners[3], corners[2], x),
                     static_cast<float>(row) / static_cast<float>(rows));
    };
    piece.firstIndex = view.indices.size();
    for (int row = 0; row < rows; ++row) {
      for (int column = 0; column < columns; ++column) {
        const Corner cell[] = {at(column, row), at(column + 1, row), at(column + 1, row + 1), at(column, row + 1)};
        addTriangle(cell[0], cell[1], cell[2]);
        addTriangle(cell[0], cell[2], cell[3]);
      }
    }
    addTriangles(std::move(piece));
  }

  void addTriangles(Piece piece) {
    // Counts all indices since firstIndex, so nothing else may add any in between.
    piece.indexCount = view.indices.size() - piece.firstIndex;
    add(std::move(piece));
  }

  // Follows the three edges, keeps the corners in front and adds a point where an edge crosses the
  // near distance. One corner behind leaves four, two leave three, and three leave nothing.
  void addTriangle(const Corner& first, const Corner& second, const Corner& third) {
    const Corner* const corners[] = {&first, &second, &third};
    // What is left of it in front of the camera has up to four corners.
    std::array<Corner, 4> left;
    int count = 0;
    for (int i = 0; i < 3; ++i) {
      const Corner& here = *corners[i];
      const Corner& next = *corners[(i + 1) % 3];
      const bool isHere = here.place.w > near;
      const bool isNext = next.place.w > near;
      if (isHere) left[count++] = here;
      // The point where w equals near: between 3 and 1 with near at 2, this is halfway.
      if (isHere != isNext) left[count++] = between(here, next, (near - here.place.w) / (next.place.w - here.place.w));
    }
    if (count < 3) return;
    const auto base = static_cast<int>(view.vertices.size());
    for (int i = 0; i < count; ++i)
      view.vertices.push_back({onScreen(left[i].place), bytes(left[i].color), left[i].texture});
    // A fan around the first corner; indices count from the start of the view's vertices.
    for (int i = 2; i < count; ++i) view.indices.insert(view.indices.end(), {base, base + i - 1, base + i});
  }

  // Clamps first, as larger values wouldn't fit into a byte. An alpha of 0.5 in a view with alpha
  // 1 becomes 128.
  std::array<std::uint8_t, 4> bytes(const Color& color) const {
    const auto part = [](float value) {
      return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
    };
    return {part(color.r), part(color.g), part(color.b), part(color.a * view.alpha)};
  }

  const float near;
  TextureStore& textures;
  Renderer::View& view;
  std::vector<Piece> before;
};

}  // namespace

// Set sameLooks only if view.pieces comes from the same shapes in the same order, because they are
// matched by index.
void Project(const std::vector<Painter::Shape>& shapes, float near, bool sameLooks, TextureStore& textures,
             Renderer::View& view) {
  Projector projector(near, sameLooks, textures, view);
  for (const Painter::Shape& shape : shapes) std::visit(projector, shape);
  projector.FindBounds();
}

}  // namespace platform
