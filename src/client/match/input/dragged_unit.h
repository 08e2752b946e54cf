#pragma once

#include "client/match/match.h"
#include "client/ui/views/unit_view.h"

namespace client::match {

// A unit view that a pointer has hold of: it lies over everything, and pointers find what is under it. It goes back to
// its place when this ends. Points are pixels of the window.
class DraggedUnit {
 public:
  DraggedUnit(UnitView& unit, Component& requester, vec2 grippedAt);

  // The part of it that was gripped goes there.
  void Follow(vec2 pointer);
  // Whether it is still held: a view that is despawned is let go.
  bool IsHeld() const { return unit && position->Parent; }

 private:
  Ref<UnitView> unit;
  UnitPositionPtr position;
  vec3 grip{0};  // from the pointer to the unit
};

}  // namespace client::match
