#pragma once

#include <string_view>

#include "runtime/scene.h"

namespace inspection {

// Whether the behavior of the exhibited objects runs. Most of it needs the client's services, or a match.
enum class Behaviour {
  // The whole file is loaded. Then, before any component awakes, animators and all components from outside `platform`
  // are removed, except those that arrange rectangles or look up texts.
  Removed,
  Running,
};

// Replaces all scenes with one that shows a single scene, template or picture of content/. A template is put on a
// canvas or in front of a camera, whichever it needs, and is visible even if its file hides it. Throws
// std::invalid_argument if there is no such file.
runtime::Scene& Exhibit(std::string_view path, Behaviour behaviour = Behaviour::Removed);

// Gives the localizer the English texts of content/.
void LoadEnglishTexts();

}  // namespace inspection
