#pragma once

#include <vector>

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "platform/scene/world_views.h"
#include "runtime/component.h"

namespace framework::ui {

// Gives a stretch of a path a body, which the MeshView beside it shows: a cross-section that is drawn along the path.
class PathMirrelMesh : public Component {
 public:
  Ref<PathMirrel> path;
  float startingFrom = 0;
  float endTo = 1;
  // Along the path, 3 at least, and across it, 2 at least.
  int pieces = 20;
  int sections = 5;
  // Seen from the other side.
  bool flipped = false;

  void Generate();

  RECORD(PathMirrelMesh);

 protected:
  // One end of a piece, in the world.
  struct Station {
    int piece;
    float done;  // from 0 to 1
    vec3 position, forward, right, down;
  };
  // The corners of a cross-section whose end is closed, as vertices of the mesh.
  struct Rim {
    std::vector<std::uint32_t> corners;
    vec3 normal{0};
    vec3 center{0};
  };

  virtual int parts() const = 0;
  virtual void addStation(const Station& station) = 0;
  virtual void closeEnds() = 0;

  // Answers the new vertex. The normal is that of the side that isn't flipped.
  std::uint32_t add(vec3 place, vec2 texture, vec3 normal);
  // The same place once more, with a look of its own.
  std::uint32_t again(std::uint32_t vertex, vec2 texture, vec3 normal);
  // Of these four, the first three and the last three make a triangle each.
  void addQuad(int part, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d);
  void addTriangle(int part, std::uint32_t a, std::uint32_t b, std::uint32_t c);
  // Notes the corner where the station is the first or the last one.
  void noteRim(const Station& station, std::uint32_t corner);
  vec3 toLocal(vec3 place) const;

  Mesh mesh;
  Rim front, back;
};

// What a cross-section measures along the way: always the same, or what a curve says.
VORN_ENUM(PathWidth, Constant, Curve);

// A flat road with walls on both sides. Its parts: the road, the walls, the ends.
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

// A tube. Its parts: the tube, the ends.
class PathMirrelTorus final : public PathMirrelMesh {
 public:
  bool closeFront = false;
  bool closeBack = false;
  PathWidth radiusType = PathWidth::Constant;
  float radius = 1;
  Curve radiusCurve;
  float angleOffset = 0;  // in degrees
  float twist = 0;        // in hundredths of a radian, from station to station

  RECORD(PathMirrelTorus);

 private:
  int parts() const override { return 2; }
  void addStation(const Station& station) override;
  void closeEnds() override;
  void close(const Rim& rim, bool turned);
};

}  // namespace framework::ui
