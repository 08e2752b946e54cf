#pragma once

#include <string>
#include <utility>
#include <vector>

namespace game {

// A file of content/, whole.
std::string ContentText(const std::string& path);

// The English texts by their keys, as translators find them.
std::vector<std::pair<std::string, std::string>> EnglishTexts();

}  // namespace game
