#pragma once

#include <string_view>

#include "client/match/match.h"
#include "foundation/commands/command.h"
#include "game/lessons/tutorial_step.h"

namespace client::match {

class TutorialEffects;

// Points at what the step asks the player to do, and ends when the player has done it. If the step's name isn't in the
// table of calls to action, this logs an error and ends at once. It does the same if the step needs a card, a hand or a
// dialog that isn't on the screen.
Steps<Wait> RunCallToAction(TutorialEffects* effects, KavonTutorialAction step);

bool IsCallToAction(std::string_view name);

}  // namespace client::match
