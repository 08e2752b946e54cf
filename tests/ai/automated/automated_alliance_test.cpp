/*
 * Plays single phases of the automated alliance on a prepared board and compares the sympathy,
 * bases, warriors and points that come out. The first tests and the last one run tables of cases,
 * each on a fresh match. Those in between deal with interruptions: a match reloaded at a question,
 * an undo, pieces falling together and a win in the middle of an action. There the order matters,
 * since the board and points must be ready before the turn is started and the questions answered
 * in the sequence they come.
 */
#include "ai/automated/script_test.h"
#include "game/factions/skerra/skerra_action.h"
#include "game/factions/tickwell/automated_alliance_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/vessa/vessa_turn.h"
#include "game/rules/ability_triggers.h"

namespace ai {
namespace {

class AutomatedAllianceScript : public ScriptTest<AutomatedAlliancePlayer, Factions::AutomatedAlliance> {
 protected:
  void PutSympathy(const std::vector<int>& clearings) {
    for (int clearing : clearings) PutToken(AutomatedAlliance, TokenTypes::Sympathy, Node(clearing));
  }
  std::vector<int> Sympathy() { return Clearings(Bot().GetActiveTokens(TokenTypes::Sympathy)); }
  std::vector<int> Bases() { return Clearings(Bot().GetActiveBuildings(BuildingTypes::Base)); }
};

TEST_F(AutomatedAllianceScript, SpreadsNextToItsSympathyToTheFewestWarriorsElseAnywhereToTheFewestPieces) {
  const struct {
    std::vector<int> before;
    Suits order;
    std::vector<int> after;
  } cases[] = {
      {{}, Mouse, {2}},      // buildings are no warriors, so the lowest number decides
      {{5}, Mouse, {4, 5}},  // 9 has a warrior
      {{5}, Bird, {5, 11}},  // of any suit
      {{4}, Mouse, {4, 8}},  // no mouse clearing is next to it; 0 and 2 hold a building
  };
  for (const auto& [before, order, after] : cases) {
    StartBare({});
    // Daylight can raise a base as well as spread, as the bird order shows in the revolt test.
    // Without buildings in the supply, only the spreading is left to observe.
    Empty(*Bot().buildingsArea);
    PutSympathy(before);
    Put(OstrelBryx, {{9, 1}});
    for (int clearing : {0, 2}) PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(clearing));
    SetOrder(order);
    Daylight();
    EXPECT_EQ(Sympathy(), after);
  }
}

// The five points are the total after both phases. The trait adds a spread in the evening, so a
// second payment for failing there would show up in this sum.
TEST_F(AutomatedAllianceScript, ScoresFiveWhenItCannotSpread) {
  StartBare({.traits = {AutomatedAllianceEveningSpread}});
  Empty(*Bot().tokensArea);
  SetOrder(Fox);
  Daylight();
  Evening();
  EXPECT_EQ(Points(AutomatedAlliance), 5);
}

// A revolt takes place within the suit of the order: for Fox it is clearing 7 with three warriors,
// although 9 holds four. When pitied, it gains two sympathy from three or four tokens, but only
// one from five. A bird order brings pity in birdsong and the revolt in daylight, and then
// clearing 9 with its four warriors is chosen.
TEST_F(AutomatedAllianceScript, RevoltsAgainstTheMostPiecesOrElseIsPitied) {
  const struct {
    std::vector<int> sympathy;
    Suits order;
    std::vector<int> basesAfterBirdsong;
    std::size_t sympathyAfterBirdsong;
    std::vector<int> basesAfterDaylight;
  } cases[] = {
      {{0, 7, 9}, Fox, {7}, 3, {7}},
      {{0, 7, 9, 10}, Rabbit, {}, 6, {}},
      {{0, 2, 7, 9, 10}, Rabbit, {}, 6, {}},
      {{0, 7, 9}, Bird, {}, 5, {9}},
  };
  for (const auto& [sympathy, order, early, spread, late] : cases) {
    StartBare({});
    PutSympathy(sympathy);
    Put(OstrelBryx, {{0, 1}, {7, 3}, {9, 4}});
    Birdsong(order);
    EXPECT_EQ(Bases(), early);
    EXPECT_EQ(Sympathy().size(), spread);
    Daylight();
    EXPECT_EQ(Bases(), late);
  }
}

TEST_F(AutomatedAllianceScript, AMatchLeftInARevoltNeitherRevoltsAgainNorIsPitied) {
  StartBare({.others = {Wendrik}});
  // The result is dereferenced without a check for the end, so the pawn has to be standing on one
  // of the board's nodes when the match starts.
  Entity& forest =
      **std::ranges::find_if(match->playmat->board->nodes, [](Entity* node) { return node->GetChild("Wendrik"); });
  forest.GetChild("Wendrik")->MoveTo(Node(0));
  PutSympathy({0});
  // The revolt in clearing 0 hits the pawn there, which leads to the question for Wendrik. Leaving
  // at that point is the risky moment, because the base stands already while the rest of the phase
  // is still to come.
  Birdsong(Fox);
  ASSERT_EQ(Asked(), Wendrik);
  Reload();
  AnswerByDefault();
  EXPECT_EQ(Logged("Log.Wendrik.item.damage.gen"), 1);
  EXPECT_EQ(Logged("log.public.pity"), 0);
  EXPECT_EQ(Sympathy().size(), 2u) << "one more in daylight";
}

// Base and token leave the board in a single removal, and the token has its price whichever of
// them is handled first. The card leaving the hand of OstrelBryx shows that it was paid.
TEST_F(AutomatedAllianceScript, SympathyThatFallsTogetherWithItsBaseHasItsPriceInEitherOrder) {
  for (const bool baseFirst : {true, false}) {
    StartBare({});
    std::vector<Entity*> pieces = {&PutBuilding(AutomatedAlliance, BuildingTypes::Base, Node(0)),
                                   &PutToken(AutomatedAlliance, TokenTypes::Sympathy, Node(0))};
    if (!baseFirst) std::ranges::reverse(pieces);
    Entity& card = *SetHand(OstrelBryx, {AmbushFox}).front();
    JumpTo(OstrelBryx, Checkpoints::Daylight);
    Run(Bot().RemoveThesePieces(pieces, Player(OstrelBryx), false, true, nullptr));
    // What follows a removal is run as a step of its own, so the card is looked at only after both
    // have finished.
    Run(AbilityTriggerUtils::PostRemoveAbilityTriggers(Player(OstrelBryx)));
    EXPECT_NE(card.Parent(), Player(OstrelBryx).hand);
    EXPECT_TRUE(AbilityTriggerUtils::RemoveAbilityCanUndo(Player(OstrelBryx)));
  }
}

TEST_F(AutomatedAllianceScript, ABaseThatTheCultHasSanctifiedComesBackWithItsSympathy) {
  StartBare({.others = {VessaCult}});
  PutSympathy({0});
  Entity& base = PutBuilding(AutomatedAlliance, BuildingTypes::Base, Node(0));
  // Taken before the ability is used and compared as a whole afterwards. Undo must therefore bring
  // back the same entities in the same order, not merely pieces of the same kind.
  const std::vector<Entity*> pieces = Node(0).Children();
  auto& cult = dynamic_cast<VessaCultPlayer&>(Player(VessaCult));
  // The marker gets the suit of clearing 0, where the base to be sanctified stands.
  cult.OutcastMarker()->SetAttribute(KavonAttributes::Suit, Fox);
  PutWarriors(VessaCult, 3, *cult.acolytes);
  JumpTo(VessaCult, VessaCheckpoints::Conspiracies);
  Use(abilities::CultSanctifyAbility, {&base});
  EXPECT_THAT(Sympathy(), IsEmpty());
  Undo();
  EXPECT_EQ(Node(0).Children(), pieces);
}

// The supply is no clearing, so the noted place leads nowhere. The triggers have to get past it
// and leave undoing possible.
TEST_F(AutomatedAllianceScript, AnOutrageThatAnOlderSaveNotedInTheSupplyIsForgotten) {
  StartBare({});
  Player(OstrelBryx).SetAttribute(KavonAttributes::OutrageLocation, Bot().tokensArea->entityID);
  Run(AbilityTriggerUtils::PostRemoveAbilityTriggers(Player(OstrelBryx)));
  EXPECT_TRUE(AbilityTriggerUtils::RemoveAbilityCanUndo(Player(OstrelBryx)));
}

// In the move case the troop walks from 8 into the sympathy in 7, and the outrage gives the
// alliance its last point. In the battle case the sympathy is struck in 8 itself, and
// SkerraDynasties has won before the outrage can matter.
TEST_F(AutomatedAllianceScript, AnOutrageMayWinAndThenNothingMoreIsAskedButTakesNoWinAway) {
  const struct {
    DecreeTypes column;
    Factions winner;
  } cases[] = {{DecreeTypes::Move, AutomatedAlliance}, {DecreeTypes::Battle, SkerraDynasties}};
  for (const auto& [column, winner] : cases) {
    StartBare({.others = {SkerraDynasties}});
    auto& skerra = *match->GetPlayerOfType<SkerraDynastiesPlayer>();
    // Taking the viziers out leaves only the cards put next to be resolved.
    for (Entity* vizier : {skerra.vizierOne, skerra.vizierTwo}) vizier->MoveTo(skerra);
    Entity& card = PutCard(AmbushBird, *skerra.DecreePileForDecreeType(column));
    // A card that is still unresolved when the match ends, so a turn that went on would have
    // something more to ask.
    PutCard(AmbushBird, *skerra.battleDecree);
    Put(SkerraDynasties, {{8, 1}});
    Entity& sympathy = PutToken(AutomatedAlliance, TokenTypes::Sympathy, Node(column == DecreeTypes::Move ? 7 : 8));
    // Both stand one point short, so whoever scores first decides the winner.
    for (Factions faction : {SkerraDynasties, AutomatedAlliance}) SetPoints(faction, 29);

    JumpTo(SkerraDynasties, SkerraCheckpoints::DecreeActivations);
    Choose(column == DecreeTypes::Move ? *Offered().front() : sympathy, {&card});
    if (column == DecreeTypes::Move) Choose(Node(7));
    EXPECT_TRUE(IsOver()) << Prompt();
    EXPECT_EQ(match->Winner(), Player(winner).accountID);
  }
}

TEST_F(AutomatedAllianceScript, AfterAnOutrageThatWinsNobodyChoosesWhichFundsAreLost) {
  StartBare({.others = {OstrelBryx, EbblingCompany}});
  for (int index : {0, 5, 7}) PutBuilding(OstrelBryx, BuildingTypes::Workshop, Node(index));
  PutSympathy({0});
  PutToken(EbblingCompany, TokenTypes::TradePost, Node(0));
  // Two warriors from each of two owners make the loss of funds a real choice, which would bring
  // up a question if the win did not come first.
  for (Factions payer : {OstrelBryx, EbblingCompany})
    PutWarriors(payer, 2, *Player(EbblingCompany).GetChild(EntityNames::Funds));
  SetPoints(AutomatedAlliance, 29);
  const Entity& card = PutCard(FoxSweepFox, *Player(OstrelBryx).hand);

  JumpTo(OstrelBryx, Checkpoints::Daylight);
  Use(card);
  EXPECT_TRUE(IsOver()) << Prompt();
}

// Under both orders the base ends up in clearing 0, where two others are hit: Wendrik is asked
// first, then EbblingCompany. The match is left at the second question, so the first answer has to
// be remembered too.
TEST_F(AutomatedAllianceScript, AMatchLeftAtWhatFollowsARevoltDoesNotRevoltAgain) {
  for (Suits order : {Fox, Bird}) {
    SCOPED_TRACE(EnumUtil::ToString(order));
    StartBare({.others = {Wendrik, EbblingCompany}});
    for (KavonBoardNode* node : match->playmat->board->nodes) {
      if (Entity* pawn = node->GetChild("Wendrik")) pawn->MoveTo(Node(0));
    }
    PutSympathy({0, 9});
    PutToken(EbblingCompany, TokenTypes::TradePost, Node(0));
    Entity& funds = *Player(EbblingCompany).GetChild(EntityNames::Funds);
    for (Factions owner : {EbblingCompany, AutomatedAlliance}) PutWarriors(owner, 2, funds);
    SetDeck({order});
    JumpTo(AutomatedAlliance, Checkpoints::Birdsong);
    ASSERT_EQ(Asked(), Wendrik);
    AnswerByDefault();
    ASSERT_EQ(Asked(), EbblingCompany);
    // Kept as clearing numbers, so the comparison does not hang on entities from before the
    // reload.
    const std::vector<int> sympathy = Sympathy();
    Reload();
    EXPECT_EQ(Asked(), EbblingCompany);
    EXPECT_EQ(Sympathy(), sympathy);
    EXPECT_THAT(Bases(), ElementsAre(0));
  }
}

// The warriors needed to organize are 4, 3, 2 and 2 from the easiest level to the hardest.
// Organizing comes before recruiting: on Easy 3 warriors become 3 + 1 = 4 and stay, whereas 4 all
// leave and the one recruit remains. The four in clearing 10 stay put, as no base stands there.
// With the trait, sympathy spreads without any warriors and without points.
TEST_F(AutomatedAllianceScript, OrganizesByItsLevelAndRecruitsAtEachBase) {
  const struct {
    Table table;
    int warriors;
    int warriorsAfter;
    std::size_t sympathy;
    int points;
  } cases[] = {
      {{AutomatedAllianceEasy}, 3, 4, 1, 0},        {{AutomatedAllianceEasy}, 4, 1, 2, 1},
      {{AutomatedAllianceNormal}, 2, 3, 1, 0},      {{AutomatedAllianceNormal}, 3, 1, 2, 1},
      {{AutomatedAllianceChallenging}, 1, 2, 1, 0}, {{AutomatedAllianceChallenging}, 2, 1, 2, 1},
      {{AutomatedAllianceNightmare}, 2, 1, 2, 2},   {{.traits = {AutomatedAllianceEveningSpread}}, 0, 1, 2, 0},
  };
  for (const auto& [table, warriors, warriorsAfter, sympathy, points] : cases) {
    StartBare(table);
    PutSympathy({0});
    for (int clearing : {0, 9}) PutBuilding(AutomatedAlliance, BuildingTypes::Base, Node(clearing));
    Put(AutomatedAlliance, {{0, warriors}, {10, 4}});
    SetOrder(Rabbit);
    Evening();
    EXPECT_THAT(Army(), ElementsAre(Pair(0, warriorsAfter), Pair(9, 1), Pair(10, 4)));
    EXPECT_EQ(Sympathy().size(), sympathy);
    EXPECT_EQ(Points(AutomatedAlliance), points);
  }
}

}  // namespace
}  // namespace ai
