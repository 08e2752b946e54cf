#pragma once

#include "client/match/input/disabler.h"
#include "client/match/input/playmat_input.h"
#include "platform/ui/event_handlers.h"

// How the player pans and zooms, but for the wheel, which is the board pointer's.

namespace client::match {

// At the top of the board: dragging it pans the camera, which glides on a little when it is let go.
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

// The service that pans by W, A, S, D and the right stick, and zooms by E and Q, about what is selected on the map,
// while keys reach the table.
class PlaymatHotKeyMovementHandler final : public Component {
 public:
  // In a second: heights of the window, and parts of the whole zoom.
  float maxMoveSpeed = 0.8f;
  float zoomSpeed = 1.5f;
  float endMoveSmoothTime = 0.1f;

  Disabler HotKeyDisabler;

  RECORD(PlaymatHotKeyMovementHandler);

 private:
  void onUpdate() override;

  vec2 velocity{0};
  vec2 damp{0};
};

// On the control of a view on the board: when keys or a gamepad select it, the camera glides to where it is seen well.
class CameraFollowsSelection final : public Component, public SelectHandler {
 public:
  void Selected(EventData&) override { follow(); }
  // Glides back to it where the player has moved the map away, and answers whether that was so.
  bool ComeBack() const;

  RECORD(CameraFollowsSelection);

 private:
  void follow() const;
};

// Switches a way of moving the camera off: while it is enabled, or as an event says.
class CameraInputDisabler : public Component {
 public:
  bool disableKeysOnEnable = false;

 protected:
  void setEnabled(bool enabled);

 private:
  // None outside of a match.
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

// Over what scrolls by itself: there the wheel and the fingers leave the camera alone.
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
