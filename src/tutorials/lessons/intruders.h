#pragma once

#include "tutorials/script/stage.h"

// How the first lesson sends the Skerra in, who don't play yet. They come to a clearing next to one that the learner
// rules; chance picks which. Where none suits, nobody comes.
namespace tutorials {

// Only where the learner doesn't rule.
ActionPtr SkerraWarriorArrives(const Stage& stage);
// Where the learner rules, if there is no other free slot.
ActionPtr SkerraRoostArrives(const Stage& stage);

bool NoSkerraWarriorIsLeft(const Stage& stage);
// The first clearing with one of their warriors, or none.
Entity* SkerraWarriorsClearing(const Stage& stage);

}  // namespace tutorials
