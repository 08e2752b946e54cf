#include <gmock/gmock.h>

#include <string>

#include "client/match/nodes/selection.h"
#include "client/match/results/game_results.h"
#include "client/menus/settings/rule_book.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/records/game_messages.h"
#include "platform/sound/audio_toolkit.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "support/menus/menus_test.h"

namespace client::menus {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

class SettingsScreen : public MenusTest {
 protected:
  template <class Control>
  Control& Setting(const std::string& name) const {
    return *At("Panel/Content/Columns/" + name).FindBelow<Control>();
  }
  void Choose(const std::string& name, int option) {
    Setting<Dropdown>(name).SetValue(option);
    Settle();
  }
  static float VolumeOf(const char* category) { return AudioToolkit::Find()->FindCategory(category)->volume; }

  // From the landing menu to the first question of a match: a new one, or the saved one.
  void Play(std::string_view button = "Start") {
    KavonPrefs().SeenSecondWendrikCreate.Set(true);
    Click("Buttons/Play");
    Click("Solo");
    Aim(button);
    ASSERT_TRUE(RunUntil([] { return Finder::TryFind<Selection>() && !Question().empty(); }, 600));
    RunUntil([] { return false; }, 3);
  }
  static std::string Question() {
    const auto choice = Finder::FindOrThrow<Selection>().CurrentChoice();
    return choice ? std::string(choice->Kind()) : "";
  }
  void ReachLandingBy(std::string_view button) {
    Aim(button);
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }));
    Settle();
  }
  static std::size_t SavedGames() { return Finder::FindOrThrow<SaveMetaDataProvider>().GameData().MatchData.size(); }
};

TEST_F(SettingsScreen, OpeningChangesNothing) {
  LaunchToLanding();
  Prefs().MusicVolume.Set(0.3f);
  KavonPrefs().QuickBattle.Set(true);
  const ScreenSettings screen = ScreenSettings::Current();
  Click("Buttons/Settings");
  Picture("settings");
  EXPECT_FLOAT_EQ(Setting<Slider>("Left/Music").Value(), 0.3f);
  EXPECT_TRUE(Setting<Toggle>("Left/Quick Battle").IsOn());
  EXPECT_THAT(Setting<Dropdown>("Left/Language").Options(), testing::ElementsAre("English"));
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  Stroke(Key::Escape);

  EXPECT_EQ(Screen(), "Landing");
  EXPECT_EQ(ScreenSettings::Current(), screen);
  EXPECT_FALSE(Prefs().Screen.IsChosen());
  EXPECT_EQ(Prefs().QualityPreference.Get(), -1);
  EXPECT_EQ(KavonPrefs().PlatformOverride.Get(), -1);
}

TEST_F(SettingsScreen, WhatIsSetWorksAtOnceAndLasts) {
  LaunchToLanding();
  EXPECT_FLOAT_EQ(VolumeOf("Music"), 0.5f);
  Click("Buttons/Settings");
  Setting<Slider>("Left/Music").SetValue(0.2f);
  Setting<Slider>("Left/Effects").SetValue(0.7f);
  for (const char* toggle : {"Left/Quick Battle", "Left/Undo", "Right/Sync"})
    Click(std::string("Panel/Content/Columns/") + toggle);
  Choose("Right/Quality", 1);
  Choose("Right/Scale", 1);
  Click("Panel/Buttons/Deny");
  EXPECT_EQ(Setting<Dropdown>("Right/Scale").Value(), 0);
  EXPECT_EQ(PlatformUtil::CurrentPlatform(), LayoutPlatform::Tablet);
  Choose("Right/Scale", 1);
  Click("Panel/Buttons/Confirm");

  for (const char* when : {"at once", "at the next start"}) {
    SCOPED_TRACE(when);
    EXPECT_FLOAT_EQ(VolumeOf("Music"), 0.2f);
    EXPECT_FLOAT_EQ(VolumeOf("UI"), 0.7f);
    EXPECT_TRUE(KavonPrefs().QuickBattle.Get());
    EXPECT_FALSE(KavonPrefs().AllowUndo.Get());
    EXPECT_TRUE(Window::Main().VerticalSync());
    EXPECT_EQ(Window::Main().qualityLevel, 0);
    EXPECT_EQ(PlatformUtil::CurrentPlatform(), LayoutPlatform::Phone);
    EXPECT_EQ(Setting<Dropdown>("Right/Quality").Value(), 1);
    EXPECT_EQ(Setting<Dropdown>("Right/Scale").Value(), 1);
    LaunchToLanding();
    Click("Buttons/Settings");
  }
  Click("Panel/Buttons/Rules");
  Picture("rules_large");
}

