#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "platform/ui/event_data.h"

namespace platform {

class EventSystem;

// Turns what a single finger does, or else the mouse, into events: the part that all input modules for pointers share.
class Pointers {
 public:
  // Once a frame. Answers whether there was a finger.
  bool Follow(EventSystem& events);
  // The record of a button of the mouse, or of a finger until the frame after it left; else none.
  const PointerData* Find(int pointerID) const;
  // The fingers that are down now press nothing as they lift.
  void KeepFingersFromClicking();
  // All pointers let go and leave, without a click.
  void Clear();

 private:
  PointerData& pointerOf(int pointerID, vec2 position);
  void followFinger(EventSystem& events, const InputState::Touch& touch);
  void followMouse(EventSystem& events);

  std::unordered_map<int, PointerData> pointers;
  std::vector<PointerHit> hits;
  std::optional<int> liftedFinger;
  // Several fingers are a gesture, and none of them clicks, to the last.
  bool gesture = false;
};

}  // namespace platform
