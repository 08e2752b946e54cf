#include "game/english_texts.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace game {

// Tests run somewhere within the checkout.
std::vector<std::pair<std::string, std::string>> EnglishTexts() {
  std::filesystem::path folder = std::filesystem::current_path();
  while (!exists(folder / "content/Localization") && folder.has_relative_path()) folder = folder.parent_path();
  std::ifstream file(folder / "content/Localization/en_US.txt");
  EXPECT_TRUE(file) << "not found from " << std::filesystem::current_path();

  std::vector<std::pair<std::string, std::string>> texts;
  for (std::string line; std::getline(file, line);) {
    if (line.empty()) continue;
    const std::size_t equals = line.find('=');
    EXPECT_NE(equals, line.npos) << line;
    texts.emplace_back(line.substr(0, equals), line.substr(equals + 1));
  }
  return texts;
}

}  // namespace game
