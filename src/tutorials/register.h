#pragma once

namespace tutorials {

// Whether first-time hints are given. Tests of other things withhold them, because a hint waits to be clicked away.
enum class Hints { Told, Withheld };

// Registers the scripts of the lessons, for all matches that begin from now on.
void RegisterTutorials(Hints hints = Hints::Told);

}  // namespace tutorials
