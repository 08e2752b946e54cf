/*
 * Generate() walks along the path and passes a station at each step to addStation(), where the
 * subclass adds a row of vertices and joins it to the row before. Outer rows are also noted in
 * front and back, from which closeEnds() makes the caps. The finished mesh then goes to the
 * MeshView. Rows of one mesh must have equally many vertices, because the row before is found by
 * subtracting that number from an index.
 */
#include "framework/ui/paths/path_mesh.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/trigonometric.hpp>

#include "client/core/scene/scene_objects.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::ui {
namespace {

// Stretches the whole curve over the mesh: with keys from time 2 to 6, a quarter of the way reads
// time 3. A curve without keys falls back to the constant width.
float widthAt(PathWidth type, float width, const Curve& curve, float done) {
  if (type == PathWidth::Constant || curve.keys.empty()) return width;
  return curve.At(std::lerp(curve.keys.front().time, curve.keys.back().time, done));
}

}  // namespace

void PathMirrelMesh::Generate() {
  if (!path || path->waypoints.empty()) return;
  pieces = std::max(pieces, 3);
  sections = std::max(sections, 2);
  // The mesh and the rims are only appended to below, so each run must start with empty ones.
  mesh = Mesh{.parts = std::vector<std::vector<std::uint32_t>>(parts())};
  front = back = {};
  // Includes the last index, since 20 segments need 21 stations.
  for (int piece = 0; piece <= pieces; ++piece) {
    const float done = static_cast<float>(piece) / static_cast<float>(pieces);
    const auto [position, rotation] = path->WorldPoseAt(std::lerp(startingFrom, endTo, done));
    addStation({piece, done, position, rotation * vec3(0, 0, 1), rotation * vec3(1, 0, 0), rotation * vec3(0, -1, 0)});
  }
  // Must follow the loop: both rims are then complete, and the cap vertices come after all rows,
  // so they don't shift the row indices.
  closeEnds();
  GetComponentForced<MeshView>(Object()).SetShown(std::move(mesh));
}

vec3 PathMirrelMesh::toLocal(vec3 place) const { return TransformOf(*this).PointToLocal(place); }

std::uint32_t PathMirrelMesh::add(vec3 place, vec2 texture, vec3 normal) {
  mesh.vertices.push_back(toLocal(place));
  mesh.textures.push_back(texture);
  mesh.normals.push_back(flipped ? -normal : normal);
  return static_cast<std::uint32_t>(mesh.vertices.size() - 1);
}

// A vertex has a single normal, so a cap needs copies of the rim vertices to get a sharp edge. The
// normal is stored unchanged because noteRim() has already allowed for `flipped`.
std::uint32_t PathMirrelMesh::again(std::uint32_t vertex, vec2 texture, vec3 normal) {
  mesh.vertices.push_back(vec3(mesh.vertices[vertex]));
  mesh.textures.push_back(texture);
  mesh.normals.push_back(normal);
  return static_cast<std::uint32_t>(mesh.vertices.size() - 1);
}

void PathMirrelMesh::addTriangle(int part, std::uint32_t a, std::uint32_t b, std::uint32_t c) {
  // Exchanging two corners reverses the winding, and with it the visible side.
  if (flipped) std::swap(a, c);
  mesh.parts[part].insert(mesh.parts[part].end(), {a, b, c});
}

// The triangles share the edge from b to c and run through it in opposite directions, so both face
// the same way.
void PathMirrelMesh::addQuad(int part, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
  addTriangle(part, a, b, c);
  addTriangle(part, c, b, d);
}

void PathMirrelMesh::noteRim(const Station& station, std::uint32_t corner) {
  if (station.piece != 0 && station.piece != pieces) return;
  const bool isFront = station.piece == 0;
  Rim& rim = isFront ? front : back;
  rim.corners.push_back(corner);
  // A cap faces away from the mesh, against the path at the front and along it at the back;
  // `flipped` reverses both.
  rim.normal = isFront != flipped ? -station.forward : station.forward;
  rim.center = toLocal(station.position);
}

