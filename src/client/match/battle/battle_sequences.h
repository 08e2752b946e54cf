#pragma once

namespace client::match {

// Gives the sequences and effects of a battle their commands, which hand each step to the BattleDirector.
void RegisterBattleSequences();

}  // namespace client::match
