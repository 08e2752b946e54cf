#pragma once

#include <string>
#include <vector>

#include "game/lessons/tutorial_step.h"

// A player who leaves a lesson in the middle of its dialogs is shown the rest on coming back, but nothing that is over.
// For this, the client records what the player has read and done.
namespace game {

// Returns the name under which a step is recorded once the player has read its dialog or done what it asks for.
std::string NoteOf(const KavonTutorialAction& step);

// Returns for each step of a lesson whether it must still be shown. `notes` has the NoteOf() of all finished steps. A
// step must be shown if it comes after the last of these, or if it is an earlier one that should still be on the
// screen.
std::vector<bool> StepsStillToShow(const std::vector<KavonTutorialAction>& steps,
                                   const std::vector<std::string>& notes);

}  // namespace game
