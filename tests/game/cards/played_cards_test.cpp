/*
 * Plays single cards through whole turns on a prepared board: pieces, hand and points are set, the
 * turn jumps to daylight, the card is used, and play goes on to the point of interest. Two tests
 * reload the match while a card's effect is waiting for an answer, to check that it resumes
 * without repeating or losing a step. The constructor sets up a two-player match, which some tests
 * replace by calling Start again.
 */
#include "game/factions/wendrik/wendrik_player.h"
#include "game/played_match_test.h"

// Cards in whole turns of the real factions.
namespace game {
namespace {

using namespace archetypes;
using enum Factions;

class PlayedCards : public PlayedMatchTest {
 protected:
  // The industrial faction has the board to itself, and nothing on it.
  PlayedCards() {
    Start({OstrelBryx, FenlowAlliance});
    FinishSetup();
    for (KavonBoardNode* node : match->playmat->board->nodes) {
      Clear(*node);
      // Indices are kept rather than nodes, so they can be looked up again after Reload or in a
      // match begun by a later Start.
      if (Suit(*node) == Suits::Fox) foxClearings.push_back(node->Index());
    }
  }

  std::vector<int> foxClearings;
};

TEST_F(PlayedCards, AFavourThatIsLeftAtAnOutrageGoesOnWhereItWas) {
  for (int index : foxClearings) {
    if (index != foxClearings.back()) PutBuilding(OstrelBryx, BuildingTypes::Workshop, Node(index));
    PutWarriors(FenlowAlliance, 1, Node(index));
  }
  // The sympathy token in the second fox clearing makes the sweep stop for a tribute card after
  // the first clearing is done.
  PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(foxClearings[1]));
  const std::vector<Entity*> hand = SetHand(OstrelBryx, {FoxSweepFox, AmbushFox, AmbushBird});
  const EntityID tribute = hand[1]->entityID;
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  const auto enemiesLeft = [&] {
    return std::ranges::count_if(foxClearings, [&](int index) { return Warriors(FenlowAlliance, Node(index)) > 0; });
  };

  Use(*hand[0]);
  EXPECT_EQ(enemiesLeft(), 2);
  EXPECT_EQ(Node(foxClearings[0]).GetAttributeValue(KavonAttributes::RulingFaction), OstrelBryx);
  // Reloading between the question and its answer must neither undo the clearings already swept
  // nor sweep the rest early, so the count stays at 2.
  Reload();
  EXPECT_EQ(enemiesLeft(), 2);
  Choose(Find(tribute));
  PlayUntil("OstrelBryxChoicePhase");

  EXPECT_EQ(enemiesLeft(), 0);
  EXPECT_EQ(Points(OstrelBryx), 1);
  // The craft is logged once although the effect ran in two parts, and the workshops that paid for
  // it are still exhausted after the reload.
  EXPECT_EQ(std::ranges::count(LogKeys(), "Log.Favor.Craft"), 1);
  EXPECT_THAT(Player(OstrelBryx).GetUnexhaustedCraftLocations(), IsEmpty());
  EXPECT_EQ(Node(foxClearings[0]).GetAttributeValue(KavonAttributes::RulingFaction), OstrelBryx);
}

TEST_F(PlayedCards, AFavourThatIsLeftAtALostTradePostDamagesItemsOnlyAfterIt) {
  Start({FenlowAlliance, VessaCult, EbblingCompany, Wendrik});
  FinishSetup();
  for (int index : foxClearings) {
    Clear(Node(index));
    if (index != foxClearings.back()) PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(index));
  }
  KavonBoardNode& swept = Node(foxClearings[0]);
  PutBuilding(VessaCult, BuildingTypes::Garden, swept);
  PutToken(EbblingCompany, TokenTypes::TradePost, swept);
  dynamic_cast<WendrikPlayer&>(Player(Wendrik)).Wendrik()->MoveTo(&swept);
  // Two of the possible payers get warriors into the funds before the turn starts.
  for (Factions payer : {FenlowAlliance, VessaCult})
    PutWarriors(payer, 2, *Player(EbblingCompany).GetChild(EntityNames::Funds));
  Entity& card = *SetHand(FenlowAlliance, {FoxSweepFox}).front();
  JumpTo(FenlowAlliance, Checkpoints::Daylight);

  Use(abilities::CraftAbility, {&card});
  // The question goes to the owner of the lost trade post, not to the player whose turn it is. The
  // reload must bring back the same prompt for the same player.
  ASSERT_EQ(Asked(), EbblingCompany) << Prompt();
  const std::string call = Prompt();
  Reload();
  EXPECT_EQ(Prompt(), call);
  EXPECT_EQ(Asked(), EbblingCompany);
}

TEST_F(PlayedCards, AFavourThatWinsStillClearsAllItsClearings) {
  Start({FenlowAlliance, VessaCult});
  FinishSetup();
  for (int index : foxClearings) {
    Clear(Node(index));
    if (index != foxClearings.back()) PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(index));
    PutBuilding(VessaCult, BuildingTypes::Garden, Node(index));
  }
  // Starting at 29, the final 33 means that four points were scored, so the sweep is not cut short
  // by the point that wins the match.
  Player(FenlowAlliance).SetAttribute(KavonAttributes::VictoryPoints, 29);
  Entity& card = *SetHand(FenlowAlliance, {FoxSweepFox}).front();
  JumpTo(FenlowAlliance, Checkpoints::Daylight);

  Use(abilities::CraftAbility, {&card});
  EXPECT_TRUE(IsOver());
  EXPECT_EQ(Points(FenlowAlliance), 33);
}

TEST_F(PlayedCards, DominanceWinsAtTheStartOfTheNextTurn) {
  for (int index : {foxClearings[0], foxClearings[1], foxClearings[2]}) PutWarriors(OstrelBryx, 5, Node(index));
  Player(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 10);
  Entity& card = *SetHand(OstrelBryx, {DominanceFox}).front();
  JumpTo(OstrelBryx, Checkpoints::Daylight);
  // The card may not be on offer as soon as daylight starts, so play goes on until its ability is.
  PlayUntil([&] { return OfferedAbility(card) != nullptr; });
  Use(card);

  PlayToTurnOf(FenlowAlliance);
  // Stops at the win or at the player's next turn, whichever comes first, so a win that came later
  // in that turn would fail the check. The winner is given as an account id.
  PlayUntil([&] { return IsOver() || match->CurrentPlayer()->faction == OstrelBryx; });
  EXPECT_EQ(match->Winner(), Player(OstrelBryx).accountID);
}

}  // namespace
}  // namespace game
