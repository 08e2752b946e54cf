#pragma once

#include <string>
#include <vector>

#include "runtime/scene_object.h"

namespace inspection {

// Returns what no player should see on this object and the active ones below it, one line for each flaw, which names
// the object:
//
// - a label that spills out of its box, or has to break a word;
// - a label that shows a localization key, a placeholder such as {0}, or a formatting tag;
// - a picture that stands in for a missing one.
//
// Objects that a CanvasGroup has faded out don't count. Call this between two frames, when layouts have been arranged.
std::vector<std::string> FlawsBelow(const runtime::SceneObject& object);

// Like FlawsBelow(), but for all loaded scenes, and for objects that outlive their scene.
std::vector<std::string> FlawsOnScreen();

}  // namespace inspection
