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

// The data that an input event passes to its handlers.
struct EventData {
  // A handler that has used the input sets this, so that nothing else reacts to the same input.
  bool used = false;
};

VORN_ENUM(MoveDirection, Left, Up, Right, Down, None);

struct MoveData : EventData {
  vec2 vector{0};
  MoveDirection direction = MoveDirection::None;
};

// An object under a pointer. Of the hits with the same camera, the one with the highest layer lies on top. If layers
// are equal, the order decides, then the depth.
struct PointerHit {
  Ref<SceneObject> object;
  Ref<Camera> camera;  // the camera that shows the object; null if the object is drawn over everything
  int sortingLayer = 0;
  int sortingOrder = 0;
  int depth = 0;
  float distance = 0;  // along the ray
  vec3 point{0};
  vec3 normal{0};
};

// The state of one finger or one mouse button, kept for as long as the finger or the mouse is in use.
struct PointerData : EventData {
  using Button = InputState::MouseButton;

  // The ID of the finger, or one of these constants for a mouse button.
  int pointerID = LeftButton;
  static constexpr int LeftButton = -1;
  static constexpr int RightButton = -2;
  static constexpr int MiddleButton = -3;

  Button button = Button::Left;
  vec2 position{0};  // pixels of the window, from its lower left corner
  vec2 delta{0};     // since the last frame
  vec2 pressPosition{0};
  vec2 scrollDelta{0};

  // What lies under the pointer now, and what lay there when it was pressed.
  PointerHit currentRaycast;
  PointerHit pressRaycast;
  // `entered` is the object that the pointer has entered. `hovered` has this object and all of its ancestors.
  Ref<SceneObject> entered;
  std::vector<Ref<SceneObject>> hovered;

  // The object that handles the press or the click, or null.
  const Ref<SceneObject>& Pressed() const { return pressed; }
  void SetPressed(SceneObject* object) {
    if (pressed.Get() == object) return;
    lastPressed = pressed;
    pressed = object;
  }
  // The object that was hit. It may be a descendant of the one that handles the press.
  Ref<SceneObject> rawPressed;
  Ref<SceneObject> lastPressed;  // the previous value of Pressed()

  bool eligibleForClick = false;
  int clickCount = 0;  // 2 for a double click
  double clickTime = 0;

  Ref<SceneObject> dragObject;
  bool dragging = false;
  // Whether the press was ended by another device, another window or a second finger, not by the user letting go.
  bool takenAway = false;
  bool useDragThreshold = true;

 private:
  Ref<SceneObject> pressed;
};

}  // namespace platform
