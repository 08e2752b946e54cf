/*
 * Turns presses and wheel turns over the board into calls to the listed handlers. One press is
 * followed at a time: it stays in lastPress from the update that finds it until it ends, and
 * meanwhile no other press is taken. Clicks take a separate way in, through HandleClick().
 */
#include "client/match/board/board_pointer.h"

#include <algorithm>

#include "client/match/board/board_view.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/views/unit_view.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"

namespace client::match {

SceneObject* BoardObjectAt(vec2 position) {
  std::vector<PointerHit> hits;
  if (const EventSystem* events = EventSystem::Current()) events->RaycastAll(position, hits);
  // Only the frontmost hit counts, so a button that covers a piece yields nullptr, although the
  // ray also hits the piece.
  SceneObject* const under = hits.empty() ? nullptr : hits.front().object.Get();
  return under && under->FindAbove<BoardView>() ? under : nullptr;
}

bool HoverBlocked() { return std::ranges::any_of(Listed<IQuibHoverHandler>::All(), &IQuibHoverHandler::BlocksHover); }

void QuibClickAndDrag::onUpdate() {
  if (!EventSystem::Current()) return;
  // This runs even if selections are disabled, so that a press from before still gets its
  // HandleUp().
  followPress();
  if (!disableSelections) scroll();
}

void QuibClickAndDrag::followPress() {
  std::vector<IQuibInputHandler*> handlers = Listed<IQuibInputHandler>::All();
  if (lastPress && lastPress->Ended) {
    lastPress = nullptr;
    for (IQuibInputHandler* handler : handlers) handler->HandleUp();
  }
  const std::vector<PressPtr>& presses = InputManager::Find().Presses();
  if (lastPress || presses.empty() || presses.front()->Ended || disableSelections || handlers.empty()) return;
  // What counts is where the press began, not where the pointer is now.
  SceneObject* const under = BoardObjectAt(presses.front()->Down.Position);
  if (!under) return;
  lastPress = presses.front();
  // The sort is stable, so handlers of equal priority keep their order in the list.
  std::ranges::stable_sort(handlers, {}, &IQuibInputHandler::Priority);
  for (IQuibInputHandler* handler : handlers)
    if (handler->HandlePress(under->FindAbove<UnitView>())) break;
}

void QuibClickAndDrag::scroll() const {
  const float notches = Platform::Main().Input().wheel.y;
  if (notches == 0) return;
  InputManager& input = InputManager::Find();
  const auto& cursor = input.Cursor();
  if (!cursor || !input.Presses().empty() || !BoardObjectAt(cursor->Position)) return;
  for (IQuibScrollHandler* handler : Listed<IQuibScrollHandler>::All())
    if (handler->HandleScroll(notches, cursor->Position)) break;
}

// Climbs from the clicked object to its ancestors. A view whose entity isn't clickable doesn't end
// the search, and the nearest clickable one is the only one raised.
void QuibClickAndDrag::HandleClick(const SceneObject& clicked) const {
  for (const SceneObject* object = &clicked; object; object = object->Parent())
    if (const auto* view = object->Find<EntityView>(); view && clickable.contains(view->EntityId()))
      return OnClicked.Raise(view->EntityId());
}

DESCRIBE_RECORD(QuibClickAndDrag, void)

}  // namespace client::match
