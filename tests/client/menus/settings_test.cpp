/*
 * Works the settings, the rules and the menu of a running match by mouse, keys and gamepad, and
 * compares the controls with the preferences, the window and the sound behind them. Settings are
 * named by page and row, which the fixture turns into scene paths. Tests about a match first start
 * one through the landing menu. A second LaunchToLanding within a test plays the next start of the
 * program, so what is read after it must have been stored before.
 */
#include <gmock/gmock.h>

#include <string>

#include "client/match/nodes/selection.h"
#include "client/match/results/game_results.h"
#include "client/menus/settings/rule_book.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/records/game_messages.h"
#include "platform/scene/rect_transform.h"
#include "platform/sound/audio_toolkit.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "support/client/ear.h"
#include "support/inspection/flaws.h"
#include "support/menus/menus_test.h"

namespace client::menus {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

class SettingsScreen : public MenusTest {
 protected:
  // A setting goes by its page and its row: "Audio/Music".
  static std::string PathOf(const std::string& setting) {
    // Only the first slash divides page from row, and the second substr keeps that slash.
    // "Audio/Effects/Mute" becomes "Panel/Content/Pages/Audio/Rows/Effects/Mute".
    const std::size_t slash = setting.find('/');
    return "Panel/Content/Pages/" + setting.substr(0, slash) + "/Rows" + setting.substr(slash);
  }
  template <class Control>
  Control& Setting(const std::string& setting) const {
    // Inactive objects are searched too, so a control can be read or set while another page is
    // open. The row must hold a control of this type, as the result is dereferenced at once.
    return *At(PathOf(setting)).FindBelow<Control>(Inactive::Include);
  }
  void OpenTab(const std::string& tab) { Click("Panel/Content/Tabs/" + tab); }
  void ClickSetting(const std::string& setting) {
    OpenTab(setting.substr(0, setting.find('/')));
    Click(PathOf(setting));
  }
  void Choose(const std::string& setting, int option) {
    OpenTab(setting.substr(0, setting.find('/')));
    // Options count from 0. The value is set directly, without opening the list.
    Setting<Dropdown>(setting).SetValue(option);
    Settle();
  }
  // Clicks through a text until a click has met that link.
  void ClickLink(std::string_view path, std::string_view link) {
    Label& label = *At(path).Find<Label>();
    // Corners 0 and 2 lie opposite each other. The text between them is probed every 5 units in
    // both directions, so a link has to be about that large to be met for certain.
    const auto corners = RectOf(label).WorldCorners();
    for (float y = corners[0].y; y < corners[2].y; y += 5)
      for (float x = corners[0].x; x < corners[2].x; x += 5)
        if (label.LinkAt({x, y}) == link) {
          // The press begins 5 units further in y than the point that met the link and ends 6
          // units beside its start. The link has to accept this as a click and not take it for the
          // start of a drag.
          Platform::Main().Script().Drag({x, y + 5}, {x - 6, y + 5}, 1);  // a hand moves
          return Settle();
        }
    FAIL() << "There is no link to " << link;
  }
  static float VolumeOf(const char* category) { return AudioToolkit::Find()->FindCategory(category)->volume; }

