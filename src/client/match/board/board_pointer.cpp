#include "client/match/board/board_pointer.h"

#include <utility>

#include "client/core/screen/resolution.h"
#include "client/match/board/board_view.h"
#include "client/match/camera/camera_control.h"
#include "client/match/model/entity_kinds.h"
#include "client/ui/input/input_manager.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "runtime/clock.h"

namespace client::match {

void QuibClickAndDrag::onUpdate() {
  InputManager& input = InputManager::Find();
  const std::vector<PressPtr>& presses = input.Presses();
  // Both the beginning and the end of a press end what was before.
  const bool wasPressed = std::exchange(pressed, !presses.empty());
  if (pressed != wasPressed || disableSelections) gesture = Gesture::None;
  if (disableSelections) return;

  if (presses.size() > 1 && presses.front()->FingerID) {
    gesture = Gesture::Pinch;
  } else if (pressed) {
    followPress(*presses.front());
  } else if (const auto& cursor = input.Cursor(); cursor && doHover && !scroll(cursor->Position)) {
    followMouse(cursor->Position);
  } else {
    gesture = Gesture::None;
  }
}

void QuibClickAndDrag::followPress(const Press& press) {
  restingSince.reset();
  if (gesture == Gesture::Dragging || gesture == Gesture::Pinch) return;
  if (press.IsSloppy(minimumDragDistanceInches * ScreenResolution::DPI())) {
    gesture = Gesture::Dragging;
  } else if (press.FingerID && Clock::Main().UnscaledTime() - press.Down.UnscaledTime > tapAndHoldThreshold) {
    hold(press.Current.Position);
  }
}

// A mouse that lies still is looked under once, and then only while it holds something.
void QuibClickAndDrag::followMouse(vec2 position) {
  const double now = Clock::Main().UnscaledTime();
  if (std::exchange(restingAt, position) != position) restingSince = now;
  if (gesture == Gesture::TapAndHold) {
    const EntityView* before = held.Get();
    hold(position);
    if (held.Get() != before) gesture = Gesture::None;
  } else if (restingSince && now - *restingSince > hoverThreshold) {
    restingSince.reset();
    hold(position);
  }
}

bool QuibClickAndDrag::scroll(vec2 position) {
  const float notches = Platform::Main().Input().wheel.y;
  const SceneObject* under = notches != 0 ? objectAt(position) : nullptr;
  return under && under->FindAbove<BoardView>() && CameraControlProvider::Get().HandleScroll(notches, position);
}

// The views of the board and the playmat lie behind everything, and are nothing to hold.
void QuibClickAndDrag::hold(vec2 position) {
  const SceneObject* under = objectAt(position);
  held = under ? under->FindAbove<EntityView>() : nullptr;
  const auto tables = KavonEntityFlags::Board | KavonEntityFlags::Playmat;
  if (held && (!held->Data() || Is(*held->Data(), tables))) held = nullptr;
  gesture = held ? Gesture::TapAndHold : Gesture::None;
}

SceneObject* QuibClickAndDrag::objectAt(vec2 position) {
  const EventSystem* events = EventSystem::Current();
  if (!events) return nullptr;
  events->RaycastAll(position, hits);
  return hits.empty() ? nullptr : hits.front().object.Get();
}

DESCRIBE_RECORD(QuibClickAndDrag, void, MEMBER(tapAndHoldThreshold, "tapAndHoldThreshold"),
                MEMBER(hoverThreshold, "hoverThreshold"),
                MEMBER(minimumDragDistanceInches, "minimumDragDistanceInches"), MEMBER(doHover, "doHover"))

}  // namespace client::match
