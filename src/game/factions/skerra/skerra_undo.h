#pragma once

namespace game {

// Enters what takes back the steps of the decree faction. None of them belongs to an ability.
void RegisterSkerraUndoHandlers();

}  // namespace game
