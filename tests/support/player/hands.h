#pragma once

#include <functional>

#include "client/match/match.h"
#include "foundation/util/seeded_random.h"
#include "platform/geometry.h"

namespace client::match {

enum class Hands { Pointer, Keys, Gamepad };

// Presses what is at a point of the screen. With keys or a gamepad, the selection first moves there step by step,
// mostly in the right direction. If it doesn't arrive, the pointer presses instead, and this returns false.
// `playScript` must run frames until the input script has ended.
bool Press(Hands hands, vec2 point, SeededRandom& chance, const std::function<void()>& playScript);

}  // namespace client::match
