#include "client/online/social/achievements.h"

#include "client/online/platform_client_test.h"

namespace client::online {
namespace {

struct FakeStore final : IStoreGameService {
  void SignIn(std::function<void(bool)> done) override { signedIn = std::move(done); }
  void LoadAchievements(std::function<void(const std::vector<Achievement>&)> done) override {
    done({{"won", true}, {"open", false}});
  }
  void ReportProgress(const std::string& id, double percent, std::function<void(bool)> done) override {
    calls.push_back(fmt::format("{} {}", id, percent));
    done(accepts);
  }
  void ShowAchievements() override { calls.push_back("show"); }

  std::function<void(bool)> signedIn;
  bool accepts = true;
  std::vector<std::string> calls;
};

class AchievementsTest : public PlatformClientTest {
 protected:
  SceneObject& ButtonFor(PlatformKind platform) {
    SceneObject& holder = Create("Button");
    holder.SetActive(false);
    AchievementsButton& button = holder.Add<AchievementsButton>();
    button.platforms = {platform};
    button.enabledObject = &Create("Face");
    holder.SetActive(true);
    return *button.enabledObject;
  }

  EngineSocialProvider& social = services->Add<EngineSocialProvider>();
  std::shared_ptr<FakeStore> store = std::make_shared<FakeStore>();
};

TEST_F(AchievementsTest, TheStoreHearsOfAnAchievementUntilItHasTakenItAsCompleted) {
  social.SetService(store);
  social.Initialize();
  social.UnlockAchievement("early");
  store->signedIn(true);
  social.UnlockAchievement("won");
  social.ReportProgress("open", 50);
  store->accepts = false;
  social.UnlockAchievement("open");
  store->accepts = true;
  social.UnlockAchievement("open");
  social.UnlockAchievement("open");
  EXPECT_THAT(store->calls, ElementsAre("open 50", "open 100", "open 100"));
}

TEST_F(AchievementsTest, TheButtonShowsOnItsPlatformsOnceThePlayerIsSignedIn) {
  const SceneObject& here = ButtonFor(PlatformKind::Android);
  const SceneObject& elsewhere = ButtonFor(PlatformKind::IOS);
  social.SetService(store);
  social.Initialize();
  EXPECT_FALSE(here.ActiveInHierarchy());
  store->signedIn(true);
  RunFrame();
  EXPECT_TRUE(here.ActiveInHierarchy());
  EXPECT_FALSE(elsewhere.ActiveInHierarchy());
}

TEST_F(AchievementsTest, WithoutAStoreNobodyIsSignedInAndNothingWaits) {
  social.Initialize();
  social.UnlockAchievement("open");
  EXPECT_TRUE(social.Initialized());
  EXPECT_FALSE(ButtonFor(PlatformKind::Android).ActiveInHierarchy());
}

}  // namespace
}  // namespace client::online
