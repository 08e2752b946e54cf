#pragma once

#include <vector>

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "platform/scene/world_views.h"
#include "runtime/component.h"

namespace framework::ui {

// Builds a mesh by extruding a cross-section along a part of a path. The MeshView on the same object shows it.
class PathMirrelMesh : public Component {
 public:
  Ref<PathMirrel> path;
  float startingFrom = 0;
  float endTo = 1;
  // The number of segments along the path, at least 3, and across it, at least 2.
  int pieces = 20;
  int sections = 5;
  // Makes the faces visible from the other side.
  bool flipped = false;

  void Generate();

  RECORD(PathMirrelMesh);

 protected:
  // The cross-section of the mesh at one end of a segment, in world coordinates.
  struct Station {
    int piece;
    float done;  // the place along the mesh, from 0 to 1
    vec3 position, forward, right, down;
  };
  // The corners of the first or last cross-section, as vertices of the mesh, for closing that end.
  struct Rim {
    std::vector<std::uint32_t> corners;
    vec3 normal{0};
    vec3 center{0};
  };

  virtual int parts() const = 0;
  virtual void addStation(const Station& station) = 0;
  virtual void closeEnds() = 0;

  // Adds a vertex and returns its index. `normal` is the one for a mesh that isn't flipped.
  std::uint32_t add(vec3 place, vec2 texture, vec3 normal);
  // Adds a copy of a vertex, with other texture coordinates and another normal.
  std::uint32_t again(std::uint32_t vertex, vec2 texture, vec3 normal);
  // Adds two triangles: one of the first three vertices, and one of the last three.
  void addQuad(int part, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d);
  void addTriangle(int part, std::uint32_t a, std::uint32_t b, std::uint32_t c);
  // If `station` is the first or last cross-section, adds its vertex `corner` to `front` or `back`.
  void noteRim(const Station& station, std::uint32_t corner);
  vec3 toLocal(vec3 place) const;

  Mesh mesh;
  Rim front, back;
};

// Whether the width or radius stays the same along the path, or follows a curve.
VORN_ENUM(PathWidth, Constant, Curve);

// A flat road, with walls that go down from its two edges. The parts of its mesh are the road, the walls and the ends.
class PathMirrelRoad final : public PathMirrelMesh {
 public:
  bool closeFront = false;
  bool closeBack = false;
  PathWidth widthType = PathWidth::Constant;
  float width = 1;
  float height = 0.3f;
  Curve widthCurve;

  RECORD(PathMirrelRoad);

 private:
  int parts() const override { return 3; }
  void addStation(const Station& station) override;
  void closeEnds() override;
};

// A tube. The parts of its mesh are the wall and the ends.
class PathMirrelTorus final : public PathMirrelMesh {
 public:
  bool closeFront = false;
  bool closeBack = false;
  PathWidth radiusType = PathWidth::Constant;
  float radius = 1;
  Curve radiusCurve;
  float angleOffset = 0;  // in degrees
  float twist = 0;        // turn between cross-sections, in hundredths of a radian

  RECORD(PathMirrelTorus);

 private:
  int parts() const override { return 2; }
  void addStation(const Station& station) override;
  void closeEnds() override;
  void close(const Rim& rim, bool turned);
};

}  // namespace framework::ui
