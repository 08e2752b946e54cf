/*
 * Turns the state of the input devices into events for the selected object and for what the
 * pointers reach. Each Process() first sends an update to the selected object; moves, submit and
 * cancel follow only if that update wasn't used, while the pointers are followed in either case.
 */
#pragma once

#include <cmath>
#include <memory>
#include <utility>

#include "platform/app.h"
#include "platform/input/input_bindings.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointers.h"
#include "platform/ui/selectable.h"

namespace platform {

// Serves the mouse, one finger, the keyboard and gamepads, all at once. The programs' own modules know more of where
// the selection may go.
class PointerModule final : public InputModule {
 public:
  void Deactivate() override { pointers.Clear(); }
  void Process() override {
    EventData update;
    Send(events().Selected(), &SelectedUpdateHandler::SelectedUpdated, update);
    if (!update.used) navigate();
    pointers.Follow(events());
  }

 private:
  void navigate() {
    const InputState& input = Platform::Main().Input();
    const vec2 way(bindings->Axis(input, "Horizontal"), bindings->Axis(input, "Vertical"));
    if (way == vec2(0)) {
      moved = false;
    } else if (!std::exchange(moved, true)) {
      move(way);
    }
    EventData data;
    if (bindings->Pressed(input, "Submit")) Send(events().Selected(), &SubmitHandler::Submitted, data);
    if (bindings->Pressed(input, "Cancel")) Send(events().Selected(), &CancelHandler::Canceled, data);
  }

  void move(vec2 way) {
    MoveData move;
    move.vector = way;
    // Equal amounts count as vertical: 0.5, 0.5 goes up.
    if (std::abs(way.x) > std::abs(way.y)) {
      move.direction = way.x > 0 ? MoveDirection::Right : MoveDirection::Left;
    } else {
      move.direction = way.y > 0 ? MoveDirection::Up : MoveDirection::Down;
    }
    Send(events().Selected(), &MoveHandler::Moved, move);
  }

  const std::shared_ptr<const InputBindings> bindings = InputBindings::Main();
  Pointers pointers;
  // True while a direction is held, so that holding it sends a single move. Both axes must return
  // to 0 before the next one.
  bool moved = false;
};

}  // namespace platform
