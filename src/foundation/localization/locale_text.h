#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/foundation.h"

namespace foundation {

// The keys and texts of a language's file, in its order, ready for ILocalizer::SetPairs. Each line is `key=text`.
// Spaces around either are dropped, keys are converted to lower case, and "\n" and "<br>" in a text become line breaks.
// A line without "=" is left out, and logged unless it is blank.
std::vector<std::pair<std::string, std::string>> ParseLocaleText(std::string_view file);

}  // namespace foundation
