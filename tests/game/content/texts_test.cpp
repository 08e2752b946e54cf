#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/content/factions.h"
#include "game/content/kavon_archetypes.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

// The English texts, as a translator finds them. Tests run somewhere within the checkout.
std::map<std::string, std::string> englishTexts() {
  std::filesystem::path folder = std::filesystem::current_path();
  while (!exists(folder / "content/Localization") && folder.has_relative_path()) folder = folder.parent_path();
  std::ifstream file(folder / "content/Localization/en_US.txt");
  EXPECT_TRUE(file) << "not found from " << std::filesystem::current_path();

  std::map<std::string, std::string> texts;
  for (std::string line; std::getline(file, line);) {
    if (line.empty()) continue;
    const std::size_t equals = line.find('=');
    EXPECT_NE(equals, line.npos) << line;
    const std::string key = line.substr(0, equals);
    EXPECT_EQ(key, LowerCase(key));
    EXPECT_TRUE(texts.emplace(key, line.substr(equals + 1)).second) << key << " stands twice";
  }
  return texts;
}

TEST(Texts, AreThereForAllContent) {
  const auto texts = englishTexts();
  auto expectText = [&](std::string_view key) {
    const auto found = texts.find(LowerCase(key));
    EXPECT_TRUE(found != texts.end() && !found->second.empty()) << key;
  };
  for (const auto& [id, piece] : KavonArchetypes::Instance().All()) {
    expectText(piece->GetAttributeValue(CoreAttributes::Name)->id);
    if (const auto text = piece->GetAttributeValue(KavonAttributes::GameText)) expectText(text->id);
  }
  for (Factions faction : EnumUtil::Values<Factions>()) {
    expectText("factionnames." + EnumUtil::ToString(faction));
    if (FactionUtils::ArchIDForFaction(faction)) expectText(AIPlayerName(faction));
  }
}

}  // namespace
}  // namespace game
