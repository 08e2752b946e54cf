/*
 * Opens a bubble of text while an object is held, and closes it on release.
 * ShowInfoViewOnTapAndHold starts a routine on each press, which waits for `tapDuration` and then
 * asks the InfoViewManager to place and fill a bubble. Its close() ends both stages, the wait and
 * the open bubble, so it can be called at any time.
 */
#include "framework/match/hints/info_views.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/layout/canvas_space.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "framework/match/cutscenes/pieces.h"
#include "platform/animation/animator.h"
#include "platform/scene/camera.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {

void InfoView::TransitionOut() {
  if (anim) anim->SetTrigger("out");
  EnsureCall(Object(), "DestroyFromAnimation");
}

InfoView& InfoViewManager::Show(const std::string& viewString, const SceneObject& relativeTo, vec3 offset) const {
  const vec2 middle = vec2(OrThrow(Camera::Main()).PixelRect().Size()) / 2.0f;
  const vec2 thing = ScreenPositionOf(relativeTo, {});
  // The pivot is the corner of the bubble that lies at the object. On a screen of 1920 x 1080, the
  // middle is (960, 540). An object at (300, 800) gives the pivot (0, 1), so the bubble extends
  // right and down, and an offset of (20, 10) becomes (20, -10).
  const vec2 pivot(thing.x < middle.x ? 0 : 1, thing.y < middle.y ? 0 : 1);
  const vec3 mirrored(pivot.x == 0 ? offset.x : -offset.x, pivot.y == 0 ? offset.y : -offset.y, offset.z);

  SceneObject& bubble = OrThrow(defaultViewTemplate.get()).Instantiate(&container->Object());
  RectOf(bubble).SetPivot(pivot);
  RectOf(bubble).SetAnchoredPosition(
      UGUIUtil::ScreenPointToCanvasPoint(ScreenPositionOf(relativeTo, mirrored), *container));
  auto& view = OrThrow(bubble.Find<InfoView>());
  view.label->SetText(L::LT(viewString));
  return view;
}

void ShowInfoViewOnTapAndHold::PointerPressed(PointerData&) {
  // Ends an earlier wait or bubble first, because only one of each is remembered.
  close();
  holdRoutine = Start(open());
}

Steps<Wait> ShowInfoViewOnTapAndHold::open() {
  const auto& manager = Finder::FindOrThrow<InfoViewManager>();
  co_yield Seconds{manager.tapDuration};
  // Looks the service up again, because the one found before the wait may be gone by now.
  instance = &Finder::FindOrThrow<InfoViewManager>().Show(viewString, relativeTo ? *relativeTo : Object(), offset);
}

void ShowInfoViewOnTapAndHold::close() {
  holdRoutine.Stop();
  // The reference is null if no bubble was opened yet or if it is already destroyed.
  if (const Ref<InfoView> open = std::exchange(instance, nullptr)) open->TransitionOut();
}

DESCRIBE_RECORD(InfoView, void, MEMBER(label, "label"), MEMBER(anim, "anim"),
                OPERATION(DestroyFromAnimation, "DestroyFromAnimation"))
DESCRIBE_RECORD(InfoViewManager, void, MEMBER(defaultViewTemplate, "defaultViewTemplate"),
                MEMBER(container, "container"), MEMBER(tapDuration, "tapDuration"))
DESCRIBE_RECORD(ShowInfoViewOnTapAndHold, void, MEMBER(viewString, "viewString"), MEMBER(offset, "offset"),
                MEMBER(relativeTo, "relativeTo"))

}  // namespace framework::match
