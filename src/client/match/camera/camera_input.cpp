#include "client/match/camera/camera_input.h"

#include <algorithm>
#include <optional>

#include "client/match/camera/camera_control.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/input/hotkeys.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/animation/smoothing.h"
#include "platform/app.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// In pixels per second. A slower glide of the camera ends, because it would repaint the whole window without visible
// movement.
constexpr float slowestGlide = 15;

float realFrameTime() { return static_cast<float>(Clock::Main().UnscaledDeltaTime()); }

bool isPinching() { return Platform::Main().Input().touches.size() > 1; }

float axisOfKeys(platform::Key plus, platform::Key minus) {
  const auto& keys = Platform::Main().Input().keys;
  return static_cast<float>(keys.Held(plus) - keys.Held(minus));
}

// Returns the direction in which the player wants to pan, with a length of at most 1.
vec2 wantedDirection() {
  using enum platform::Key;
  vec2 wanted(axisOfKeys(D, A), axisOfKeys(W, S));
  if (const auto* sticks = Finder::TryFind<InputDetector>())
    wanted += vec2(sticks->GetAxisValue("HorizontalR"), sticks->GetAxisValue("VerticalR"));
  return wanted / std::max(1.0f, glm::length(wanted));
}

bool liesOnMap(const SceneObject& object) {
  Canvas* const canvas = CanvasOf(object);
  return canvas && canvas->Root().mode == CanvasMode::World;
}

// Returns the screen position of what keys or a gamepad have selected on the map, if anything. Zooming in on that point
// keeps it in the window.
std::optional<vec2> selectedOnMap(const Camera& camera) {
  const EventSystem* events = EventSystem::Current();
  const SceneObject* selected = events ? events->Selected() : nullptr;
  if (!selected || !liesOnMap(*selected)) return std::nullopt;
  return camera.WorldToScreen(TransformOf(*selected).Position());
}

}  // namespace

bool PlaymatDragHandler::StartDrag(const PointerData&) {
  endDragVelocity = vec2(0);
  return true;
}

void PlaymatDragHandler::UpdateDrag(const PointerData& pointer) {
  if (!isPinching())
    CameraControlProvider::Get().TranslateScreenDelta(pointer.position - pointer.delta, pointer.position);
}

void PlaymatDragHandler::StopDrag(const PointerData& pointer) {
  if (isPinching() || realFrameTime() <= 0 || pointer.takenAway) return;
  endDragPosition = pointer.position;
  endDragVelocity = pointer.delta / realFrameTime();
  endDragDamp = vec2(0);
}

void PlaymatDragHandler::onUpdate() {
  // A flight may begin while the map still glides, and what is left of the glide must not end it.
  if (CameraLocationManager::Get().MoveCommandRunning()) endDragVelocity = vec2(0);
  if (glm::length(endDragVelocity) < slowestGlide) return;
  endDragVelocity = Follow(endDragVelocity, vec2(0), endDragDamp, endDragSmoothTime, realFrameTime());
  CameraControlProvider::Get().TranslateScreenDelta(endDragPosition,
                                                    endDragPosition + endDragVelocity * realFrameTime());
}

void PlaymatHotKeyMovementHandler::onUpdate() {
  CameraControlProvider& control = CameraControlProvider::Get();
  const bool listens = !HotKeyDisabler.IsDisabled() && HotkeysReachTable();
  const Camera& camera = control.TargetCamera();
  if (listens) {
    const float zoom = axisOfKeys(platform::Key::Q, platform::Key::E) * zoomSpeed * realFrameTime();
    control.ZoomBy(zoom, selectedOnMap(camera));
  }

  const Rect window = camera.PixelRect();
  const vec2 wanted = listens ? wantedDirection() * maxMoveSpeed * window.height : vec2(0);
  velocity = Follow(velocity, wanted, damp, endMoveSmoothTime, realFrameTime());
  // What is left of a movement must not end a flight, as after a drag.
  if (wanted == vec2(0) && CameraLocationManager::Get().MoveCommandRunning()) velocity = damp = vec2(0);
  if (glm::length(velocity) >= slowestGlide)
    control.TranslateScreenDelta(window.Center(), window.Center() - velocity * realFrameTime());
}

void CameraInputDisabler::setEnabled(bool enabled) {
  if (Disabler* disabler = target()) disabler->Set(Object(), !enabled);
}

Disabler* CameraScrollDisabler::target() const {
  auto* control = Finder::TryFind<CameraControlProvider>();
  return control ? &control->ScrollDisabler : nullptr;
}

Disabler* CameraPanHotkeyDisabler::target() const {
  auto* handler = Finder::TryFind<PlaymatHotKeyMovementHandler>();
  return handler ? &handler->HotKeyDisabler : nullptr;
}

bool CameraFollowsSelection::ComeBack() const {
  auto* control = Finder::TryFind<CameraControlProvider>();
  if (!control || !liesOnMap(Object())) return false;
  const Camera& camera = control->TargetCamera();
  if (camera.PixelRect().Contains(camera.WorldToScreen(TransformOf(*this).Position()))) return false;
  follow();
  return true;
}

void CameraFollowsSelection::follow() const {
  const auto* view = Object().FindAbove<EntityView>();
  auto* locations = Finder::TryFind<CameraLocationManager>();
  // The player may have selected a piece in a prompt instead of on the map. Then the camera doesn't move.
  if (locations && view && view->Data() && liesOnMap(Object())) Execute(locations->PanTo(view->EntityId()));
}

DESCRIBE_RECORD(PlaymatDragHandler, void, MEMBER(endDragSmoothTime, "endDragSmoothTime"))
DESCRIBE_RECORD(PlaymatHotKeyMovementHandler, void, MEMBER(maxMoveSpeed, "maxMoveSpeed"),
                MEMBER(zoomSpeed, "zoomSpeed"), MEMBER(endMoveSmoothTime, "endMoveSmoothTime"))
DESCRIBE_RECORD(CameraScrollDisabler, void, MEMBER(disableKeysOnEnable, "disableKeysOnEnable"),
                OPERATION(Event_UpdateScrollEnabled, "Event_UpdateScrollEnabled"))
DESCRIBE_RECORD(DisableCameraScrollOnMouseOver, CameraScrollDisabler)
DESCRIBE_RECORD(CameraPanHotkeyDisabler, void, MEMBER(disableKeysOnEnable, "disableKeysOnEnable"),
                OPERATION(Event_UpdateHotkeysEnabled, "Event_UpdateHotkeysEnabled"))
DESCRIBE_RECORD(CameraFollowsSelection, void)

}  // namespace client::match
