/*
 * Places effects on the canvas over the screen by the time since Play(). TimedPath runs the clock,
 * unblocks and completes, while its subclasses answer in placeAt() where the effect is.
 */
#include "client/match/effects/effect_paths.h"

#include <algorithm>
#include <glm/common.hpp>

#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::match {

void TimedPath::Play() {
  // Must be set before onUpdate(), which measures from it.
  startedAt = Clock::Main().Time();
  onUpdate();
}

void TimedPath::onUpdate() {
  if (abandoned() || !Unit()) return;
  const auto time = static_cast<float>(Clock::Main().Time() - startedAt);
  if (time >= seconds) return complete();
  show(placeAt(time), stage());
  if (time >= unblockAfter) unblock();
}

GlobalTransform TimedPath::onStage(vec2 point, float scale) const {
  return LocalTransform{.position = vec3(point, 0), .scale = vec3(scale)}.ToGlobal(&stage());
}

void HoveringPath::initWithContext() {
  const Rect screen = RectOf(stage()).Area();
  // The upper limit is applied last, so it wins on a screen narrower than two margins.
  spot =
      glm::min(glm::max(vec2(destination().ToLocal(&stage()).position), screen.Min() + margin), screen.Max() - margin);
}

GlobalTransform PresentingPath::placeAt(float time) const {
  // With the defaults, 1 and 0.25 seconds, this rises from 0 to 1 by 0.25, stays there until 0.75
  // and is back at 0 at the end.
  const float way = glm::smoothstep(0.0f, travelSeconds, std::min(time, seconds - time));
  return GlobalTransform::Lerp(origin(), onStage(RectOf(stage()).Area().Center(), scale), way);
}

DESCRIBE_RECORD(TimedPath, PathAnimator, MEMBER(seconds, "seconds"), MEMBER(unblockAfter, "unblockAfter"))
DESCRIBE_RECORD(HoveringPath, TimedPath, MEMBER(margin, "margin"))
DESCRIBE_RECORD(PresentingPath, TimedPath, MEMBER(travelSeconds, "travelSeconds"), MEMBER(scale, "scale"))

}  // namespace client::match
