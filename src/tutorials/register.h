#pragma once

namespace tutorials {

// Gives the lessons of all matches from now on their scripts.
void RegisterTutorials();

}  // namespace tutorials
