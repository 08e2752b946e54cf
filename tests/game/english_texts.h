#pragma once

#include <string>
#include <utility>
#include <vector>

namespace game {

// The English texts by their keys, as translators find them.
std::vector<std::pair<std::string, std::string>> EnglishTexts();

}  // namespace game
