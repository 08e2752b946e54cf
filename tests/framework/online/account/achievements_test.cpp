/*
 * Follows two achievements from the request to signing out, with a server that counts the settings
 * messages it gets.
 */
#include "framework/online/account/achievements.h"

#include "foundation/attributes/reward_definition.h"
#include "framework/online/account/server_settings.h"
#include "framework/online/session_test.h"

namespace framework::online {
namespace {

TEST_F(SessionTest, AchievementsFollowWhatTheServerTells) {
  classes::Register<NoReward>();
  auto& achievements = object.Add<AchievementStatuses>();
  // The request is made before anyone is signed in and has to be met once the session stands.
  achievements.Request();
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return achievements.Initialized(); }));
  ASSERT_EQ(achievements.All().size(), 2);
  // Both references are kept while updates arrive, so an update has to change the entries in
  // place.
  const AchievementStatus& often = achievements.All().begin()->second;
  const AchievementStatus& once = (achievements.All().begin() + 1)->second;
  EXPECT_EQ(often.Achievement.Rewards().at(0)->rewardAmount, 10);
  EXPECT_EQ(once.Current, 0);

  // One message completes the second achievement, while the first goes on counting: 1, then 2 with
  // 1 as Previous.
  hub->Write(std::make_shared<SetAccountSettings>());
  ASSERT_TRUE(RunUntil([&] { return often.Current == 1; }));
  EXPECT_TRUE(once.IsCompleted());
  hub->Write(std::make_shared<SetAccountSettings>());
  ASSERT_TRUE(RunUntil([&] { return often.Current == 2; }));
  EXPECT_EQ(often.Previous, 1);
  EXPECT_FALSE(often.IsCompleted());
  accounts->Out();
  EXPECT_TRUE(RunUntil([&] { return achievements.All().empty(); }));
}

}  // namespace
}  // namespace framework::online
