#pragma once

#include "platform/input/input_state.h"

union SDL_Event;

namespace platform {

class Screen;

// Adds what an input device did to the state of this frame.
void TakeInput(const SDL_Event& event, const Screen& screen, InputState& state);

}  // namespace platform
