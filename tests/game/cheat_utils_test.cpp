/*
 * Checks how typed cheat lines are turned into changes of a match. The first three tests cover the
 * lookups of players, zones and tokens by part of a name; the last feeds whole lines to ReadCheat
 * and runs the resulting action on the cheats thread. An unknown player or token gives null, while
 * an unknown zone or an unusable line throws std::invalid_argument.
 */
#include "game/cheat_utils.h"

#include "game/content/archetype_ids.h"
#include "game/kavon_match_test.h"

namespace game {
namespace {

using enum Factions;

class Cheats : public KavonMatchTest {
 protected:
  Cheats() { Begin({OstrelBryx, FenlowAlliance, Wendrik, SecondWendrik, EbblingCompany}); }
};

TEST_F(Cheats, FindPlayersByAPartOfTheirFaction) {
  // Case is ignored and the first match in seat order wins: "WENDRIK" also fits SecondWendrik,
  // which sits later, and "e" fits several names but gives the first seat.
  const std::pair<const char*, Factions> cases[] = {
      {"WENDRIK", Wendrik}, {"second", SecondWendrik}, {"ebb", EbblingCompany}, {"e", OstrelBryx}, {"", OstrelBryx}};
  for (const auto& [text, faction] : cases) {
    EXPECT_EQ(CheatUtils::GetPlayerForFactionString(*match, text), &Player(faction)) << text;
  }
  // The name fits a faction, but one without a seat in this match, which counts as not found.
  EXPECT_EQ(CheatUtils::GetPlayerForFactionString(*match, "cult"), nullptr) << "It doesn't play";
  EXPECT_EQ(CheatUtils::GetPlayerForFactionString(*match, "nobody"), nullptr);
}

TEST_F(Cheats, FindZones) {
  KavonPlayerEntity& player = Player(FenlowAlliance);
  Entity& supporters = Create<KavonPlayArea>(*match, EntityNames::Supporters, &player);
  EXPECT_EQ(&CheatUtils::GetZoneForString(player, "Support"), &supporters);
  EXPECT_EQ(&CheatUtils::GetZoneForString(player, "persist"), player.persistentArea);
  // The deck is the shared one of the playmat, whichever player is asked about.
  EXPECT_EQ(&CheatUtils::GetZoneForString(player, "deck"), match->playmat->deck);
  EXPECT_EQ(&CheatUtils::GetZoneForString(player, "hand"), player.hand);
  EXPECT_THROW(CheatUtils::GetZoneForString(player, "movedecree"), std::invalid_argument);
}

TEST_F(Cheats, FindTokens) {
  const auto token = [&](Factions faction, Suits suit) {
    KavonEntity& token = Place(faction, PieceTypes::Token, *Player(faction).tokensArea);
    token.SetAttribute(KavonAttributes::Suit, suit);
    return &token;
  };
  Entity* rabbitPost = token(EbblingCompany, Suits::Rabbit);
  Entity* foxPost = token(EbblingCompany, Suits::Fox);
  Entity* wood = token(OstrelBryx, Suits::Invalid);
  Entity& keep = Player(OstrelBryx).CreatePiece(Node(3), EntityNames::Keep);
  // Without a suit the first fitting token is returned, here the rabbit one that was placed
  // earlier; with a suit, a token of another suit is passed over.
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "tradepost"), rabbitPost);
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "Trade", Suits::Fox), foxPost);
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "trade", Suits::Mouse), nullptr);
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "wood"), wood);
  // Tokens on the board are found as well as those in a player's token area.
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "keep"), &keep);
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "sympathy"), nullptr);
  EXPECT_EQ(CheatUtils::GetTokenForString(*match, "gold"), nullptr);
}

TEST_F(Cheats, ChangeTheMatch) {
  const auto type = [&](std::string_view line) {
    match->Run(MatchThread::Cheats, CheatUtils::ReadCheat(*match, line));
  };
  // A reference to the live list, so its size and cards follow each cheat typed below.
  const std::vector<Entity*>& hand = Player(FenlowAlliance).hand->Children();
  type("card fenlow hand ambushfox");
  type("card fenlow hand DominanceBird");
  ASSERT_EQ(hand.size(), 2u);
  EXPECT_EQ(ArchID(*hand.front()), archetypes::AmbushFox);
  EXPECT_EQ(PieceType(*hand.front()), PieceTypes::Card);
  EXPECT_EQ(ArchID(*hand.back()), archetypes::DominanceBird);
  // Dropping takes the front card, so the ambush card added first goes and the dominance card
  // stays.
  type("drop fenlow hand");
  ASSERT_EQ(hand.size(), 1u);
  EXPECT_EQ(ArchID(*hand.front()), archetypes::DominanceBird);

  Entity& wood = Place(OstrelBryx, PieceTypes::Token, *Player(OstrelBryx).tokensArea);
  type("token wood 4");
  EXPECT_EQ(wood.Parent(), &Node(4));

  // Covers missing words, an unknown card, a faction without a seat, a clearing number out of
  // range, an empty hand and an unknown command. ReadCheat throws while reading, before there is
  // an action to run.
  for (const char* line : {"", "card", "card fenlow hand", "card fenlow hand unicorn", "card cult hand ambushfox",
                           "token wood 44", "token wood", "drop wendrik hand", "win"}) {
    EXPECT_THROW(CheatUtils::ReadCheat(*match, line), std::invalid_argument) << line;
  }
}

}  // namespace
}  // namespace game
