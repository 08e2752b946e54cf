/*
 * Launches the program repeatedly and checks what the player meets first: the intro, Home, a place
 * named on the command line, an update dialog or a rating prompt. Several tests start the program
 * more than once in one body, because what they check lies in what one start leaves for the next,
 * such as the number of launches so far or the saved preferences.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <memory>

#include "client/shell/settings/prefs.h"
#include "framework/menus/home_fixture.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/device/device.h"
#include "runtime/object_path.h"
#include "support/menus/publishing_test.h"

namespace framework::menus {
namespace {

class Start : public HomeTest {};

TEST_F(Start, AnIntroCoversTheServicesComingUp) {
  Launch();
  Picture("framework-intro-dark");
  EXPECT_TRUE(RunUntil([] { return FindObject("Intro"); }));
  // The condition is never true, so this lets half a second pass and the second picture shows a
  // later moment of the intro.
  RunUntil([] { return false; }, 0.5);
  Picture("framework-intro");
  EXPECT_EQ(Screen(), "");
  Await("Home");
  EXPECT_FALSE(FindObject("Intro"));
}

TEST_F(Start, TheCommandLineMayNameAnotherPlace) {
  options.arguments = {"--from=Challenges"};
  LaunchHome();
  Settle();
  EXPECT_EQ(DialogRenderer::Top()->Object().Name(), "Challenges");
  Stroke(Key::Escape);
  EXPECT_EQ(DialogRenderer::Top()->Object().Name(), "Home");

  // An unknown name falls back to Home and leaves exactly one complaint, which must repeat the
  // name.
  options.arguments = {"--from=Nowhere"};
  LaunchHome();
  Settle();
  EXPECT_EQ(DialogRenderer::Top()->Object().Name(), "Home");
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre(testing::HasSubstr("Nowhere")));
}

class StartOnline : public PublishingTest {
 protected:
  StartOnline() { program = OwnProgram; }
};

TEST_F(StartOnline, ANewerVersionIsOfferedAndOneThatMustBeInstalledComesBeforeAnythingElse) {
  Configure(standin::PublishUpdate(service.network, 1, 28, 1));
  Launch();
  Await("Home");
  Await("Confirm Or Cancel");
  EXPECT_THAT(Text("Panel/Content/Message"), testing::HasSubstr("1.28.1 is out"));
  Click("Panel/Buttons/Deny");
  EXPECT_EQ(Screen(), "Home");

  // With forceClose the dialog is awaited without Home before it. Denying it must ask the program
  // to quit while framework/main is still the active scene.
  standin::PublishUpdate(service.network, 2, 0, 0, /*forceClose=*/true);
  Launch();
  Await("Confirm Or Cancel");
  Picture("framework-update");
  bool quits = false;
  const Subscription listening = Platform::Main().OnQuitting.Listen([&](Platform::QuitRequest&) { quits = true; });
  Click("Panel/Buttons/Deny");
  EXPECT_TRUE(quits);
  EXPECT_EQ(Scenes::Main().Active().Name(), "framework/main");
}

// Counts its calls in an int that the test owns, since the bridge takes ownership of the prompt
// itself.
struct FakeRatingPrompt final : RatingPrompt {
  explicit FakeRatingPrompt(int& shown) : shown(shown) {}
  void Register(Texts texts) override { EXPECT_THAT(texts.rate, testing::StartsWith("Rate")); }
  void SetTexts(Texts) override {}
  void Show() override { ++shown; }
  void Reset() override {}
  int& shown;
};

TEST_F(Start, EveryThirdLaunchAsksForARating) {
  std::string asked;
  // The count starts anew in each round, so each digit stands for one launch: "0010010" means that
  // the third and the sixth launch ask once, and the others don't.
  for (int launch = 0; launch < 7; ++launch) {
    int shown = 0;
    Launch();
    Device::Main().bridge.ratingPrompt = std::make_unique<FakeRatingPrompt>(shown);
    Await("Home");
    Settle();
    asked += std::to_string(shown);
  }
  EXPECT_EQ(asked, "0010010");
}

TEST_F(Start, AfterRemovingEverythingTheNextStartIsAFirstStart) {
  LaunchHome();
  // The folder beside the program's own must outlive the removal, which shows that the parent
  // folder isn't cleared.
  const std::filesystem::path kept = Device::Main().persistentFolder, beside = kept.parent_path() / "another program";
  std::filesystem::create_directories(beside);
  Prefs().MusicVolume.Set(0.125f);
  Click(Button("Home", "Options"));
  Click(Button("Options", "Remove"));
  Picture("framework-remove");
  Click("Panel/Buttons/Deny");
  EXPECT_TRUE(std::filesystem::exists(kept / "preferences.json"));

  Click(Button("Options", "Remove"));
  Aim("Panel/Buttons/Confirm");
  RunUntil([] { return false; }, 1);
  End();
  EXPECT_FALSE(std::filesystem::exists(kept));
  EXPECT_TRUE(std::filesystem::exists(beside));
  LaunchHome();
  // The volume reads 0.5 again and not the 0.125 set above, so nothing was written back while the
  // program ended.
  EXPECT_EQ(Prefs().MusicVolume.Get(), 0.5f);
}

}  // namespace
}  // namespace framework::menus
