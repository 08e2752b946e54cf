#include "platform/scene/world_views.h"

#include <glm/geometric.hpp>
#include <utility>

#include "platform/scene/scene_json.h"

namespace platform {

void WorldPicture::SetShown(PicturePtr shown) {
  picture = std::move(shown);
  Redraw();
}

void WorldPicture::SetTint(Color tint) {
  color = tint;
  Redraw();
}

vec2 WorldPicture::Size() const { return picture ? picture->Size() / picture->unitsPerWorldUnit : vec2(0); }

void WorldPicture::draw(Painter& painter) {
  if (!picture) return;
  const vec2 lower = -picture->pivot * Size();
  painter.Draw(picture, Rect::Between(lower, lower + Size()), color);
}

void Strip::SetPoints(std::vector<vec3> through) {
  points = std::move(through);
  Redraw();
}

void Strip::SetWidth(float across) {
  width = across;
  Redraw();
}

void Strip::SetTint(Color tint) {
  color = tint;
  Redraw();
}

void Strip::draw(Painter& painter) {
  if (points.size() < 2) return;
  std::vector<MeshVertex> edges;
  std::vector<std::uint32_t> triangles;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const auto along = [&](std::size_t from, std::size_t to) {
      const vec2 way = vec2(points[to]) - vec2(points[from]);
      return glm::dot(way, way) > 0 ? glm::normalize(way) : vec2(1, 0);
    };
    // At a bend the edge lies between both directions, further out, so that the band stays as wide.
    const vec2 before = along(i == 0 ? 0 : i - 1, i == 0 ? 1 : i);
    const vec2 after = i + 1 == points.size() ? before : along(i, i + 1);
    const vec2 middle = glm::dot(before, after) > -0.9f ? glm::normalize(before + after) : before;
    const vec2 side = vec2(-middle.y, middle.x) * (width / 2 / std::max(glm::dot(middle, before), 0.3f));
    const auto base = static_cast<std::uint32_t>(edges.size());
    edges.push_back({points[i] + vec3(side, 0), vec2(0), color});
    edges.push_back({points[i] - vec3(side, 0), vec2(0), color});
    if (i > 0) triangles.insert(triangles.end(), {base - 2, base - 1, base, base - 1, base + 1, base});
  }
  painter.Mesh(nullptr, edges, triangles);
}

Bounds Mesh::Box() const {
  if (vertices.empty()) return {};
  vec3 low = vertices[0], high = vertices[0];
  for (const vec3& vertex : vertices) {
    low = glm::min(low, vertex);
    high = glm::max(high, vertex);
  }
  return {(low + high) / 2.0f, (high - low) / 2.0f};
}

void MeshView::SetShown(Mesh shown) {
  mesh = std::move(shown);
  Redraw();
}

void MeshView::SetMaterials(std::vector<Material> looks) {
  materials = std::move(looks);
  Redraw();
}

void MeshView::draw(Painter& painter) {
  std::vector<MeshVertex> vertices(mesh.vertices.size());
  for (std::size_t part = 0; part < mesh.parts.size(); ++part) {
    const Material material = part < materials.size() ? materials[part] : Material();
    for (std::size_t i = 0; i < vertices.size(); ++i)
      vertices[i] = {mesh.vertices[i], i < mesh.textures.size() ? mesh.textures[i] : vec2(0), material.color};
    painter.Mesh(material.picture, vertices, mesh.parts[part]);
  }
}

DESCRIBE_RECORD(WorldPicture, Drawable, PROPERTY(Shown, SetShown, "picture"), PROPERTY(Tint, SetTint, "color"))
DESCRIBE_RECORD(Strip, Drawable, PROPERTY(Points, SetPoints, "points"), PROPERTY(Width, SetWidth, "width"),
                PROPERTY(Tint, SetTint, "color"))
DESCRIBE_RECORD(MeshView::Material, void, MEMBER(picture, "picture"), MEMBER(color, "color"))
DESCRIBE_RECORD(MeshView, Drawable, PROPERTY(Materials, SetMaterials, "materials"))
DESCRIBE_RECORD(Light, void, MEMBER(color, "color"), MEMBER(intensity, "intensity"))

}  // namespace platform
