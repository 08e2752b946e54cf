#pragma once

#include "platform/input/input_state.h"

union SDL_Event;

namespace platform {

class Screen;

// Enters what a device did into the state of this frame.
void TakeInput(const SDL_Event& event, const Screen& screen, InputState& state);

}  // namespace platform
