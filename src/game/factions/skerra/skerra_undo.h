#pragma once

namespace game {

// Registers the functions that undo the steps of the decree faction. None of these steps belongs to an ability.
void RegisterSkerraUndoHandlers();

}  // namespace game
