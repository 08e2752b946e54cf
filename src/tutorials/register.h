#pragma once

namespace tutorials {

// First-time hints wait to be clicked away, which a test of something else has no use for.
enum class Hints { Told, Withheld };

// Gives the lessons of all matches from now on their scripts.
void RegisterTutorials(Hints hints = Hints::Told);

}  // namespace tutorials
