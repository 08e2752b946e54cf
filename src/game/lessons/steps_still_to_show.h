#pragma once

#include <string>
#include <vector>

#include "game/lessons/tutorial_step.h"

// Who leaves a lesson while it speaks is told the rest on coming back, and nothing twice. So the client notes down what
// its player has read and done.
namespace game {

// The name under which a step is noted down, once the player has read that dialog or answered that call to action.
std::string NoteOf(const KavonTutorialAction& step);

// Which of these steps of a lesson are still to be shown: those after the last one that was noted down, and those
// before it that something still stands on.
std::vector<bool> StepsStillToShow(const std::vector<KavonTutorialAction>& steps,
                                   const std::vector<std::string>& notes);

}  // namespace game
