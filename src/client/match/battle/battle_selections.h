#pragma once

namespace client::match {

// Registers the commands that ask the player about ambushes, the warden, crafted cards and losses.
void RegisterBattleSelections();

}  // namespace client::match
