#include "framework/online/account/achievements.h"

#include "foundation/attributes/reward_definition.h"
#include "framework/online/session_test.h"

namespace framework::online {
namespace {

TEST_F(SessionTest, AchievementsFollowWhatTheServerTells) {
  classes::Register<NoReward>();
  auto& achievements = object.Add<AchievementStatuses>();
  achievements.Request();
  SignInAsAda();
  ASSERT_TRUE(RunUntil([&] { return achievements.Initialized(); }));
  ASSERT_EQ(achievements.All().size(), 2);
  const auto& [id, regular] = *achievements.All().begin();
  EXPECT_EQ(regular.Achievement.Rewards().at(0)->rewardAmount, 10);
  EXPECT_EQ(regular.Current, 2);

  const std::string which = R"({"achievement":{"achievementID":")" + id.ToString() + R"("})";
  peer.Send(ada, R"({"name":"AchievementProgress","value":)" + which + R"(,"activations":4}})");
  ASSERT_TRUE(RunUntil([&] { return regular.Current == 4; }));
  EXPECT_EQ(regular.Previous, 2);
  EXPECT_FALSE(regular.IsCompleted());
  peer.Send(ada, R"({"name":"AchievementCompleted","value":)" + which + "}}");
  EXPECT_TRUE(RunUntil([&] { return regular.IsCompleted(); }));
  accounts->Out();
  EXPECT_TRUE(RunUntil([&] { return achievements.All().empty(); }));
}

}  // namespace
}  // namespace framework::online
