/*
 * Builds log lines with KavonGameLog's chained methods and reads back the placeholder values they
 * leave in the LogText attribute. Values are either localization keys or finished texts such as
 * sprite tags, and Var hides that difference from the tests. The last test asks the localizer
 * whether the keys have a text, so a new enum value without one shows up here.
 */
#include "game/rules/kavon_game_log.h"

#include "engine/tc_attributes.h"
#include "foundation/localization/localizer.h"
#include "game/rules/rules_test.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

class GameLogTest : public RulesTest {
 protected:
  // Pieces of factions without a seat here, such as OstrelBryx, can still be placed, so the icon
  // cases are not limited to these three.
  GameLogTest() { Begin({Factions::Wendrik, Factions::Wendbot, Factions::FenlowAlliance}); }

  // Returns the value of a placeholder: a key, or a text that is shown as it is.
  static std::string Var(const KavonGameLog& line, std::string_view placeholder) {
    // Keys are kept in stringMap and literal texts in varMap. A placeholder found in neither gives
    // "missing", so a comparison fails readably instead of following a null pointer.
    const TextVariables& variables = line.GetAttributeValue(TCAttributes::LogText)->textVars;
    if (const std::string* key = variables.stringMap.Find(placeholder)) return *key;
    const Value* shown = variables.varMap.Find(placeholder);
    return shown ? *shown->As<std::string>() : "missing";
  }
};

TEST_F(GameLogTest, NamesAWandererWithTheCharacter) {
  RulesSeat& wanderer = Seat(Factions::Wendrik);
  wanderer.SetAttribute(KavonAttributes::WendrikCharacter, WendrikCharacters::Mender);
  const Entity& pawn = Place(Factions::Wendrik, PieceTypes::Pawn, Node(0));

  // The first faction comes from a piece and the second from a seat, and both lead to the same
  // character. The second one fills placeholders ending in 2, and its faction key carries the same
  // suffix.
  const KavonGameLog line = KavonGameLog("x").WithFaction(pawn).WithFaction2(wanderer);
  EXPECT_EQ(Var(line, "[faction name]"), "wendrikWithColorAndCharacter");
  EXPECT_EQ(Var(line, "[faction name 2]"), "wendrikWithColorAndCharacter2");
  EXPECT_EQ(Var(line, "[character name]"), "vorn.wendrik.mender");
  EXPECT_EQ(Var(line, "[character name 2]"), "vorn.wendrik.mender");
  EXPECT_EQ(Var(KavonGameLog("x").WithWendrikFactionAndCharacterSeparate(pawn), "[faction name]"), "wendrikWithColor");

  // Only a wanderer that a player plays has a character.
  const KavonGameLog bot = KavonGameLog("x").WithFaction(Factions::Wendbot, *match);
  EXPECT_EQ(Var(bot, "[faction name]"), "wendbotWithColor");
  // An empty text differs from "missing": the placeholder is filled even when there is no
  // character to name.
  EXPECT_EQ(Var(bot, "[character name]"), "");
}

TEST_F(GameLogTest, ShowsPiecesAsIcons) {
  KavonEntity& base = PlaceBuilding(Factions::FenlowAlliance, BuildingTypes::Base, Node(0));
  base.SetAttribute(KavonAttributes::Suit, Suits::Mouse);
  KavonEntity& birdBase = PlaceBuilding(Factions::FenlowAlliance, BuildingTypes::Base, Node(0));
  birdBase.SetAttribute(KavonAttributes::Suit, Suits::Bird);
  // An empty string means that the piece has no icon. The suit matters for a base: Mouse gives
  // BaseMouse, while Bird gives nothing, although Bird has a suit icon of its own further down.
  const std::vector<std::pair<Entity*, std::string>> cases = {
      {&Place(Factions::Wendbot, PieceTypes::Warrior, Node(0)), R"(<sprite name="botwendrik">)"},
      {&Place(Factions::DunmereDuchy, PieceTypes::Warrior, Node(0)), ""},
      {&Place(Factions::Wendrik, PieceTypes::Pawn, Node(0)), ""},
      {&PlaceToken(Factions::OstrelBryx, TokenTypes::Keep, Node(0)), R"(<sprite name="KeepToken">)"},
      {&PlaceBuilding(Factions::SkerraDynasties, BuildingTypes::Roost, Node(0)), R"(<sprite name="Roost">)"},
      {&PlaceBuilding(Factions::Invalid, BuildingTypes::Ruin, Node(0)), ""},
      {&base, R"(<sprite name="BaseMouse">)"},
      {&birdBase, ""},
  };
  for (const auto& [piece, icon] : cases) EXPECT_EQ(LogBuilder::GetPiece(*piece), icon);

  // Icons are joined in list order with no separator between them.
  EXPECT_EQ(Var(KavonGameLog("x").WithPieceList({cases[0].first, &base}), "[piece list]"),
            R"(<sprite name="botwendrik"><sprite name="BaseMouse">)");
  EXPECT_EQ(Var(KavonGameLog("x").WithSuit(Suits::Bird), "[suit icon]"), R"(<sprite name="birdicon">)");
}

TEST_F(GameLogTest, FallsBackToTheFirstOfItsKind) {
  // Ruin has no building name of its own and gets the sawmill's. In the same way the Fox column
  // gets the text of the move column, while Build keeps its own.
  EXPECT_EQ(Var(KavonGameLog("x").WithBuildingName(BuildingTypes::Ruin), "[building name]"),
            "prompts.ostrelbuild.sawmill");
  EXPECT_EQ(Var(KavonGameLog("x").WithDecreeName("[column]", DecreeTypes::Fox), "[column]"),
            "playerinfo.skerradynasties.decree.move");
  EXPECT_EQ(Var(KavonGameLog("x").WithDecreeName("[column]", DecreeTypes::Build), "[column]"),
            "playerinfo.skerradynasties.decree.build");
}

TEST_F(GameLogTest, HasATextForEachOfItsWords) {
  for (Factions faction : FactionUtils::ReleasedFactions) {
    for (bool withCharacter : {false, true}) {
      EXPECT_TRUE(L::Has(LogBuilder::GetFactionString(faction, 1, withCharacter))) << EnumUtil::ToString(faction);
      EXPECT_TRUE(L::Has(LogBuilder::GetFactionString(faction, 2, withCharacter))) << EnumUtil::ToString(faction);
    }
  }
  for (BuildingTypes type : EnumUtil::Values<BuildingTypes>()) EXPECT_TRUE(L::Has(LogBuilder::GetBuildingString(type)));
  for (DecreeTypes column : EnumUtil::Values<DecreeTypes>()) {
    // Goes through Var, so a column that falls back is checked with the key it falls back to.
    EXPECT_TRUE(L::Has(Var(KavonGameLog("x").WithDecreeName("[column]", column), "[column]")));
  }
}

}  // namespace
}  // namespace game
