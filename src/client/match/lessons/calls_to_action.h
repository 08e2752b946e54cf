#pragma once

#include <string_view>

#include "client/match/match.h"
#include "foundation/commands/command.h"
#include "game/lessons/tutorial_step.h"

namespace client::match {

class TutorialEffects;

// Points at what the step asks the player to do, and ends when that is done. A call that isn't known, or whose control
// isn't on the screen, is logged and ends at once.
Steps<Wait> RunCallToAction(TutorialEffects* effects, KavonTutorialAction step);

bool IsCallToAction(std::string_view name);

}  // namespace client::match
