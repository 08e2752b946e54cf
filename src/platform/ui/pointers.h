#pragma once

#include <limits>
#include <optional>
#include <unordered_map>
#include <vector>

#include "platform/ui/event_data.h"
#include "platform/ui/seen.h"

namespace platform {

class EventSystem;

// Turns the input of a single finger or, without one, of the mouse into events. All input modules for pointers share
// this class.
//
// A press acts on what the user saw. So the second press of a double click or a double tap doesn't press anything that
// has appeared there since the first.
class Pointers {
 public:
  explicit Pointers(const Seen::ThingAt& thingAt = {}) : pressed(thingAt), restedOn(thingAt) {}

  // Handles the input of one frame. Returns whether there was a finger.
  //
  // `somethingOpens` means that something is opening or closing on the screen. Fingers then press nothing. The mouse
  // can press only the object that the user has moved it to, not an object that has appeared under it.
  bool Follow(EventSystem& events, bool somethingOpens = false);
  // Returns the state of a mouse button or a finger, or nullptr if there is none. The state of a lifted finger is
  // deleted in the next frame.
  const PointerData* Find(int pointerID) const;
  // Returns the object that the user has moved the mouse to, or nullptr. If another object then appears under the
  // mouse, returns the nearest common ancestor of both objects until the user moves the mouse.
  SceneObject* MouseRestsOn() const { return restsOn.Get(); }
  // Prevents the fingers that are on the screen now from clicking anything when they are lifted.
  void KeepFingersFromClicking();
  // Releases all pointers without a click, and makes them leave the objects that they are on.
  void Clear();

 private:
  static constexpr float nowhere = std::numeric_limits<float>::infinity();

  PointerData& pointerOf(int pointerID, vec2 position);
  void followFinger(EventSystem& events, const InputState::Touch& touch);
  void followMouse(EventSystem& events);
  void press(EventSystem& events, PointerData& pointer, bool arrives);
  void release(PointerData& pointer, float threshold, bool leaves);
  SceneObject* aimOf(const EventSystem& events, const PointerData& pointer);
  void awaitSecond();
  void rest(const EventSystem& events, const PointerData& mouse, const SceneObject* before);

  std::unordered_map<int, PointerData> pointers;
  std::vector<PointerHit> hits;
  std::optional<int> liftedFinger;
  // The last finger that was lifted, for recognizing the second of two quick taps.
  PointerData lastFinger;
  // Whether several fingers make a gesture. It lasts until all of them are lifted, and none of them clicks.
  bool gesture = false;

  bool isOpening = false;
  // What the user saw at the first press of a possible double click, and where that press was.
  Seen pressed;
  vec2 pressedAt{nowhere};
  // Until this AnimationTime(), another press at `pressedAt` may be the second one of a double click. Such a press
  // ignores objects that have appeared since the first one: see aimOf().
  double secondUntil = 0;
  // Whether the current or last press may be the first one of a double click. This is false if the press was ignored,
  // or if it came soon after another one and aimOf() ignored an object that had appeared in between.
  bool isFirst = false;
  // What the user saw where the mouse came to rest, the object that it rests on, and the mouse's position.
  Seen restedOn;
  Ref<SceneObject> restsOn;
  vec2 restsAt{nowhere};
};

}  // namespace platform
