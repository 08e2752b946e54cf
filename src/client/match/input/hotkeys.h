#pragma once

#include <string>

#include "client/match/match.h"

namespace client::match {

// Whether keys ask for something of the table, whatever is selected. Not while somebody types, nor in a prompt that
// keeps all input to itself, as those of questions don't.
bool HotkeysReachTable();
// Whether a key or a gamepad's button with this meaning (content/ui/input.json) does so now.
bool HotkeyWasPressed(const std::string& inputId);

}  // namespace client::match
