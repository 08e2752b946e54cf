/*
 * Wins one campaign scenario with a single break after ten questions, then launches again and
 * checks that the menu marks it as completed.
 */
#include <gmock/gmock.h>

#include "support/menus/scenario_test.h"

namespace client::menus {
namespace {

using ChallengePlaythrough = ScenarioTest;

TEST_F(ChallengePlaythrough, GoneFishingIsLeftContinuedWonAndMarked) {
  match::ScriptedPlayer player(1);
  ASSERT_TRUE(Win({.scenario = "CampaignR7", .sitting = 10, .breaks = 1}, player));

  LaunchToLanding();
  EXPECT_TRUE(At(OpenMenuOf("CampaignR7") + "/Completed").ActiveInHierarchy());
}

}  // namespace
}  // namespace client::menus
