#pragma once

#include <string>
#include <vector>

namespace inspection {

// Returns a line for each label of the last frame that is partly hidden by an image or runs into another label. The
// line names both objects.
//
// Only objects that are close to each other in the tree are compared: their common ancestor is at most two levels above
// each. So a dialog may lie over the board, a card over the next one in the hand, and a lesson's frame around anything.
std::vector<std::string> HiddenLettersOnScreen();

}  // namespace inspection
