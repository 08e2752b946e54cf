/*
 * Runs two scenario actions directly, on matches whose main thread is cleared first so that no
 * waiting step interferes. The first is repeated to see where its choice can fall; the second is
 * built once and run twice, so it has to look at the points when it runs.
 */
#include "game/scenarios/scenario_actions.h"

#include <set>

#include "game/played_match_test.h"

namespace game {
namespace {

using enum Factions;
using ScenarioActions = PlayedMatchTest;

TEST_F(ScenarioActions, TheInsurgentsGetABaseInACornerThatNobodyHasClaimed) {
  Start({OstrelBryx, SkerraDynasties, FenlowAlliance});
  FinishSetup();
  match->GetThread(MatchThread::Main).Clear();
  Entity& officers = *Player(FenlowAlliance).GetChild(EntityNames::OfficerPile);
  std::set<int> corners;
  for (int run = 0; run < 12; ++run) {
    Run(CreateBaseAndWarriorInUnclaimed(*match));
    const Entity* base = Player(FenlowAlliance).GetActiveBuildings(BuildingTypes::Base).at(0);
    auto& corner = dynamic_cast<KavonBoardNode&>(*base->Parent());
    EXPECT_EQ(Suit(*base), Suit(corner));
    EXPECT_EQ(Warriors(FenlowAlliance, corner), 1);
    ASSERT_EQ(officers.Children().size(), 1u);
    corners.insert(corner.Index());
    // Puts things back for the next round: a base left standing would claim the corner, and an
    // officer left in the pile would make two.
    Clear(corner);
    officers.Children().front()->MoveTo(Player(FenlowAlliance).warriorArea);
  }
  EXPECT_THAT(corners, ElementsAre(2, 11));

  // With a roost in both corners none is unclaimed, and the action does nothing.
  for (int corner : corners) PutBuilding(SkerraDynasties, BuildingTypes::Roost, Node(corner));
  Run(CreateBaseAndWarriorInUnclaimed(*match));
  EXPECT_THAT(officers.Children(), IsEmpty());
}

TEST_F(ScenarioActions, TheFirstOfTheHighScorersWinsUnlessItIsLeftOut) {
  Start({SkerraDynasties, FenlowAlliance, OstrelBryx});
  match->GetThread(MatchThread::Main).Clear();
  const ActionPtr end = MarkHighScorerAsWinner(*match, SkerraDynasties);
  Player(SkerraDynasties).SetAttribute(KavonAttributes::VictoryPoints, 9);
  // The nine points belong to the player left out. The other two are level, so the earlier seat
  // wins; one point is then enough for the last seat.
  Run(end);
  EXPECT_EQ(match->Winner(), Player(FenlowAlliance).accountID);
  Player(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 1);
  Run(end);
  EXPECT_EQ(match->Winner(), Player(OstrelBryx).accountID);
}

}  // namespace
}  // namespace game
