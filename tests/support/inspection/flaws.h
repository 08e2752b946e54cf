#pragma once

#include <string>
#include <vector>

#include "runtime/scene_object.h"

namespace inspection {

// What no player should see, on this object and the active ones below it, each as a line that names the object:
//
// - a label that spills out of its box, or has to break a word;
// - a localization key, a place such as {0}, or a tag that a label shows as it is;
// - a picture that stands in for a missing one.
//
// What a group has faded out doesn't count. Layouts must have been arranged: ask between two frames.
std::vector<std::string> FlawsBelow(const runtime::SceneObject& object);

// The same for all loaded scenes, and what outlives them.
std::vector<std::string> FlawsOnScreen();

}  // namespace inspection
