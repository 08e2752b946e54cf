// Tests that every picture, sound and text exists that the catalog of cards, the code, the templates or the texts name.
// Names that are in no table are read from the sources.

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/locale_text.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/content/kavon_archetypes.h"
#include "platform/content/palette.h"
#include "platform/platform_test.h"
#include "platform/ui/image.h"

namespace platform {
namespace {

using Names = std::set<std::string>;
using testing::IsSupersetOf;

// Returns each piece of the text that is between `begin` and `end`.
std::vector<std::string> Between(std::string_view text, std::string_view begin, std::string_view end) {
  std::vector<std::string> pieces;
  // A piece whose end is missing is dropped and ends the search: "a[b]c[d" between "[" and "]"
  // gives only "b".
  for (std::size_t at = text.find(begin); at != text.npos; at = text.find(begin, at)) {
    at += begin.size();
    const std::size_t stop = text.find(end, at);
    if (stop == text.npos) break;
    pieces.emplace_back(text.substr(at, stop - at));
    // Going on behind the end matters when both marks are the same. With quotes, the closing one
    // would otherwise open the next piece, and the comma between two names would be returned as a
    // name.
    at = stop + end.size();
  }
  return pieces;
}

// Returns the texts in double quotes within those pieces of the text that are between `begin` and `end`.
Names QuotedBetween(std::string_view text, std::string_view begin, std::string_view end) {
  Names names;
  // Cuts out the pieces first and then the quoted texts in each. Empty texts are dropped and
  // duplicates merge in the set.
  for (const std::string& piece : Between(text, begin, end))
    for (std::string& name : Between(piece, "\"", "\""))
      if (!name.empty()) names.insert(std::move(name));
  return names;
}

// Compares names found in the sources and content of the checkout with the pictures, sounds and
// English texts there are. The sources are searched as plain text, so the search marks in the
// tests must match their spelling and spacing exactly.
class NamesTest : public testing::Test {
 protected:
  NamesTest() {
    // `keys` is a multiset so that a key given twice is still there twice.
    for (const auto& [key, text] : ParseLocaleText(english)) keys.insert(key);
  }

  // A file of the checkout, or all files of a kind below one of its folders.
  std::string Read(std::string_view file) const { return Content::ReadFile(content.Root() / ".." / file); }
  std::string ReadAll(std::string_view folder, std::string_view extension) const {
    std::string all;
    // The files are joined in no fixed order and with nothing between them, so a search must not
    // rely on either.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content.Root() / ".." / folder))
      if (entry.path().extension() == extension) all += Content::ReadFile(entry.path());
    return all;
  }

  void ExpectPicture(const std::string& path) { EXPECT_TRUE(content.Find<Picture>(path)) << "No picture " << path; }
  // The key is put in lower case before the lookup, so the case in which the code writes a name
  // does not matter.
  void ExpectText(const std::string& key) { EXPECT_TRUE(keys.contains(LowerCase(key))) << "No text " << key; }