// A row holds two vertices of the right wall, sections + 1 of the road and two of the left wall.
// The road's edges are at the tops of the walls but have their own vertices, because the normals
// differ.
void PathMirrelRoad::addStation(const Station& at) {
  const float across = widthAt(widthType, width, widthCurve, at.done);
  // Down in the world, not in the cross-section, so the walls stay vertical where the path tilts.
  const vec3 side = at.right * (across / 2), ground = vec3(0, -height, 0);
  const std::uint32_t first = add(at.position + side + ground, {0, at.done}, -at.right);
  add(at.position + side, {1, at.done}, -at.right);
  for (int j = 0; j <= sections; ++j) {
    const float part = static_cast<float>(j) / static_cast<float>(sections);
    add(at.position + side - at.right * (across * part), {part, at.done}, -at.down);
  }
  const std::uint32_t last = add(at.position - side, {1, at.done}, at.right) + 1;
  add(at.position - side + ground, {0, at.done}, at.right);
  // The order is lower right, upper right, upper left, lower left, which closeEnds() relies on.
  for (const std::uint32_t corner : {first, first + 1, last - 1, last}) noteRim(at, corner);

  if (at.piece == 0) return;
  // The vertices in a row: with 5 sections, 2 + 6 + 2 = 10.
  const auto before = static_cast<std::uint32_t>(sections + 5);
  const auto join = [&](int part, std::uint32_t a) { addQuad(part, a, a - before, a + 1, a + 1 - before); };
  join(1, first);
  for (int j = 0; j < sections; ++j) join(0, first + 2 + j);
  join(1, last - 1);
}

void PathMirrelRoad::closeEnds() {
  const auto corners = [this](const Rim& rim) {
    const vec2 textures[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    for (int i = 0; i < 4; ++i) again(rim.corners[i], textures[i], rim.normal);
    return first;
  };
  if (closeFront) {
    const std::uint32_t c = corners(front);
    // Winds the opposite way to the back cap, since the two ends face in opposite directions.
    addQuad(2, c + 2, c + 1, c + 3, c);
  }
  if (closeBack) {
    const std::uint32_t c = corners(back);
    addQuad(2, c, c + 1, c + 3, c + 2);
  }
}

void PathMirrelTorus::addStation(const Station& at) {
  const float across = widthAt(radiusType, radius, radiusCurve, at.done);
  // With a twist of 10, the fifth cross-section after the first is turned by 0.5 radians.
  const float turned = glm::radians(angleOffset) + twist / 100 * static_cast<float>(at.piece);
  // The last vertex of a ring is at the place of the first, but has the texture coordinate 1
  // instead of 0, so the texture doesn't run backwards at the seam.
  const auto ring = static_cast<std::uint32_t>(sections + 1);
  // With 5 sections, a ring has 6 vertices, so that of piece 2 starts at index 12.
  const std::uint32_t first = ring * at.piece;
  for (int j = 0; j <= sections; ++j) {
    const float part = static_cast<float>(j) / static_cast<float>(sections);
    const float angle = glm::two_pi<float>() * part + turned;
    const vec3 out = at.right * std::sin(angle) + at.down * std::cos(angle);
    noteRim(at, add(at.position + out * across, {part, at.done}, out));
  }
  if (at.piece == 0) return;
  for (std::uint32_t a = first; a < first + sections; ++a) addQuad(0, a, a - ring, a + 1, a + 1 - ring);
}

// Fills the end with a fan of triangles from the first corner. `turned` reverses their winding for
// the back end.
void PathMirrelTorus::close(const Rim& rim, bool turned) {
  const auto corner = [&](std::size_t index) {
    // The texture coordinates are the x and y offsets from the center, in the object's own space.
    return again(rim.corners[index], vec2(mesh.vertices[rim.corners[index]] - rim.center), rim.normal);
  };
  for (std::size_t k = 0; k + 1 < rim.corners.size(); ++k) {
    const std::uint32_t a = corner(0), b = corner(k + 1), c = corner(k);
    turned ? addTriangle(1, c, b, a) : addTriangle(1, a, b, c);
  }
}

void PathMirrelTorus::closeEnds() {
  if (closeFront) close(front, false);
  if (closeBack) close(back, true);
}

DESCRIBE_RECORD(PathMirrelMesh, void, MEMBER(path, "path"), MEMBER(startingFrom, "startingFrom"),
                MEMBER(endTo, "endTo"), MEMBER(pieces, "pieces"), MEMBER(sections, "sections"),
                MEMBER(flipped, "flipped"), OPERATION(Generate, "Generate"))
DESCRIBE_RECORD(PathMirrelRoad, PathMirrelMesh, MEMBER(closeFront, "closeFront"), MEMBER(closeBack, "closeBack"),
                MEMBER(widthType, "widthType"), MEMBER(width, "width"), MEMBER(height, "height"),
                MEMBER(widthCurve, "widthCurve"))
DESCRIBE_RECORD(PathMirrelTorus, PathMirrelMesh, MEMBER(closeFront, "closeFront"), MEMBER(closeBack, "closeBack"),
                MEMBER(radiusType, "radiusType"), MEMBER(radius, "radius"), MEMBER(radiusCurve, "radiusCurve"),
                MEMBER(angleOffset, "angleOffset"), MEMBER(twist, "twist"))

}  // namespace framework::ui
