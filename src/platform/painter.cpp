/*
 * Records what is to be drawn as a list of shapes, without drawing it. Rectangle() and Draw() end
 * in a Quad, or in Mesh() for a partial radial fill; text becomes a Run. Shapes are appended in
 * the order of the calls, and each holds its own copy of the text or vertices it was given.
 */
#include "platform/painter.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace platform {
namespace {

// The part of a rectangle that a clock hand has passed over, as a fan around its centre: points from (0,0) to (1,1).
std::vector<vec2> clockFan(float amount, bool reversed) {
  // For an amount of 0.5 this gives the centre, (0.5,1), (1,1), (1,0) and (0.5,0): the right half,
  // or the left one if reversed.
  std::vector<vec2> points{{0.5f, 0.5f}};
  const auto onEdge = [&](float turn) {
    const float angle = turn * 2 * glm::pi<float>();
    const vec2 direction(std::sin(angle) * (reversed ? -1 : 1), std::cos(angle));
    // Dividing by the larger component moves the point from the circle out to the edge of the
    // square.
    return vec2(0.5f) + direction / std::max(std::abs(direction.x), std::abs(direction.y)) / 2.0f;
  };
  points.push_back(onEdge(0));
  // The corners lie at an eighth of a turn and each quarter from there.
  for (float corner = 0.125f; corner < amount; corner += 0.25f) points.push_back(onEdge(corner));
  points.push_back(onEdge(amount));
  return points;
}

}  // namespace

void Painter::Rectangle(const Rect& place, Color color) { Draw(nullptr, place, color); }

// A partial fill crops the picture instead of squeezing it. With amount 0.25, reversed and
// horizontal, a place from x = 100 to 300 is covered from 250 to 300, with the last quarter of the
// picture.
void Painter::Draw(const PicturePtr& picture, const Rect& place, Color color, const Fill& fill) {
  const float amount = std::clamp(fill.amount, 0.0f, 1.0f);
  Rect part{0, 0, 1, 1};
  switch (fill.kind) {
    case FillKind::Whole:
      break;
    case FillKind::Horizontal:
      part = {fill.reversed ? 1 - amount : 0, 0, amount, 1};
      break;
    case FillKind::Vertical:
      part = {0, fill.reversed ? 1 - amount : 0, 1, amount};
      break;
    case FillKind::Radial:
      // A full turn is the whole rectangle, so it goes on as an ordinary Quad. An amount of 0
      // leaves no shape.
      if (amount == 1) break;
      if (amount > 0) {
        const std::vector<vec2> fan = clockFan(amount, fill.reversed);
        std::vector<MeshVertex> vertices;
        std::vector<std::uint32_t> triangles;
        for (vec2 point : fan) vertices.push_back({vec3(place.Min() + place.Size() * point, 0), point, color});
        for (std::uint32_t i = 2; i < fan.size(); ++i) triangles.insert(triangles.end(), {0, i - 1, i});
        Mesh(picture, vertices, triangles);
      }
      return;
  }
  // The projection later divides by the size of the part, so an empty one must not get into the
  // list.
  if (part.width <= 0 || part.height <= 0) return;
  const vec2 lower = place.Min() + place.Size() * part.Min();
  shapes.push_back(Quad{picture, part, Rect::Between(lower, lower + place.Size() * part.Size()), color, 0});
}

void Painter::DrawFrame(const PicturePtr& picture, const Rect& place, Color color, float borderScale) {
  shapes.push_back(Quad{picture, {0, 0, 1, 1}, place, color, borderScale});
}

void Painter::Text(const FontPtr& font, std::string_view run, vec2 baseline, float size, Color color, FontStyle style) {
  // An empty run, or one of spaces only, leaves no shape.
  if (run.find_first_not_of(' ') == std::string_view::npos) return;
  shapes.push_back(Run{font, std::string(run), baseline, size, color, style});
}

void Painter::Mesh(const PicturePtr& picture, std::span<const MeshVertex> vertices,
                   std::span<const std::uint32_t> triangles) {
  shapes.push_back(Triangles{picture, {vertices.begin(), vertices.end()}, {triangles.begin(), triangles.end()}});
}

}  // namespace platform
