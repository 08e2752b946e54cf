#include "client/match/board/forest.h"

#include <algorithm>
#include <array>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <limits>
#include <string>

#include "platform/drawing/painter.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

const std::array<std::string, 2> positionNames{"_WendrikPosition1", "_WendrikPosition2"};
// How fast the trees disappear and return, in full heights per second.
constexpr float growth = 4;

void setPosition(CutoutID cutout, vec3 position) {
  GlobalShaderValues()[positionNames.at(static_cast<std::size_t>(cutout))] = vec4(position, 0);
}

}  // namespace

void ForestShaderCutoutPositionSetter::onLateUpdate() { setPosition(cutoutId, onGround()); }
void ForestShaderCutoutPositionSetter::onDisable() { setPosition(cutoutId, ResetPosition); }

// Returns the position of the wanderer's figure on the ground. A figure in flight is drawn on the screen, not in the
// world, so this returns the point of the ground that is behind it.
vec3 ForestShaderCutoutPositionSetter::onGround() const {
  const vec3 position = TransformOf(*this).Position();
  Canvas* canvas = CanvasOf(Object());
  const Camera* camera = Camera::Main();
  if (!camera || !canvas || canvas->EventCamera()) return position;
  const Ray ray = camera->ScreenRay(vec2(position));
  float distance = 0;
  return Plane().Hit(ray, distance) ? ray.At(distance) : ResetPosition;
}

void ForestShaderCutoutPositionReset::Reset() {
  for (const CutoutID cutout : {CutoutID::Wendrik1, CutoutID::Wendrik2})
    setPosition(cutout, ForestShaderCutoutPositionSetter::ResetPosition);
}

float ForestCanopy::wantedHeight() const {
  float nearest = std::numeric_limits<float>::max();
  for (const std::string& name : positionNames)
    if (const vec4* cutout = GlobalShaderValues().Find(name))
      nearest = std::min(nearest, glm::length(vec2(TransformOf(*this).PointToLocal(vec3(*cutout)))));
  return glm::smoothstep(reach.x, reach.y, nearest);
}

void ForestCanopy::onUpdate() {
  const float wanted = wantedHeight();
  if (wanted == height) return;
  const float step = growth * static_cast<float>(Clock::Main().DeltaTime());
  height = height ? std::clamp(wanted, *height - step, *height + step) : wanted;
  Redraw();
}

void ForestCanopy::draw(Painter& painter) {
  if (!sheet || !height || *height <= 0) return;
  const float width = 1.0f / static_cast<float>(kinds);
  // The trees shrink as they fade.
  const vec2 size = sheet->Size() * vec2(width, glm::mix(0.5f, 1.0f, *height));
  for (const vec3& tree : trees)
    painter.DrawPart(sheet, {tree.z * width, 0, width, 1}, {tree.x - size.x / 2, tree.y, size.x, size.y},
                     Color().WithOpacity(*height));
}

DESCRIBE_RECORD(ForestShaderCutoutPositionSetter, void, MEMBER(cutoutId, "cutoutId"))
DESCRIBE_RECORD(ForestShaderCutoutPositionReset, void)
DESCRIBE_RECORD(ForestCanopy, Drawable, MEMBER(sheet, "sheet"), MEMBER(kinds, "kinds"), MEMBER(trees, "trees"),
                MEMBER(reach, "reach"))

}  // namespace client::match