  // From the landing menu to the first question of a match: a new one, or the saved one.
  void Play(std::string_view button = "Start") {
    KavonPrefs().SeenSecondWendrikCreate.Set(true);
    Click("Buttons/Play");
    Click("Solo");
    Aim(button);
    // TryFind has to come first: Question() uses FindOrThrow, which is no help as long as the
    // match has no Selection yet.
    ASSERT_TRUE(RunUntil([] { return Finder::TryFind<Selection>() && !Question().empty(); }, 600));
    RunUntil([] { return false; }, 3);
  }
  static std::string Question() {
    const auto choice = Finder::FindOrThrow<Selection>().CurrentChoice();
    // No pending choice gives an empty string, which Play() takes as a reason to go on waiting.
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
  for (const char* tab : {"General", "Gameplay", "Video", "Audio"}) {
    OpenTab(tab);
    Picture(std::string("settings_") + tab);
    EXPECT_THAT(ControlsOutOfReach(), IsEmpty()) << tab;
  }
  EXPECT_FLOAT_EQ(Setting<Slider>("Audio/Music").Value(), 0.3f);
  EXPECT_TRUE(Setting<Toggle>("Gameplay/Quick Battle").IsOn());
  EXPECT_THAT(Setting<Dropdown>("General/Language").Options(), testing::ElementsAre("English"));
  Stroke(Key::Escape);

  EXPECT_EQ(Screen(), "Landing");
  EXPECT_EQ(ScreenSettings::Current(), screen);
  // Filling a control with its value can set off the same handler as a player's change, which
  // would then store it. After a visit to all four pages the screen must therefore still count as
  // not chosen, and quality and platform must still be at -1.
  EXPECT_FALSE(Prefs().Screen.IsChosen());
  EXPECT_EQ(Prefs().QualityPreference.Get(), -1);
  EXPECT_EQ(KavonPrefs().PlatformOverride.Get(), -1);
  EXPECT_TRUE(KavonPrefs().AllowGamePadInput.Get());
}

TEST_F(SettingsScreen, AGamepadIsAskedBeforeItSwitchesItselfOff) {
  LaunchToLanding();
  Click("Buttons/Settings");
  OpenTab("Gameplay");
  Toggle& toggle = Setting<Toggle>("Gameplay/Gamepad");
  // Deny has to come first. It leaves the toggle on, so the second pass begins in the same state
  // as the first; after Confirm the expectation on the next line would fail.
  for (const std::string answer : {"Deny", "Confirm"}) {
    EXPECT_TRUE(KavonPrefs().AllowGamePadInput.Get());
    Press(GamepadButton::LeftStick);
    RunUntil([] { return false; }, 1);
    // South acts on whatever is selected, so the toggle is selected directly and the test doesn't
    // depend on the way a stick would take through the page.
    EventSystem::Current()->Select(&toggle.Object());
    Press(GamepadButton::South);
    ASSERT_NE(Screen(), "Settings");
    Click("Panel/Buttons/" + answer);
    EXPECT_EQ(toggle.IsOn(), answer == "Deny");
  }
  EXPECT_FALSE(KavonPrefs().AllowGamePadInput.Get());
}

TEST_F(SettingsScreen, TwoQuickPressesTurnTwoPages) {
  LaunchToLanding();
  Click("Buttons/Settings");
  OpenTab("General");
  // Both strokes belong to one script with only a short wait between them, so the second can
  // arrive while the first page is still turning. Counted from General, two turns lead over
  // Gameplay to Video; a lost stroke would end at Gameplay.
  Platform::Main().Script().Stroke(Key::PageDown).Wait(4).Stroke(Key::PageDown);
  Settle();
  EXPECT_TRUE(At("Panel/Content/Pages/Video").ActiveSelf());
}

TEST_F(SettingsScreen, WhatIsSetWorksAtOnceAndLasts) {
  LaunchToLanding();
  // The volume at the start differs from the 0.2 set below, so the later check can't hold by
  // itself.
  EXPECT_FLOAT_EQ(VolumeOf("Music"), 0.5f);
  Click("Buttons/Settings");
  Setting<Slider>("Audio/Music").SetValue(0.2f);
  Setting<Slider>("Audio/Effects").SetValue(0.7f);
  ClickSetting("Audio/Effects/Mute");
  for (const char* toggle : {"Gameplay/Quick Battle", "Gameplay/Undo", "Gameplay/Gamepad", "Video/Sync"})
    ClickSetting(toggle);
  Choose("Video/Quality", 1);
  Choose("General/Scale", 1);

  // The first pass checks the running client. Each pass ends with a new launch and the settings
  // open again, so the second pass reads only what was stored, and the rules can be opened after
  // the loop.
  for (const char* when : {"at once", "at the next start"}) {
    SCOPED_TRACE(when);
    EXPECT_FLOAT_EQ(VolumeOf("Music"), 0.2f);
    // Muting silences the category but leaves the slider at 0.7, so the volume is still known when
    // the sound comes back.
    EXPECT_FLOAT_EQ(VolumeOf("UI"), 0);
    EXPECT_FLOAT_EQ(Setting<Slider>("Audio/Effects").Value(), 0.7f);
    EXPECT_TRUE(KavonPrefs().QuickBattle.Get());
    EXPECT_FALSE(KavonPrefs().AllowUndo.Get());
    EXPECT_TRUE(Window::Main().VerticalSync());
    // Option 1 of the list stands for quality level 0: the options and the levels are numbered
    // differently. The list must still show 1 after the new launch, so the way back from the
    // stored level is checked as well.
    EXPECT_EQ(Window::Main().qualityLevel, 0);
    EXPECT_EQ(PlatformUtil::CurrentPlatform(), LayoutPlatform::Phone);
    EXPECT_EQ(Setting<Dropdown>("Video/Quality").Value(), 1);
    EXPECT_EQ(Setting<Dropdown>("General/Scale").Value(), 1);
    Press(GamepadButton::East);
    EXPECT_EQ(Screen(), "Settings") << "gamepads are switched off";
    LaunchToLanding();
    Click("Buttons/Settings");
  }
  Click("Panel/Buttons/Rules");
  Picture("rules_large");
}

TEST_F(SettingsScreen, ThePageStaysOpenAndShoulderButtonsTurnIt) {
  LaunchToLanding();
  Click("Buttons/Settings");
  OpenTab("Video");
  Click("Panel/Buttons/Rules");
  Stroke(Key::Escape);
  EXPECT_TRUE(At(PathOf("Video/Sync")).ActiveInHierarchy());
  // In the order in which OpeningChangesNothing opens the tabs, Audio follows Video and is the
  // last. The second PageDown then has to stay there and not begin again at General.
  Stroke(Key::PageDown);
  Stroke(Key::PageDown);
  EXPECT_TRUE(At(PathOf("Audio/Music")).ActiveInHierarchy());
  EXPECT_FALSE(At(PathOf("Video/Sync")).ActiveInHierarchy());
  EXPECT_TRUE(At("Panel/Content/Tabs/Audio").Find<Toggle>()->IsOn());
}

TEST_F(SettingsScreen, TheSizeFollowsTheWindowAndTheFullScreenIsKept) {
  LaunchToLanding();
  Click("Buttons/Settings");
  OpenTab("Video");
  Window::Main().Resize({1111, 777}, /*fullScreen=*/false);
  Settle();
  // Such an odd size will hardly be in a list of usual ones, so the text has to come from the
  // window itself.
  EXPECT_EQ(Text(PathOf("Video/Resolution/Dropdown")), "1111 x 777");

  ClickSetting("Video/Windowed");
  Picture("settings_confirm_screen");
  Click("Panel/Buttons/Confirm");
  // Going to full screen changes only IsWindowed; the stored size remains that of the window. The
  // resize to 1920 x 1080 below must not replace it, or the way back to a window would end at 1920
  // x 1080 and not at 1111 x 777.
  EXPECT_EQ(Prefs().Screen.Get(), (ScreenSettings{{1111, 777}, /*IsWindowed=*/false}));
  EXPECT_FALSE(Setting<Dropdown>("Video/Resolution").IsInteractable());
  EXPECT_THAT(Tooltip(PathOf("Video/Resolution/Dropdown")), HasSubstr("full screen"));
  Picture("settings_why");
  Window::Main().Resize({1920, 1080}, /*fullScreen=*/true);
  Settle();
  ClickSetting("Video/Windowed");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(Prefs().Screen.Get(), (ScreenSettings{{1111, 777}, /*IsWindowed=*/true}));
  OpenTab("Gameplay");
  EXPECT_THAT(Tooltip(PathOf("Gameplay/Quick Battle")), HasSubstr("a field of its own"));
  Picture("settings_tooltip");
}

TEST_F(SettingsScreen, AScreenThatNobodyConfirmsIsSoonAsItWas) {
  LaunchToLanding();
  Window::Main().Resize({1111, 777}, /*fullScreen=*/false);
  Settle();
  const ScreenSettings before = ScreenSettings::Current();
  Click("Buttons/Settings");
  ClickSetting("Video/Windowed");
  ASSERT_EQ(Screen(), "Confirm Screen");
  // The space before the 9 keeps a text such as "19 s" from matching.
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr(" 9 s"));
  // The display has already changed, while the preference waits for the answer. The two are
  // compared separately for that reason.
  EXPECT_FALSE(ScreenSettings::Current().IsWindowed);
  EXPECT_EQ(Prefs().Screen.Get(), before) << "nor does it last when the program ends now";
  // The countdown stood at 9 seconds, so 9.5 are enough for it to run out without an answer.
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Settings"; }, 9.5));
  Settle();
  EXPECT_EQ(ScreenSettings::Current(), before);
  EXPECT_EQ(Prefs().Screen.Get(), before);
  // The toggle has to go back too, though nobody has clicked it a second time.
  EXPECT_TRUE(Setting<Toggle>("Video/Windowed").IsOn());
}

TEST_F(SettingsScreen, EveryChapterOfTheRulesOpensAtItsTop) {
  LaunchToLanding();
  Click("Buttons/Settings");
  Click("Panel/Buttons/Rules");
  const std::string book = "Panel/Content/Book/", page = book + "Page/Viewport/Content/";
  EXPECT_THAT(Text(page + "Text"), HasSubstr("30 points"));
  ScrollView& scrolling = *At(book + "Page").Find<ScrollView>();
  for (const RulesChapter* chapter : At(book + "List/Chapters").FindAllBelow<RulesChapter>()) {
    const std::string tab = book + "List/Chapters/" + chapter->Object().Name();
    Click(tab);
    Picture("rules_" + chapter->topic);
    EXPECT_EQ(Text(page + "Head/Title"), Text(tab));
    EXPECT_NEAR(scrolling.NormalizedPosition().y, 1, 0.01) << tab;
    // Position 1 is the top and 0 the end. Each chapter is left at its end, so the next one begins
    // at its top only if opening it resets the scrolling.
    scrolling.SetNormalizedPosition({0, 0});
  }
  Click(book + "List/Chapters/Cards");
  // Made only after the click on Cards, so that it hears the link alone. ElementsAre then allows
  // exactly one sound.
  const match::Ear ear;
  ClickLink(page + "Text", "dominance");
  EXPECT_THAT(ear.heard, testing::ElementsAre("Button"));
  EXPECT_EQ(Text(page + "Head/Title"), Text(book + "List/Chapters/Dominance"));
  Click(book + "List/Chapters/SkerraDynasties");
  EXPECT_THAT(Text(page + "Text"), testing::AllOf(HasSubstr("Turmoil"), HasSubstr("Set-up"), HasSubstr("Evening")));
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Settings");
}

TEST_F(SettingsScreen, AGamepadBeginsAmongTheChaptersInView) {
  LaunchToLanding();
  // The override is stored by one run and the client is launched again, so that all menus are
  // built in the phone layout from the start.
  KavonPrefs().PlatformOverride.Set(static_cast<int>(LayoutPlatform::Phone));
  LaunchToLanding();
  Click("Buttons/Settings");
  Click("Panel/Buttons/Rules");
  Picture("rules_large");
  EXPECT_TRUE(At("Panel/Content/Book/List Bar").ActiveSelf());
  // Scrolls the list to its top (1) or its end (0), moves the pointer and presses West. The
  // pointer goes to x = 40 + 40 * position, so to 80 in the first call and to 40 in the second,
  // which makes each a real movement. The selected chapter must be one in view: Goal at the top,
  // Wendrik at the end. Nothing selected gives an empty name.
  const auto chosen = [this](float position) {
    At("Panel/Content/Book/List").Find<ScrollView>()->SetNormalizedPosition({0, position});
    Platform::Main().Script().Move({40 + 40 * position, 40});
    Platform::Main().RunScript();
    Press(GamepadButton::West);
    return EventSystem::Current()->Selected() ? EventSystem::Current()->Selected()->Name() : "";
  };
  EXPECT_EQ(chosen(1), "Goal");
  EXPECT_EQ(chosen(0), "Wendrik");
}

TEST_F(SettingsScreen, LargeLettersFitTheirPlacesAtTheTable) {
  LaunchToLanding();
  KavonPrefs().PlatformOverride.Set(static_cast<int>(LayoutPlatform::Phone));
  LaunchToLanding();
  Picture("landing_large");
  ASSERT_NO_FATAL_FAILURE(Play());
  Picture("match_large");
  EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
}

TEST_F(SettingsScreen, AMatchIsLeftSavedContinuedAndResigned) {
  LaunchToLanding();
  ASSERT_NO_FATAL_FAILURE(Play());
  // Kept to be compared after the match is continued: the saved match has to come back to the same
  // kind of question.
  const std::string question = Question();
  Stroke(Key::Escape);
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "") << "the key that closes them doesn't open them again";
  // The gamepad's Start opens the settings over the match and closes them again. With no screen
  // open, Screen() is empty.
  for (const char* shown : {"Settings", ""}) {
    Platform::Main().Script().Press(GamepadButton::Start);
    Settle();
    EXPECT_EQ(Screen(), shown);
  }
  Stroke(Key::Escape);
  Picture("settings_match");
  Click("Panel/Content/Tabs/Gameplay");
  EXPECT_THAT(Text("Panel/Content/Pages/Gameplay/Rows/Cosmetic"), testing::EndsWith("from the next match on"));
  ASSERT_NO_FATAL_FAILURE(ReachLandingBy("Panel/Buttons/Save"));

