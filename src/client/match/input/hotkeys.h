#pragma once

#include <string>

#include "client/match/match.h"

namespace client::match {

// Returns whether hotkeys work at the table now, whatever is selected. They don't work while the user types, or while a
// prompt keeps all input to itself. The prompts of questions let hotkeys through.
bool HotkeysReachTable();
// Returns whether this input (content/ui/input.json) was pressed in this frame, and hotkeys work at the table.
bool HotkeyWasPressed(const std::string& inputId);

}  // namespace client::match
