#pragma once

#include <string>

#include "foundation/foundation.h"

namespace foundation::L {

// Texts may have several wordings. While an ending such as ".touch" is set, the key "menu.hint" stands for the text of
// "menu.hint.touch", if there is one. Setting an ending changes the localizer's version.
void SetKeyEnding(std::string ending);

}  // namespace foundation::L