TEST_F(SettingsScreen, TheSizeFollowsTheWindowAndTheFullScreenIsKept) {
  LaunchToLanding();
  Click("Buttons/Settings");
  Window::Main().Resize({1111, 777}, /*fullScreen=*/false);
  Settle();
  EXPECT_EQ(Text("Panel/Content/Columns/Right/Resolution/Dropdown"), "1111 x 777");

  Click("Panel/Content/Columns/Right/Windowed");
  EXPECT_EQ(Prefs().Screen.Get(), (ScreenSettings{{1111, 777}, /*IsWindowed=*/false}));
  EXPECT_FALSE(Setting<Dropdown>("Right/Resolution").IsInteractable());
  EXPECT_THAT(Tooltip("Panel/Content/Columns/Right/Resolution/Dropdown"), HasSubstr("full screen"));
  Picture("settings_why");
  EXPECT_THAT(Tooltip("Panel/Content/Columns/Left/Quick Battle"), HasSubstr("window over the map"));
  Picture("settings_tooltip");
}

TEST_F(SettingsScreen, EveryChapterOfTheRulesOpensAtItsTop) {
  LaunchToLanding();
  Click("Buttons/Settings");
  Click("Panel/Buttons/Rules");
  const std::string book = "Panel/Content/Book/", page = book + "Page/Viewport/Content/";
  EXPECT_THAT(Text(page + "Text"), HasSubstr("30 points"));
  ScrollView& scrolling = *At(book + "Page").Find<ScrollView>();
  for (const RulesChapter* chapter : At(book + "Chapters").FindAllBelow<RulesChapter>()) {
    const std::string tab = book + "Chapters/" + chapter->Object().Name();
    Click(tab);
    Picture("rules_" + chapter->topic);
    EXPECT_EQ(Text(page + "Head/Title"), Text(tab));
    EXPECT_NEAR(scrolling.NormalizedPosition().y, 1, 0.01) << tab;
    scrolling.SetNormalizedPosition({0, 0});
  }
  Click(book + "Chapters/SkerraDynasties");
  EXPECT_THAT(Text(page + "Text"), testing::AllOf(HasSubstr("Turmoil"), HasSubstr("Set-up"), HasSubstr("Evening")));
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Settings");
}

TEST_F(SettingsScreen, AMatchIsLeftSavedContinuedAndResigned) {
  LaunchToLanding();
  ASSERT_NO_FATAL_FAILURE(Play());
  const std::string question = Question();
  Stroke(Key::Escape);
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "") << "the key that closes them doesn't open them again";
  Stroke(Key::Escape);
  Picture("settings_match");
  ASSERT_NO_FATAL_FAILURE(ReachLandingBy("Panel/Buttons/Save"));

  LaunchToLanding();
  ASSERT_NO_FATAL_FAILURE(Play("Panel/Buttons/Continue"));
  EXPECT_EQ(Question(), question);
  Stroke(Key::Escape);
  Click("Panel/Buttons/Resign");
  Click("Panel/Buttons/Deny");
  EXPECT_EQ(SavedGames(), 1u);
  Click("Panel/Buttons/Resign");
  ASSERT_NO_FATAL_FAILURE(ReachLandingBy("Panel/Buttons/Confirm"));
  EXPECT_EQ(SavedGames(), 0u);
}

TEST_F(SettingsScreen, AMatchThatEndsBehindTheRulesLeadsOverItsResultsToTheLanding) {
  LaunchToLanding();
  ASSERT_NO_FATAL_FAILURE(Play());
  Stroke(Key::Escape);
  Click("Panel/Buttons/Rules");
  Execute(std::make_shared<GameResultsCommand>(std::make_shared<GameResults>()));
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Game Results"; }));
  Settle();
  ASSERT_NO_FATAL_FAILURE(ReachLandingBy("Continue"));
}

}  // namespace
}  // namespace client::menus
