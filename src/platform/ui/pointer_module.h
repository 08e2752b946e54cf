#pragma once

#include <memory>

#include "platform/input/input_bindings.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointers.h"

namespace platform {

// Serves the mouse, one finger, the keyboard and gamepads, all at once: what a program needs that has no modules of its
// own.
class PointerModule final : public InputModule {
 public:
  void Activate() override;
  void Deactivate() override { pointers.Clear(); }
  void Process() override;
  bool IsPointerOverObject(int pointerID) const override;

  RECORD(PointerModule);

 private:
  void navigate();

  std::shared_ptr<const InputBindings> bindings;
  Pointers pointers;
  int moves = 0;  // in a row
  double lastMove = 0;
};

}  // namespace platform
