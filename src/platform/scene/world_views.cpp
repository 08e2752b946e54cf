/*
 * Draws pictures and triangle meshes that stand in the world. The setters store a value and call
 * Redraw(), and draw() works out corners and vertices anew from what is stored.
 */
#include "platform/scene/world_views.h"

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
  // The pivot is a fraction of the size: for a picture of 2 by 3 units with its pivot at (0.5, 0),
  // the rectangle goes from (-1, 0) to (1, 3).
  const vec2 lower = -picture->pivot * Size();
  painter.Draw(picture, Rect::Between(lower, lower + Size()), color);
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
    // Each part gets all vertices, because its indices count from the start of the mesh. They are
    // filled again for each part, as the color may differ.
    for (std::size_t i = 0; i < vertices.size(); ++i)
      vertices[i] = {mesh.vertices[i], i < mesh.textures.size() ? mesh.textures[i] : vec2(0), material.color};
    painter.Mesh(material.picture, vertices, mesh.parts[part]);
  }
}

// The mesh of a MeshView isn't listed, so Copy() leaves it out.
DESCRIBE_RECORD(WorldPicture, Drawable, PROPERTY(Shown, SetShown, "picture"), PROPERTY(Tint, SetTint, "color"))
DESCRIBE_RECORD(MeshView::Material, void, MEMBER(picture, "picture"), MEMBER(color, "color"))
DESCRIBE_RECORD(MeshView, Drawable, PROPERTY(Materials, SetMaterials, "materials"))
DESCRIBE_RECORD(Light, void, MEMBER(color, "color"), MEMBER(intensity, "intensity"))

}  // namespace platform
