#pragma once

#include <limits>
#include <optional>
#include <unordered_map>
#include <vector>

#include "platform/ui/event_data.h"
#include "platform/ui/seen.h"

namespace platform {

class EventSystem;

// Turns what a single finger does, or else the mouse, into events: the part that all input modules for pointers share.
//
// A press counts for what the person saw. So the second one of a double click, or of two quick taps, presses nothing
// that has come there since the first.
class Pointers {
 public:
  explicit Pointers(const Seen::ThingAt& thingAt = {}) : pressed(thingAt), restedOn(thingAt) {}

  // Once a frame. Answers whether there was a finger. While something opens or closes, only the mouse presses, and only
  // what it has gone to: a person who clicks elsewhere at that moment is still heard.
  bool Follow(EventSystem& events, bool somethingOpens = false);
  // The record of a button of the mouse, or of a finger until the frame after it left; else none.
  const PointerData* Find(int pointerID) const;
  // What the mouse has gone to, or the nearest object above it; or none. Nothing that has come to lie under it by
  // itself, until it moves.
  SceneObject* MouseRestsOn() const { return restsOn.Get(); }
  // The fingers that are down now press nothing as they lift.
  void KeepFingersFromClicking();
  // All pointers let go and leave, without a click.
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
  // By the last that left, for the second of two quick taps.
  PointerData lastFinger;
  // Several fingers are a gesture, and none of them clicks, to the last.
  bool gesture = false;

  bool isOpening = false;
  // By the last press that wasn't the second one of two.
  Seen pressed;
  vec2 pressedAt{nowhere};
  double secondUntil = 0;
  bool isFirst = false;  // the press that goes on, or the last one
  // By the mouse, as it came to rest.
  Seen restedOn;
  Ref<SceneObject> restsOn;
  vec2 restsAt{nowhere};
};

}  // namespace platform
