#pragma once

#include "tutorials/script/stage.h"

// Actions of the first lesson that put pieces of the Skerra faction on the map. This faction takes no turns yet. A
// piece is placed in a random clearing next to one that the learner rules. If no clearing is suitable, nothing happens.
namespace tutorials {

// Puts a warrior in a clearing that the learner doesn't rule.
ActionPtr SkerraWarriorArrives(const Stage& stage);
// Puts a roost in a clearing, if possible in one that the learner doesn't rule.
ActionPtr SkerraRoostArrives(const Stage& stage);

bool NoSkerraWarriorIsLeft(const Stage& stage);
// Returns the first clearing with a warrior of the Skerra, or nullptr.
Entity* SkerraWarriorsClearing(const Stage& stage);

}  // namespace tutorials
