#include "client/match/board/board_pointer.h"

#include <vector>

#include "client/match/board/board_view.h"
#include "client/match/camera/camera_control.h"
#include "client/ui/input/input_manager.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"

namespace client::match {

void QuibClickAndDrag::onUpdate() {
  const float notches = Platform::Main().Input().wheel.y;
  const EventSystem* events = EventSystem::Current();
  if (notches == 0 || !events) return;
  InputManager& input = InputManager::Find();
  const auto& cursor = input.Cursor();
  if (!cursor || !input.Presses().empty()) return;

  std::vector<PointerHit> hits;
  events->RaycastAll(cursor->Position, hits);
  const SceneObject* under = hits.empty() ? nullptr : hits.front().object.Get();
  if (under && under->FindAbove<BoardView>()) CameraControlProvider::Get().HandleScroll(notches, cursor->Position);
}

DESCRIBE_RECORD(QuibClickAndDrag, void)

}  // namespace client::match
