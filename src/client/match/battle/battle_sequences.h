#pragma once

namespace client::match {

// Registers the commands for the sequences and effects of a battle. They hand each step to the BattleDirector.
void RegisterBattleSequences();

}  // namespace client::match
