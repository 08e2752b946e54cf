#pragma once

#include <unordered_map>

#include "platform/input/input_bindings.h"
#include "platform/ui/event_system.h"

namespace platform {

// Serves the mouse, one finger, the keyboard and gamepads, all at once: what a program needs that has no modules of its
// own.
class PointerModule final : public InputModule {
 public:
  void Activate() override;
  void Deactivate() override;
  void Process() override;
  bool IsPointerOverObject(int pointerID) const override;

  RECORD(PointerModule);

 private:
  PointerData& pointerOf(int pointerID, vec2 position);
  // Answers whether there is a finger to follow.
  bool followFinger();
  void followMouse();
  void press(PointerData& pointer, bool arrives);
  void navigate();

  std::shared_ptr<const InputBindings> bindings;
  std::unordered_map<int, PointerData> pointers;
  std::vector<PointerHit> hits;
  int moves = 0;  // in a row
  double lastMove = 0;
};

}  // namespace platform
