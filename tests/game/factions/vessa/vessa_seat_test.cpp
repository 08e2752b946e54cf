/*
 * Tests the cult's player object directly, without playing its turns: garden points and draws,
 * outcast, crafting places, acolytes and the cards lost with gardens. Pieces and attributes are
 * set by hand, and the methods are then asked for their results. Cult looks the player up on each
 * call, so the checks also hold for the object that exists after a Reload or another Begin.
 */
#include "engine/pickers/choice_pickers.h"
#include "game/factions/faction_seat_test.h"
#include "game/factions/vessa/vessa_cult_player.h"

namespace game {
namespace {

using enum Factions;
using Suits::Fox;
using testing::Contains;
using testing::SizeIs;

class VessaTest : public FactionSeatTest {
 protected:
  VessaTest() { Begin({VessaCult, OstrelBryx}); }

  VessaCultPlayer& Cult() { return The<VessaCultPlayer>(); }
  // Takes the next garden of the clearing's own suit, so repeated calls for one clearing move
  // along a single track.
  Entity& Garden(int clearing) {
    Entity& garden = *Cult().GetBuildingForBoardNode(BuildingTypes::Garden, Node(clearing));
    garden.MoveTo(Node(clearing));
    return garden;
  }
  void SetOutcast(Suits suit) { Cult().OutcastMarker()->SetAttribute(KavonAttributes::Suit, suit); }
};

TEST_F(VessaTest, GardensScoreAndDrawByTheTrackOfTheirSuit) {
  EXPECT_THAT(Cult().warriorArea->Children(), SizeIs(25));
  EXPECT_EQ(Cult().GetGardenVP(Fox), 0);
  // Bird has no garden track, which is told apart from a track that is worth 0 points.
  EXPECT_EQ(Cult().GetGardenVP(Suits::Bird), std::nullopt);
  // Each pass adds one garden to those before it, so the pairs are the values for one to five
  // gardens.
  for (const auto& [points, draws] : {std::pair{0, 0}, {2, 1}, {2, 1}, {3, 1}, {4, 1}}) {
    Garden(0);
    Reload();
    EXPECT_EQ(Cult().GetGardenVP(Fox), points);
    EXPECT_EQ(Cult().AdditionalDraws(), draws);
  }
  EXPECT_EQ(Cult().NextGardenForSuit(Fox), nullptr);
  // Two gardens of another suit bring a second draw, so the draws of the suits add up.
  Garden(1);
  Garden(1);
  EXPECT_EQ(Cult().AdditionalDraws(), 2);
  // One hit takes the fox track from five gardens back to four, and its points from 4 to 3.
  Hit(VessaCult, 1, OstrelBryx, 0);
  EXPECT_EQ(Cult().GetGardenVP(Fox), 3);
}

TEST_F(VessaTest, TheOutcastClaimsDiscardsAndSaysWhereItCraftsInTheEvening) {
  const Entity& card = Card(*Cult().hand, {Fox});
  Entity& garden = Garden(0);
  Garden(1);
  EXPECT_EQ(Cult().OutcastType(), OutcastTypes::Hated);
  EXPECT_THAT(Cult().GetCraftingLocations(), IsEmpty());
  EXPECT_EQ(&match->playmat->GetDiscardFor(card), match->playmat->discard);

  const auto pick = Cult().ChooseOutcastPrompt();
  Run(pick);
  ChooseNumber(1);
  // Running the prompt alone doesn't move the marker, so the test puts the chosen suit on it. From
  // then on the fox garden is a crafting place, the one in clearing 1 isn't, and discarded Fox
  // cards go to the lost souls.
  SetOutcast(static_cast<Suits>(pick->targets.at(0)));
  EXPECT_THAT(Cult().GetCraftingLocations(), ElementsAre(&garden));
  EXPECT_EQ(&match->playmat->GetDiscardFor(card), Cult().lostSouls);
  // Crafting opens exactly at 600; one step earlier the same card is refused.
  Cult().SetAttribute(KavonAttributes::PlayerTurnLocation, 599);
  EXPECT_FALSE(Cult().CanCardBeCrafted(card));
  Cult().SetAttribute(KavonAttributes::PlayerTurnLocation, 600);
  EXPECT_TRUE(Cult().CanCardBeCrafted(card));
}

// Both sides lose one warrior in each case, so only the rule and the roles differ. Without
// conquest the cult gains its own warrior when it defends; with it, the enemy's when it attacks.
TEST_F(VessaTest, WhoseFallenWarriorsBecomeAcolytes) {
  const struct {
    bool conquest;
    Factions attacker, defender;
    std::vector<Factions> acolytes;
  } cases[] = {{false, OstrelBryx, VessaCult, {VessaCult}},
               {false, VessaCult, OstrelBryx, {}},
               {true, OstrelBryx, VessaCult, {}},
               {true, VessaCult, OstrelBryx, {OstrelBryx}}};
  for (const auto& [conquest, attacker, defender, expected] : cases) {
    Begin({VessaCult, OstrelBryx});
    // Set after Begin, since each case starts a new match with its own data.
    Cult().tpMatchInitData->cultConquestRule = conquest;
    Deploy(*Cult().warriorArea, 1, Node(0));
    Occupy(OstrelBryx, {0});
    Fight(attacker, defender, 0);
    Hit(VessaCult, 1, OstrelBryx, 0);
    Hit(OstrelBryx, 1, VessaCult, 0);
    Reload();
    std::vector<Factions> owners;
    for (const Entity* acolyte : Cult().acolytes->Children()) owners.push_back(Faction(*acolyte->owningPlayer));
    EXPECT_EQ(owners, expected) << conquest << EnumUtil::ToString(attacker);
  }
}

TEST_F(VessaTest, EachLostGardenCostsACardAsLongAsThereIsOne) {
  const auto loseTwo = [&] {
    Garden(0);
    Garden(0);
    Hit(VessaCult, 2, OstrelBryx, 0);
    return RunSteps([&] { return Cult().SettleLosses(); });
  };
  // Three cards pay for the first two gardens and leave one. The next two can only take that one,
  // and the claims must be cleared even though a garden went unpaid.
  Deploy(*match->playmat->deck, 3, *Cult().hand);
  EXPECT_THAT(loseTwo(), Contains("log.cult.lost.garden").Times(2));
  EXPECT_THAT(Cult().hand->Children(), SizeIs(1));
  EXPECT_THAT(loseTwo(), Contains("FearTheFaithful {").Times(1));
  EXPECT_THAT(Cult().GetAttributeValue(KavonAttributes::ZealwakeLocations, {}), IsEmpty());
}

}  // namespace
}  // namespace game
