#pragma once

#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/drawing/painter.h"

namespace platform {

// A picture that stands in the world, in the x-y plane of its object. The pivot of the picture is at the object's
// position.
class WorldPicture final : public Drawable {
 public:
  const PicturePtr& Shown() const { return picture; }
  void SetShown(PicturePtr shown);
  const Color& Tint() const { return color; }
  void SetTint(Color tint);

  // Width and height in the object's space.
  vec2 Size() const;

  RECORD(WorldPicture);

 private:
  void draw(Painter& painter) override;

  PicturePtr picture;
  Color color;
};

// A surface of triangles. Each of its parts can look different.
struct Mesh {
  std::vector<vec3> vertices;
  std::vector<vec3> normals;   // one for each vertex, or none at all
  std::vector<vec2> textures;  // one for each vertex, or none: fractions of the picture from its lower left corner
  std::vector<std::vector<std::uint32_t>> parts;  // three indices for each triangle
};

class MeshView final : public Drawable {
 public:
  struct Material {
    PicturePtr picture;
    Color color;

    RECORD(Material);
  };

  const Mesh& Shown() const { return mesh; }
  void SetShown(Mesh shown);
  const std::vector<Material>& Materials() const { return materials; }
  // One for each part of the mesh; parts without one are white.
  void SetMaterials(std::vector<Material> looks);

  RECORD(MeshView);

 private:
  void draw(Painter& painter) override;

  Mesh mesh;
  std::vector<Material> materials;
};

// A light that scenes can name and switch. It has no effect, because pictures bring their own shading.
class Light final : public Component {
 public:
  Color color;
  float intensity = 1;

  RECORD(Light);
};

}  // namespace platform
