#pragma once

#include "platform/input/input_state.h"

union SDL_Event;

namespace platform {

class Screen;

// Enters what a device did into the state of this frame.
void TakeInput(const SDL_Event& event, const Screen& screen, InputState& state);

// Once another window has come in front, SDL isn't told that a mouse button goes up over it. It then drops the next
// press, as it believes the button to be down.
void CatchUpWithMouse(InputState& state);

}  // namespace platform
