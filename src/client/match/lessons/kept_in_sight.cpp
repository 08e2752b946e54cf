/*
 * Moves a dialog to where it covers as little as possible of the things that should stay visible.
 * At intervals, or as soon as the dialog's size changes, the obstacles are collected in canvas
 * units, a grid of candidate places is rated, and the cheapest becomes the goal. Between these
 * looks, the dialog glides towards the goal at a constant speed. Unscaled time is used throughout,
 * so this doesn't depend on the speed of the game's clock.
 */
#include "client/match/lessons/kept_in_sight.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/camera/camera_control.h"
#include "client/match/lessons/tutorial_mark.h"
#include "client/match/magnifier/beside.h"
#include "foundation/commands/finder.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/layout.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr float edgeMargin = 8;
constexpr double secondsBetweenLooks = 0.15;
constexpr float unitsPerSecond = 4000;

// Covering half of an obstacle of weight 2 costs 2 * (0.1 + 0.5) = 1.2. The constant part makes
// even a slight overlap cost something.
float coverCost(const Rect& box, const std::vector<Obstacle>& obstacles) {
  float cost = 0;
  for (const auto& [area, weight] : obstacles) {
    const Rect covered = box.Intersection(area);
    if (covered.width > 0 && covered.height > 0)
      cost += weight * (0.1f + covered.width * covered.height / (area.width * area.height));
  }
  return cost;
}

// Returns whether the thing moves with the map: it lies there, or is part of a mark around something there.
bool isOnMap(const SceneObject& thing) {
  const auto* mark = thing.FindAbove<TutorialMark>();
  const std::vector<SceneObject*> marked = mark ? mark->Marked() : std::vector<SceneObject*>();
  // A mark is judged by the first object it surrounds, not by the canvas that the mark itself is
  // on.
  Canvas* const canvas = CanvasOf(marked.empty() ? thing : *marked.front());
  return canvas && canvas->EventCamera();
}

}  // namespace

vec2 ClearestCorner(vec2 box, const Rect& room, const std::vector<Obstacle>& obstacles, std::optional<vec2> now) {
  constexpr int columns = 12, rows = 12;
  constexpr float costOfMoving = 4, costPerUnitFromHome = 0.001f;
  // If the box is larger than the room, there is no play, and all candidates fall on the room's
  // minimum corner.
  const vec2 play = glm::max(room.Size() - box, vec2(0));
  const vec2 home = room.Min() + vec2(play.x / 2, 0);
  const auto costAt = [&](vec2 corner) {
    return coverCost(Rect::Between(corner, corner + box), obstacles) +
           costPerUnitFromHome * glm::distance(corner, home);
  };

  vec2 best = glm::clamp(now.value_or(home), room.Min(), room.Min() + play);
  // The current place gets a discount, so the box only moves if that saves more than 4. A current
  // cost of 5 counts as 1, for example. This keeps the box from jumping between places that are
  // about equally good.
  float least = costAt(best) - (now ? costOfMoving : 0);
  for (int row = 0; row <= rows; ++row) {
    for (int column = 0; column <= columns; ++column) {
      const vec2 corner = room.Min() + play * vec2(column, row) / vec2(columns, rows);
      if (const float cost = costAt(corner); cost < least) least = cost, best = corner;
    }
  }
  return best;
}

bool KeepsClear::AtRest() const {
  // As long as no goal has been chosen, the comparison is false, so an enabled dialog isn't at
  // rest yet.
  return !Enabled() || (goal == RectOf(*this).AnchoredPosition() && sizeThen == RectOf(*this).Size());
}

void KeepsClear::onLateUpdate() {
  if (Clock::Main().UnscaledTime() >= nextLook || RectOf(*this).Size() != sizeThen) choosePlace();
  if (AtRest()) return;
  const vec2 place = RectOf(*this).AnchoredPosition();
  const float way = glm::distance(place, *goal);
  const float step = unitsPerSecond * static_cast<float>(Clock::Main().UnscaledDeltaTime());
  // The last step lands exactly on the goal. AtRest() relies on that, because it compares for
  // equality.
  RectOf(*this).SetAnchoredPosition(step >= way ? *goal : glm::mix(place, *goal, step / way));
}

void KeepsClear::choosePlace() {
  nextLook = Clock::Main().UnscaledTime() + secondsBetweenLooks;
  const bool isNew = !goal;
  // The layout must be rebuilt before the size is read, because the choice of a place depends on
  // the size.
  if (isNew) RebuildLayout(Object());
  sizeThen = RectOf(*this).Size();
  const vec2 screen = RectOf(OrThrow(CanvasOf(Object())).Root()).Size();
  goal = ClearestCorner(sizeThen, Rect::Between(vec2(edgeMargin), screen - edgeMargin), obstacles(),
                        isNew ? placeOfLast : goal);
  placeOfLast = goal;
  // A new dialog appears at its goal at once instead of gliding there.
  if (isNew) RectOf(*this).SetAnchoredPosition(*goal);
}

// Of the other dialogs, only older ones count as obstacles. Otherwise two dialogs would chase each other.
std::vector<Obstacle> KeepsClear::obstacles() {
  const float scale = OrThrow(CanvasOf(Object())).Scale();
  const auto* control = Finder::TryFind<CameraControlProvider>();
  const bool playerMovesMap = control && control->MovedByPlayer;
  // While the player moves the map, things on it keep the areas from the previous look, so the
  // dialog doesn't run from them. These areas are stored again below and so last for the whole
  // movement.
  const auto before = std::exchange(areasOnMap, {});
  std::vector<Obstacle> found;
  for (const KeptInSight* kept : Listed<KeptInSight>::All()) {
    if (!IsLive(*kept)) continue;
    // Comparing with >= also leaves out this dialog itself.
    if (const auto* other = kept->Object().Find<KeepsClear>(); other && other->InstanceId() >= InstanceId()) continue;
    Rect area = ScreenAreaOf(kept->Object());
    if (isOnMap(kept->Object())) {
      const auto known = before.find(kept->InstanceId());
      if (playerMovesMap && known != before.end()) area = known->second;
      areasOnMap.emplace(kept->InstanceId(), area);
    }
    // Screen areas are divided by the canvas scale, to match the units of the dialog's size and
    // position.
    found.push_back({Rect::Between(area.Min() / scale, area.Max() / scale), kept->weight});
  }
  return found;
}

DESCRIBE_RECORD(KeptInSight, void, MEMBER(weight, "weight"))
DESCRIBE_RECORD(KeepsClear, void)

}  // namespace client::match