  LaunchToLanding();
  ASSERT_NO_FATAL_FAILURE(Play("Panel/Buttons/Continue"));
  EXPECT_EQ(Question(), question);
  Stroke(Key::Escape);
  Stroke(Key::Down);
  EventSystem::Current()->Select(&At("Panel/Buttons/Resign"));
  Stroke(Key::Return);
  EXPECT_EQ(EventSystem::Current()->Selected(), &At("Panel/Buttons/Deny")) << "one Return too many loses nothing";
  Stroke(Key::Escape);
  EXPECT_EQ(EventSystem::Current()->Selected(), &At("Panel/Buttons/Resign")) << "they come back as they were left";
  // Neither continuing the match nor turning back from the question has removed the saved game.
  // Only the confirmed resignation below brings the count to 0.
  EXPECT_EQ(SavedGames(), 1u);
  Click("Panel/Buttons/Resign");
  ASSERT_NO_FATAL_FAILURE(ReachLandingBy("Panel/Buttons/Confirm"));
  EXPECT_EQ(SavedGames(), 0u);
}

TEST_F(SettingsScreen, AnOpenListOfSizesClosesWithTheSizeThatItWasMadeFor) {
  LaunchToLanding();
  Click("Buttons/Settings");
  OpenTab("Video");
  Click(PathOf("Video/Resolution/Dropdown"));
  ASSERT_TRUE(Dropdown::Opened());
  // The options were made for the old size, so the list may not stay open over a window of another
  // one.
  Window::Main().Resize({1111, 777}, /*fullScreen=*/false);
  Settle();
  EXPECT_FALSE(Dropdown::Opened());
}

