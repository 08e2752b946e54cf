#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/core/events/event_bus.h"
#include "client/ui/ui.h"
#include "platform/input/input_state.h"
#include "platform/scene/camera.h"
#include "runtime/scene_object.h"

// What pointers do to colliders in the world. The event system handles what they do on canvases.

namespace client::ui {

using MouseButton = InputState::MouseButton;

// The collider under a pointer.
struct InputHit {
  Ref<Camera> camera;
  vec3 point{0};
  // The collider's object, then all above it.
  std::vector<Ref<SceneObject>> Transforms;
};

struct InputSample {
  double UnscaledTime = 0;
  vec2 Position{0};
  std::optional<InputHit> Hit;

  // What lies under a point of the screen now.
  static InputSample At(vec2 screenPosition);
  // Returns whether the object, or one below it in the hierarchy, was hit.
  bool Contains(const SceneObject& object) const;
  // Returns the nearest component of this type on the hit object or on an object above it in the hierarchy, or nullptr.
  // If an object was hit in the picture of another camera, the object that shows this picture counts as above it: see
  // IMousethroughArea.
  template <class T>
  T* Find() const {
    if (!Hit) return nullptr;
    for (const Ref<SceneObject>& object : Hit->Transforms)
      if (T* found = object ? object->template Find<T>() : nullptr) return found;
    return nullptr;
  }
};

// A press of a mouse button or a finger, from going down to going up. The Press stays the same object all that time,
// and can still be read afterwards.
struct Press {
  // Exactly one of these two is set.
  std::optional<MouseButton> Button;
  std::optional<int> FingerID;

  InputSample Down;
  InputSample Current;
  // The position of the mouse or finger in the previous frame.
  vec2 PreviousPosition{0};
  // Whether the press has ended. If so, `Current` is where and when it ended.
  bool Ended = false;

  // Returns whether the press is now more than `slop` pixels from where it went down.
  bool IsSloppy(float slop) const { return glm::distance(Down.Position, Current.Position) > slop; }
};
using PressPtr = std::shared_ptr<const Press>;

struct PressEvent : KVLEvent {
  PressPtr press;

  DESCRIBED(PressEvent);
};

// The InputManager sends these two.
struct PressStartedEvent final : PressEvent {
  DESCRIBED(PressStartedEvent);
};
struct PressEndedEvent final : PressEvent {
  DESCRIBED(PressEndedEvent);
};

}  // namespace client::ui
