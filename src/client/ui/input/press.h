#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/core/events/event_bus.h"
#include "client/ui/ui.h"
#include "platform/input/input_state.h"
#include "platform/scene/camera.h"
#include "runtime/scene_object.h"

// What pointers do to the colliders of the world. What they do on canvases is the event system's matter.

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
  // Whether it hit the object, or something below it.
  bool Contains(const SceneObject& object) const;
  // The nearest such component from the hit object upwards, also out of a window to another scene; or none.
  template <class T>
  T* Find() const {
    if (!Hit) return nullptr;
    for (const Ref<SceneObject>& object : Hit->Transforms)
      if (T* found = object ? object->template Find<T>() : nullptr) return found;
    return nullptr;
  }
};

// A button of the mouse or a finger, from going down to going up. It is one object for all that time, and can be read
// afterwards.
struct Press {
  // It has one of these two.
  std::optional<MouseButton> Button;
  std::optional<int> FingerID;

  InputSample Down;
  InputSample Current;
  // Where it was in the frame before.
  vec2 PreviousPosition{0};
  // It has gone up, at `Current`.
  bool Ended = false;

  // Whether it is now farther than so many pixels from where it went down.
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
