/*
 * Checks the English texts against the content: keys must be lower case and unique, and each
 * archetype and faction must find a text that isn't empty.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/content/factions.h"
#include "game/content/kavon_archetypes.h"
#include "game/english_texts.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

TEST(Texts, AreThereForAllContent) {
  std::map<std::string, std::string> texts;
  for (const auto& [key, text] : EnglishTexts()) {
    EXPECT_EQ(key, LowerCase(key));
    // The emplace fails on a key that is already there, which is how duplicates show up.
    EXPECT_TRUE(texts.emplace(key, text).second) << key << " stands twice";
  }
  auto expectText = [&](std::string_view key) {
    // Content ids may contain capitals, so they are lowered to match the stored keys.
    const auto found = texts.find(LowerCase(key));
    EXPECT_TRUE(found != texts.end() && !found->second.empty()) << key;
  };
  for (const auto& [id, piece] : KavonArchetypes::Instance().All()) {
    expectText(piece->GetAttributeValue(CoreAttributes::Name)->id);
    // The game text is optional, whereas the name above is read without a check and must be there.
    if (const auto text = piece->GetAttributeValue(KavonAttributes::GameText)) expectText(text->id);
  }
  for (Factions faction : EnumUtil::Values<Factions>()) {
    expectText("factionnames." + EnumUtil::ToString(faction));
    // Only factions with an archetype need a name for their computer player.
    if (FactionUtils::ArchIDForFaction(faction)) expectText(AIPlayerName(faction));
  }
}

}  // namespace
}  // namespace game
