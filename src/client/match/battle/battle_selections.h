#pragma once

namespace client::match {

// Registers the commands for the questions of a battle: ambush and foiling it, the warden, crafted cards, losses.
void RegisterBattleSelections();

}  // namespace client::match
