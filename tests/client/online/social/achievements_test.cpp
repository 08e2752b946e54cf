/*
 * Checks when an unlocked achievement is reported to the platform's game service. The fake service
 * answers loading and reporting at once but leaves the moment of the sign-in to the test, and it
 * records each report, accepted or not.
 */
#include "client/online/social/achievements.h"

#include "client/online/platform_client_test.h"

namespace client::online {
namespace {

struct FakeStore final : GameService {
  void SignIn(std::function<void(std::optional<Player>)> done) override { signedIn = std::move(done); }
  void LoadAchievements(std::function<void(std::vector<Achievement>)> done) override {
    done({{"won", true}, {"open", false}});
  }
  void ReportProgress(std::string id, double percent, std::function<void(bool)> done) override {
    calls.push_back(fmt::format("{} {}", id, percent));
    done(accepts);
  }
  void ShowAchievements() override {}

  std::function<void(std::optional<Player>)> signedIn;
  bool accepts = true;
  std::vector<std::string> calls;
};

class AchievementsTest : public PlatformClientTest {
 protected:
  // Added once the base class has started the services, so it shares their object.
  EngineSocialProvider& social = services->Add<EngineSocialProvider>();
};

TEST_F(AchievementsTest, TheStoreHearsOfAnAchievementUntilItHasTakenItAsCompleted) {
  device->bridge.gameService = std::make_unique<FakeStore>();
  auto& store = static_cast<FakeStore&>(*device->bridge.gameService);
  social.Initialize();
  // Nobody is signed in yet. The unlock isn't made up for later either, as the calls at the end
  // don't contain it.
  social.UnlockAchievement("early");
  store.signedIn(GameService::Player{});
  // The service lists this one as completed, so there is nothing to report.
  social.UnlockAchievement("won");
  store.accepts = false;
  social.UnlockAchievement("open");
  store.accepts = true;
  social.UnlockAchievement("open");
  social.UnlockAchievement("open");
  // The first call was refused and therefore repeated. The second was accepted, so the third
  // unlock made no call.
  EXPECT_THAT(store.calls, ElementsAre("open 100", "open 100"));
}

TEST_F(AchievementsTest, WithoutAStoreNothingWaits) {
  social.Initialize();
  social.UnlockAchievement("open");
  EXPECT_TRUE(social.Initialized());
}

}  // namespace
}  // namespace client::online
