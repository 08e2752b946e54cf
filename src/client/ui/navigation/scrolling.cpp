/*
 * Moves the content of scroll views in three steps: measure the content against the window, work
 * out a goal within the limits, and run a tween towards it. One path centers an item and works in
 * normalized positions, and the select handler uses it for the row around a control. The other
 * snaps to a row after a drag and works in the content's own units. Both set the view's velocity
 * to zero, so that leftover motion doesn't compete with the tween.
 */
#include "client/ui/navigation/scrolling.h"

#include <algorithm>
#include <cmath>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/validation/scene_versions.h"
#include "platform/animation/tween.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/scroll_view.h"

namespace client::ui {

Steps<Wait> ScrollRectUtil::ScrollTo(Ref<ScrollView> view, Ref<SceneObject> item, float seconds) {
  if (!view || !item || !view->content) co_return;
  const SceneObject& window = view->viewport ? *view->viewport : view->Object();
  // The distance that the content can travel on each axis. It is zero or negative if the content
  // fits in the window, and the loop below then skips that axis, which also avoids a division by
  // zero.
  const vec2 range = RectOf(*view->content).Size() - RectOf(window).Size();
  const vec3 middle = TransformOf(*item).PointToWorld(vec3(RectOf(*item).Area().Center(), 0));
  // Example: if the item's center is 150 below the window's center and the range is 600, `way` is
  // 150 and the goal is 0.25 lower than the start.
  const vec2 way = RectOf(window).Area().Center() - vec2(TransformOf(window).PointToLocal(middle));

  const vec2 start = view->NormalizedPosition();
  vec2 goal = start;
  for (int axis = 0; axis < 2; ++axis)
    if ((axis == 0 ? view->horizontal : view->vertical) && range[axis] > 0) goal[axis] -= way[axis] / range[axis];
  if (view->movement != ScrollMovement::Unrestricted) goal = glm::clamp(goal, 0.0f, 1.0f);
  view->SetVelocity(vec2(0));
  // The view may be destroyed during the tween, so each step checks it again.
  co_yield Each(RealTween(seconds, [view, start, goal](float part) {
    if (view) view->SetNormalizedPosition(glm::mix(start, goal, part));
  }));
}

// Subtracting a half and rounding up sends ties to the earlier row: with a step of 40, 60 gives 40
// but 61 gives 80. The inner max keeps the bounds of the clamp in order when there are no rows.
// `stepSize` must not be 0.
float ScrollRectElementSnap::FindNearestPoint(float current) const {
  const auto rows = static_cast<float>(OrThrow(Object().Find<ScrollView>()).content->Children().size());
  return stepSize * std::clamp(std::ceil(current / stepSize - 0.5f), 0.0f, std::max(rows - 1, 0.0f));
}

void ScrollRectElementSnap::DragEnded(PointerData&) {
  gliding.Stop();
  const Ref<ScrollView> view = Object().Find<ScrollView>();
  if (!view || !view->content || stepSize <= 0) return;
  RectTransform& content = RectOf(*view->content);
  const float last = content.Size().y - RectOf(view->viewport ? *view->viewport : Object()).Size().y;
  const float start = content.AnchoredPosition().y;
  // Beyond the ends the view springs back by itself.
  if (start < 0 || start > last) return;
  // The nearest row can lie past the end: with a step of 40 and `last` at 150, a start of 145
  // rounds to 160 and is cut to 150.
  const float goal = std::min(FindNearestPoint(start), last);
  gliding = Start(RealTween(
      lerpTime,
      [view, start, goal](float part) {
        if (!view || !view->content) return;
        // Repeated in each step, since the drag may have left the view with a velocity that would
        // pull against the glide.
        view->SetVelocity(vec2(0));
        RectTransform& rows = RectOf(*view->content);
        rows.SetAnchoredPosition({rows.AnchoredPosition().x, std::lerp(start, goal, part)});
      },
      Ease::Linear));
}

void QuibContinueAutoScrollOnSelect::Selected(EventData&) { Start(scroll()); }

Steps<Wait> QuibContinueAutoScrollOnSelect::scroll() {
  const auto* type = FindOnEventSystem<CurrentInputModuleType>();
  if (!limitToInputModuleType.empty() && (!type || type->CurrentType() != limitToInputModuleType)) co_return;
  // Wait until rows that were just added have their places.
  co_yield NextFrame{};
  auto* const view = Object().FindAbove<ScrollView>();
  // Climbs from the control to the direct child of the content. If there is no scroll view, or the
  // climb passes the top, a null reaches ScrollTo(), which then ends at once.
  SceneObject* row = &Object();
  while (view && row && row->Parent() != view->content.Get()) row = row->Parent();
  co_yield Each(ScrollRectUtil::ScrollTo(view, row, scrollDurationSecs));
}

DESCRIBE_RECORD(ScrollRectElementSnap, void, MEMBER(stepSize, "stepSize"), MEMBER(lerpTime, "lerpTime"))
DESCRIBE_RECORD(QuibContinueAutoScrollOnSelect, void, MEMBER(limitToInputModuleType, "limitToInputModuleType"),
                MEMBER(scrollDurationSecs, "scrollDurationSecs"))

}  // namespace client::ui
