#pragma once

#include <functional>

#include "client/match/match.h"
#include "foundation/util/seeded_random.h"
#include "platform/geometry.h"

namespace client::match {

enum class Hands { Pointer, Keys, Gamepad };

// Presses what is at a point of the screen. Keys and gamepads feel their way there first, mostly towards it; the answer
// is whether they have arrived. `playScript` runs frames until the input script has ended.
bool Press(Hands hands, vec2 point, SeededRandom& chance, const std::function<void()>& playScript);

}  // namespace client::match
