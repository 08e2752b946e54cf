#pragma once

#include "client/match/input/disabler.h"
#include "client/match/input/playmat_input.h"
#include "platform/ui/event_handlers.h"

// The ways in which the player pans and zooms, except the wheel and pinching, which camera_control.h handles.

namespace client::match {

// Belongs on the root object of the board. Dragging the board pans the camera, which glides on a little afterwards.
class PlaymatDragHandler final : public Component, public IDraggableObject {
 public:
  float endDragSmoothTime = 0.25f;

  bool StartDrag(const PointerData& pointer) override;
  void UpdateDrag(const PointerData& pointer) override;
  void StopDrag(const PointerData& pointer) override;

  RECORD(PlaymatDragHandler);

 private:
  void onUpdate() override;

  vec2 endDragPosition{0};
  vec2 endDragVelocity{0};  // pixels in a second
  vec2 endDragDamp{0};
};

// The service that pans the camera with W, A, S, D and the right stick, and zooms with E and Q, while
// HotkeysReachTable() returns true. If something on the map is selected, it stays in its place on the screen during a
// zoom.
class PlaymatHotKeyMovementHandler final : public Component {
 public:
  // In window heights per second.
  float maxMoveSpeed = 0.8f;
  // At 1, zooming through the whole range takes one second.
  float zoomSpeed = 1.5f;
  float endMoveSmoothTime = 0.1f;

  Disabler HotKeyDisabler;

  RECORD(PlaymatHotKeyMovementHandler);

 private:
  void onUpdate() override;

  vec2 velocity{0};
  vec2 damp{0};
};

// Belongs on the control of a view on the board. When keys or a gamepad select the control, the camera flies to where
// it can be seen well.
class CameraFollowsSelection final : public Component, public SelectHandler {
 public:
  void Selected(EventData&) override { follow(); }
  // If the player has moved the camera so far that this control is no longer in the window, moves the camera back to
  // the control and returns true. Otherwise returns false.
  bool ComeBack() const;

  RECORD(CameraFollowsSelection);

 private:
  void follow() const;
};

// Disables one way of moving the camera, for example zooming. If `disableKeysOnEnable` is true, the player can't move
// the camera in this way while this component is enabled. Animations and listeners can also disable and enable it, with
// the Event_ functions of the derived classes.
class CameraInputDisabler : public Component {
 public:
  bool disableKeysOnEnable = false;

 protected:
  void setEnabled(bool enabled);

 private:
  // Returns the Disabler for this way of moving the camera, or nullptr outside of a match.
  virtual Disabler* target() const = 0;
  void onEnable() override { setEnabled(!disableKeysOnEnable); }
  void onDisable() override { setEnabled(true); }
};

class CameraScrollDisabler : public CameraInputDisabler {
 public:
  void Event_UpdateScrollEnabled(bool enabled) { setEnabled(enabled); }
  RECORD(CameraScrollDisabler);

 private:
  Disabler* target() const override;
};

// Belongs on an object that scrolls its own content. While the pointer is over it, the player can't zoom the camera.
class DisableCameraScrollOnMouseOver final : public CameraScrollDisabler, public EnterHandler, public ExitHandler {
 public:
  void PointerEntered(PointerData&) override { setEnabled(false); }
  void PointerExited(PointerData&) override { setEnabled(true); }
  RECORD(DisableCameraScrollOnMouseOver);
};

class CameraPanHotkeyDisabler final : public CameraInputDisabler {
 public:
  void Event_UpdateHotkeysEnabled(bool enabled) { setEnabled(enabled); }
  RECORD(CameraPanHotkeyDisabler);

 private:
  Disabler* target() const override;
};

}  // namespace client::match
