#pragma once

#include "client/match/match.h"
#include "client/ui/views/unit_view.h"

namespace client::match {

// Holds a unit view under the pointer. The view lies over everything on the table, and pointers hit what is under it.
// It goes back to its place when this object is destroyed. Points are pixels of the window.
class DraggedUnit {
 public:
  DraggedUnit(UnitView& unit, Component& requester, vec2 grippedAt);

  // Moves the view so that the point at which it was gripped is under the pointer.
  void Follow(vec2 pointer);
  // Returns whether the view is still held. Despawning it releases it.
  bool IsHeld() const { return unit && position->Parent; }

 private:
  Ref<UnitView> unit;
  UnitPositionPtr position;
  vec3 grip{0};  // from the pointer to the unit
};

}  // namespace client::match
