#pragma once

namespace client::match {

// Gives the questions of a battle their commands: ambush and foiling it, the warden, crafted cards, losses.
void RegisterBattleSelections();

}  // namespace client::match