  Platform app{{.headless = true, .paints = false}};
  Content& content = app.AllContent();
  // Needs `content`, and that needs `app`, so these three members must keep their order.
  const std::string english = Read("content/Localization/en_US.txt");
  std::multiset<std::string> keys;
};

// If two branches have changed the same line, the merged file may have both, and the later one wins unnoticed.
TEST_F(NamesTest, NoKeyHasTwoTexts) {
  for (const std::string& key : keys) EXPECT_EQ(keys.count(key), 1u) << key;
}

TEST_F(NamesTest, TheCatalogueHasItsPicturesAndTexts) {
  Names images;
  for (const auto& [id, archetype] : game::KavonArchetypes::Instance().All()) {
    // A card without a picture yields an empty name, which is erased again before the check.
    images.insert(archetype->GetAttributeValue(game::KavonAttributes::CardImage, ""));
    for (const auto& text : {archetype->GetAttributeValue(CoreAttributes::Name),
                             archetype->GetAttributeValue(game::KavonAttributes::GameText)})
      if (text) ExpectText(text->id);
  }
  images.erase("");
  // A few names that must be among them prove that the catalog was really read; with an empty set
  // the loop below would pass without checking anything.
  EXPECT_THAT(images, IsSupersetOf({"fox_ambush", "fox_quest_teagold", "Rallier", "Mender", "wendbot_easy"}));
  for (const std::string& image : images) ExpectPicture("art/cards/" + image);
}

TEST_F(NamesTest, AbilitiesHaveTheirSignsAndButtonsTheirWords) {
  // These are used through a card, or the button that undoes a step.
  const Names withoutButton = {"CardCraftAbility",        "TwindrawAbility",  "DusktrekAbility",    "DawnfightAbility",
                               "HitguardAbility",         "HandpeekAbility",  "HardstrikeAbility",  "BackblowAbility",
                               "LevymanAbility",          "LandtitheAbility", "PursesnatchAbility", "UndoAbility",
                               "ActivateDominanceAbility"};
  // "constexpr AbilityID UndoAbility{" yields "UndoAbility"; the brace has to follow the name
  // directly.
  const auto abilities = Between(Read("src/game/content/ability_ids.h"), "constexpr AbilityID ", "{");
  // Also fails if an exception above names an ability that no longer exists.
  EXPECT_THAT(abilities, IsSupersetOf(withoutButton));
  for (const std::string& ability : abilities) {
    // The picture is required before the exceptions are skipped, as they are excused only from the
    // texts.
    ExpectPicture("art/abilities/" + ability);
    if (withoutButton.contains(ability)) continue;
    ExpectText("hud.ability." + ability);
    ExpectText("tooltip.ability." + ability);
  }
}

TEST_F(NamesTest, TheIconsOfTheLogCanBeShownAndSpoken) {
  const Names icons = QuotedBetween(Read("src/game/rules/kavon_game_log.cpp"), "Icons[] = {", "};");
  EXPECT_THAT(icons, IsSupersetOf({"ostrel", "Wood", "Roost", "BaseFox", "birdicon", "torch"}));
  for (const std::string& icon : icons) {
    ExpectPicture("ui/icons/" + icon);
    ExpectText("icon." + icon);
    ExpectText("icon." + icon + ".many");
  }
}

TEST_F(NamesTest, TextsNameOnlyIconsAndColorsThatExist) {
  const auto icons = Between(english, "<sprite name=\"", "\""), colors = Between(english, "<color=", ">");
  // Without this, a changed way of writing the tags would leave nothing to check and pass.
  ASSERT_FALSE(icons.empty() || colors.empty());
  // A name that starts with a brace is a placeholder to be filled in later, so there is no picture
  // to look for yet.
  for (const std::string& icon : icons)
    if (!icon.starts_with('{')) ExpectPicture("ui/icons/" + icon);
  // A color that is given by number would not follow the palette.
  for (const std::string& color : colors) EXPECT_TRUE(!color.starts_with('#') && ParseColor(color)) << color;
}

TEST_F(NamesTest, PromptsAndLogLinesHaveTheirTexts) {
  // Lower case throughout, to match the families below and the keys.
  const std::string code = LowerCase(ReadAll("src", ".cpp") + ReadAll("src", ".h"));
  for (const std::string family : {"kavon.varne.", "log."}) {
    const auto rests = Between(code, '"' + family, "\"");
    EXPECT_FALSE(rests.empty()) << family;
    for (const std::string& rest : rests) {
      // For "log.draw.{0}" the stem is "log.draw."; a key without a placeholder is its own stem,
      // since find() then returns npos.
      const std::string key = family + rest, stem = key.substr(0, key.find('{'));
      // A key is incomplete if it has a placeholder or ends in a sign such as a dot, to which the
      // code adds the rest. One ending is an exception that its spelling does not show, and is
      // listed by name.
      const bool isCompletedLater = stem != key || !std::isalnum(key.back()) || key.ends_with("actionturmoil");
      if (!isCompletedLater) {
        ExpectText(key);
      } else {
        // The keys are sorted, so if one begins with the stem, the first key not less than the
        // stem does.
        const auto next = keys.lower_bound(stem);
        EXPECT_TRUE(next != keys.end() && next->starts_with(stem)) << "No text begins with " << stem;
      }
    }
  }
}

TEST_F(NamesTest, EverySoundIsInTheLibraryAndHasItsFiles) {
  const std::string library = Read("content/sound/library.json");
  // Names before "items" do not count as sounds. A comma must follow each name, as it ends the
  // piece.
  const Names known = QuotedBetween(library.substr(library.find("\"items\"")), "\"name\":", ",");
  // Every quoted text up to the closing brace is taken for a clip, so no other text may follow the
  // clip in its object.
  for (const std::string& clip : QuotedBetween(library, "\"clip\":", "}"))
    EXPECT_FALSE(content.File("sound/" + clip, {".ogg"}).empty()) << "No file for " << clip;

  const std::string code = ReadAll("src/client", ".cpp"), templates = ReadAll("content", ".json");
  Names music;
  for (const std::string& channels : Between(templates, "\"channels\":", "}}"))
    music.merge(QuotedBetween(channels, "[", "]"));
  Names controls;
  // Matches each member whose name ends in "Sound", with one space after the colon. An empty value
  // is kept here, unlike in QuotedBetween, and fails below as an unknown sound.
  for (const std::string& sound : Between(templates, "Sound\": \"", "\"")) controls.insert(sound);
  for (const Names& named :
       {QuotedBetween(code, "PlayTableSound(", ")"), QuotedBetween(code, "AudioUtil::Play(", ";"),
        QuotedBetween(Read("src/client/match/effects/table_sounds.cpp"), "return ", ";"), music, controls}) {
    // Each of the five sources has to yield a name, or a renamed function or member would silently
    // end its check.
    EXPECT_FALSE(named.empty());
    for (const std::string& sound : named) EXPECT_TRUE(known.contains(sound)) << "No sound " << sound;
  }
}

}  // namespace
}  // namespace platform
