/*
 * Plays one hosted match to its end with the scripted player, then checks that the match is over
 * for the client and for the hosted game alike.
 */
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

using OnlinePlaythrough = HostedMatchTest;

TEST_F(OnlinePlaythrough, ALiveMatchEndsAlikeOnBothSidesThoughItsLineBreaksRepeatsAndReorders) {
  LaunchAsAda();
  standin::HostedGame& game = Host();
  player.onScreen = [this](const std::string& name) { Picture(name); };
  ASSERT_TRUE(Enter(game).Succeeded());

  EXPECT_EQ(Play(game, {}), ScriptedPlayer::End::MatchOver);
  EXPECT_TRUE(game.IsOver());
  EXPECT_EQ(Screen(), "Game Results");
  const auto& network = service.network;
  // Only match frames with this text count as repairs, so a run without reconnects fails.
  const std::size_t repairs = network.Frames(standin::Line::Match, R"("fastReconnect":true)").size();
  EXPECT_GT(repairs, 10u);
  RecordProperty("questions", player.Questions());
  RecordProperty("faults", network.Struck());
  RecordProperty("repairs", static_cast<int>(repairs));
}

}  // namespace
}  // namespace client::menus
