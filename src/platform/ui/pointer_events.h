#pragma once

#include "platform/ui/event_data.h"

// These functions send events to the objects under a pointer. The class Pointers keeps a PointerData for each pointer,
// and updates its position, delta and currentRaycast once a frame. Then it calls the functions for what the pointer has
// done.

namespace platform {

// Sends events to the objects that the pointer has left or entered. `target` is the topmost object under the pointer,
// or nullptr. The pointer counts as being on `target` and on all of its ancestors.
void HoverPointer(PointerData& pointer, SceneObject* target);

// `arrives` means that the pointer wasn't there before, like a finger that touches the screen.
void PressPointer(PointerData& pointer, bool arrives);
// `leaves` means that the pointer disappears, like a finger that is lifted.
void ReleasePointer(PointerData& pointer, bool leaves);

void MovePointer(PointerData& pointer);
// `threshold` is how far from the press a drag begins, in pixels.
void DragPointer(PointerData& pointer, float threshold);
// Sends the movement of the mouse wheel, in notches, to the nearest object under the pointer that handles it.
void ScrollPointer(PointerData& pointer, vec2 notches);

// A press belongs to a double click if it follows the last release within this time, in seconds.
constexpr double doubleClickTime = 0.3;
// The longest time between the two clicks of a slow double click, in seconds. If something appears after the first
// click, it must ignore a second click within this time, because the user didn't aim at it.
constexpr double slowestDoubleClick = 0.5;

// Returns the time at which the input that is being handled began. For a click, this is when the button was pressed,
// not when it was released. A caller can compare it with the time at which something appeared, to find out whether the
// user could have seen that before pressing.
double PressStartTime();

// Returns the topmost hit that isn't on the layer LayerOfNoPointer, which pointers pass through.
PointerHit TopmostHit(const std::vector<PointerHit>& hits);
constexpr int LayerOfNoPointer = 2;

}  // namespace platform
