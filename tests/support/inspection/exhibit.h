#pragma once

#include <string_view>

#include "runtime/scene.h"

namespace inspection {

// Whether the behaviour of what is exhibited runs. Most of it needs the client's services, or a match.
enum class Behaviour {
  // The file is read whole. Then, before anything awakes, animators and the program's own components are taken out, but
  // for those that arrange rectangles or look up texts.
  Removed,
  Running,
};

// Has a scene that shows one scene, template or picture of content/ take the place of all others. A template stands on
// a canvas or before a camera, whichever it needs, and shows even if its file hides it. Throws std::invalid_argument
// when there is no such file.
runtime::Scene& Exhibit(std::string_view path, Behaviour behaviour = Behaviour::Removed);

// Gives the localizer the English texts of content/.
void LoadEnglishTexts();

}  // namespace inspection
