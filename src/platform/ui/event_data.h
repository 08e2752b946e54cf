#pragma once

#include <limits>
#include <vector>

#include "foundation/util/enum_names.h"
#include "platform/geometry.h"
#include "platform/input/input_state.h"
#include "platform/scene/camera.h"
#include "runtime/ref.h"
#include "runtime/scene_object.h"

namespace platform {

// What an event of the person's input tells whoever handles it.
struct EventData {
  // Whoever answers an event sets this, so that nobody else takes the same input for his own.
  bool used = false;
};

VORN_ENUM(MoveDirection, Left, Up, Right, Down, None);

struct MoveData : EventData {
  vec2 vector{0};
  MoveDirection direction = MoveDirection::None;
};

// An object under a pointer. What has the higher layer, then order, then depth lies on top.
struct PointerHit {
  Ref<SceneObject> object;
  Ref<Camera> camera;  // through which it is seen: none for what is drawn over everything
  int sortingLayer = 0;
  int sortingOrder = 0;
  int depth = 0;
  float distance = 0;  // along the ray
  vec3 point{0};
  vec3 normal{0};
};

// What one finger, or one button of the mouse, does: its record lasts as long as it does.
struct PointerData : EventData {
  using Button = InputState::MouseButton;

  // The finger's own, or that of a button of the mouse.
  int pointerID = LeftButton;
  static constexpr int LeftButton = -1;
  static constexpr int RightButton = -2;
  static constexpr int MiddleButton = -3;

  Button button = Button::Left;
  vec2 position{0};  // pixels of the window, from its lower left corner
  vec2 delta{0};     // since the last frame
  vec2 pressPosition{0};
  vec2 scrollDelta{0};

  // What the pointer is on now, with all above it that it has entered; and what it was on when it went down.
  PointerHit currentRaycast;
  PointerHit pressRaycast;
  Ref<SceneObject> entered;
  std::vector<Ref<SceneObject>> hovered;

  // The object that took the press, and the one that was really hit.
  const Ref<SceneObject>& Pressed() const { return pressed; }
  void SetPressed(SceneObject* object) {
    if (pressed.Get() == object) return;
    lastPressed = pressed;
    pressed = object;
  }
  Ref<SceneObject> rawPressed;
  Ref<SceneObject> lastPressed;  // the one before

  bool eligibleForClick = false;
  int clickCount = 0;  // 2 for a double click
  double clickTime = 0;

  Ref<SceneObject> dragObject;
  bool dragging = false;
  // Another device, another window or a second finger has ended it: nothing was let go on purpose.
  bool takenAway = false;
  bool useDragThreshold = true;

 private:
  Ref<SceneObject> pressed;
};

}  // namespace platform
