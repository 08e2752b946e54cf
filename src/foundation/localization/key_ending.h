#pragma once

#include <string>

#include "foundation/foundation.h"

namespace foundation::L {

// Texts may have several wordings: while an ending such as ".touch" is set, a key "menu.hint" says the text of
// "menu.hint.touch" where there is one. The localizer's version moves.
void SetKeyEnding(std::string ending);

}  // namespace foundation::L