TEST_F(SettingsScreen, TheSoundIsKeptThoughTheProgramEndsAtOnce) {
  LaunchToLanding();
  Click("Buttons/Settings");
  Setting<Toggle>("Audio/Music/Mute").SetOn(true);
  // The launch follows without a Settle and without leaving the settings, so a value that is
  // stored only later or on closing would be lost here.
  LaunchToLanding();
  EXPECT_TRUE(Prefs().MusicMuted.Get());
}

TEST_F(SettingsScreen, AnOpenListGivesWayToAMessage) {
  LaunchToLanding();
  Click("Buttons/Settings");
  // Needs an open list. The message has the Application scope and comes over the settings, so the
  // list has to close before the message can be answered.
  const auto interrupt = [this] {
    ASSERT_TRUE(Dropdown::Opened());
    Execute(ShowMessage("disconnect.defaultReason", {}, KavonModalScope::Application));
    Await("Message");
    EXPECT_FALSE(Dropdown::Opened());
  };
  Click(PathOf("General/Scale/Dropdown"));
  // A prompt that opens beneath the settings, as others play on, doesn't close the list.
  Execute(DisplayKavonPrompt(KavonModalScope::PlaymatReveals, std::make_shared<FlavoredDismissablePrompt>("-")));
  // Gives the list time to close by mistake; interrupt() then begins by asserting that it is still
  // open.
  RunUntil([] { return false; }, 1);
  interrupt();
  Click("Panel/Buttons/Ok");
  EXPECT_EQ(Screen(), "Settings");

  // The second round opens the list by key. Its entries are gone once the message has closed it,
  // so the selection has to return to the dropdown itself.
  Stroke(Key::Down);
  EventSystem::Current()->Select(&Setting<Dropdown>("General/Scale").Object());
  Stroke(Key::Return);
  interrupt();
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Settings");
  EXPECT_EQ(EventSystem::Current()->Selected(), &Setting<Dropdown>("General/Scale").Object());
}

TEST_F(SettingsScreen, AMatchThatEndsBehindTheRulesLeadsOverItsResultsToTheLanding) {
  LaunchToLanding();
  ASSERT_NO_FATAL_FAILURE(Play());
  Stroke(Key::Escape);
  Click("Panel/Buttons/Rules");
  // Empty results are enough and spare the test from playing a match to its end. They arrive while
  // the rules lie over the settings, and both have to make way for the results.
  Execute(std::make_shared<GameResultsCommand>(std::make_shared<GameResults>()));
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Game Results"; }));
  Settle();
  ASSERT_NO_FATAL_FAILURE(ReachLandingBy("Continue"));
}

}  // namespace
}  // namespace client::menus
