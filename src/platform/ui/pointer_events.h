#pragma once

#include "platform/ui/event_data.h"

// What a pointer does, told to the objects under it. An input module keeps a record for each pointer, brings its
// position, delta and currentRaycast up to date once a frame, and then calls these in their order: a press, a release,
// else a movement; then the drag.

namespace platform {

// Tells the objects that the pointer left, and those that it came over: an object counts as entered as long as the
// pointer is on it or on something below it.
void HoverPointer(PointerData& pointer, SceneObject* target);

// `arrives`: the pointer wasn't there before, as a finger that comes down.
void PressPointer(PointerData& pointer, bool arrives);
// `leaves`: it is gone from now on, as a finger that was lifted.
void ReleasePointer(PointerData& pointer, bool leaves);

void MovePointer(PointerData& pointer);
// `threshold`: how far from the press a drag begins, in pixels.
void DragPointer(PointerData& pointer, float threshold);
// Sends the notches that the wheel was turned by to whoever scrolls under the pointer.
void ScrollPointer(PointerData& pointer, vec2 notches);

// Two clicks at most so many seconds apart belong together.
constexpr double doubleClickTime = 0.3;
// Some people take so long for a double click. The second one is meant for nothing that has come since the first.
constexpr double slowestDoubleClick = 0.5;

// Since when the person does what is handled now: a click is meant for what was there as the button went down.
double PressStartTime();

// The topmost hit that a pointer means. Objects on the layer that pointers pass through don't count.
PointerHit TopmostHit(const std::vector<PointerHit>& hits);
constexpr int LayerOfNoPointer = 2;

}  // namespace platform
