/*
 * Loads content files for tests as whole strings and splits the English localization file into
 * pairs of key and text. EnglishTexts reads through ContentText, so both depend on its climb from
 * the working directory to the content folder. The pairs keep the order of the file and any
 * repeated keys.
 */
#include "game/english_texts.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

namespace game {

// Tests run somewhere within the checkout.
std::string ContentText(const std::string& path) {
  // The climb ends at the root, which has no relative path, so a run outside the checkout fails
  // the expectation below and yields an empty string.
  std::filesystem::path folder = std::filesystem::current_path();
  while (!exists(folder / "content/Localization") && folder.has_relative_path()) folder = folder.parent_path();
  std::ifstream file(folder / "content" / path);
  EXPECT_TRUE(file) << path << " not found from " << std::filesystem::current_path();
  return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<std::pair<std::string, std::string>> EnglishTexts() {
  std::istringstream file(ContentText("Localization/en_US.txt"));
  std::vector<std::pair<std::string, std::string>> texts;
  for (std::string line; std::getline(file, line);) {
    if (line.empty()) continue;
    // The first equals sign splits the line, so a text may contain more of them.
    const std::size_t equals = line.find('=');
    EXPECT_NE(equals, line.npos) << line;
    texts.emplace_back(line.substr(0, equals), line.substr(equals + 1));
  }
  return texts;
}

}  // namespace game
