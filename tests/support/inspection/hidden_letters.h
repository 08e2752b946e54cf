#pragma once

#include <string>
#include <vector>

namespace inspection {

// Letters that can't be read because of a neighbour: each label of the last frame that an image beside it hides in
// part, or that runs into the next label, as a line that names both. Neighbours have an object in common, at most two
// levels above each: so a dialog may lie over the board, a card over the next one in the hand, and a lesson's frame
// around anything.
std::vector<std::string> HiddenLettersOnScreen();

}  // namespace inspection
