/*
 * Draws the fog as a mesh whose corners grow more opaque with the fog's thickness at their
 * distance from the camera. onLateUpdate() stores the fog and the camera position and requests a
 * redraw only if either changed; draw() works from these stored values.
 */
#include "client/match/board/fog_over_land.h"

#include <cstdint>
#include <glm/geometric.hpp>
#include <vector>

#include "platform/drawing/painter.h"
#include "platform/scene/camera.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

// The fog is computed at the corners of this many rows and columns of cells, and interpolated within each cell.
constexpr std::uint32_t cells = 8;

}  // namespace

void FogOverLand::onLateUpdate() {
  const Camera* camera = Camera::Main();
  // Without fog or a camera the old position is kept, so moving the camera then causes no redraw.
  const vec3 from = camera && SceneFog().on ? TransformOf(*camera).Position() : eye;
  if (SceneFog() == shown && from == eye) return;
  shown = SceneFog();
  eye = from;
  Redraw();
}

void FogOverLand::draw(Painter& painter) {
  if (!shown.on) return;
  const Rect& area = RectOf(*this).Area();
  std::vector<MeshVertex> corners;
  std::vector<std::uint32_t> triangles;
  // 8 cells need 9 corners a side, hence `<=`: 81 corners and 128 triangles.
  for (std::uint32_t row = 0; row <= cells; ++row) {
    for (std::uint32_t column = 0; column <= cells; ++column) {
      const vec3 place(area.Min() + area.Size() * vec2(column, row) / static_cast<float>(cells), 0);
      const float distance = glm::distance(eye, TransformOf(*this).PointToWorld(place));
      const std::uint32_t corner = corners.size();
      corners.push_back({place, vec2(0), shown.color.WithOpacity(shown.At(distance))});
      // Corners in the first row or column don't complete a cell.
      if (row == 0 || column == 0) continue;
      // Corner 10, in row 1 and column 1, gives 1 here, and the triangles 0, 1, 10 and 0, 10, 9.
      const std::uint32_t below = corner - cells - 1;
      triangles.insert(triangles.end(), {below - 1, below, corner, below - 1, corner, corner - 1});
    }
  }
  painter.Mesh(nullptr, corners, triangles);
}

DESCRIBE_RECORD(FogOverLand, Drawable)

}  // namespace client::match
