/*
 * Follows the client from its launch over the splash to the landing menu, and checks what it takes
 * over on the way: language, window, layout and quality. Later tests open the console over the
 * menus and check that keys and selection return to where they were. Values in options count for
 * the launch that comes after them, while preferences changed in one run are mostly judged after
 * the next launch.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "client/menus/startup/console.h"
#include "client/menus/startup/game_init.h"
#include "client/menus/startup/locale_choice.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/console/debug_tools.h"
#include "client/ui/console/log_views.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/localization/localizer.h"
#include "foundation/logging/debug.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/template.h"
#include "platform/storage/files.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "runtime/object_path.h"
#include "support/menus/menus_test.h"

namespace client::menus {
namespace {

using StartUp = MenusTest;

std::string activeScene() { return Scenes::Main().Active().Name(); }

TEST_F(StartUp, TheSplashEndsByItselfOrAtAnyPress) {
  // The empty first entry is the run without a press, in which the splash has to end by itself.
  // The others are one press each by mouse, touch, keyboard and gamepad.
  const std::function<void(InputScript&)> presses[] = {nullptr, [](InputScript& script) { script.Click({9, 9}); },
                                                       [](InputScript& script) { script.Tap({9, 9}); },
                                                       [](InputScript& script) { script.Stroke(Key::Escape); },
                                                       [](InputScript& script) { script.Press(GamepadButton::South); }};
  for (const auto& press : presses) {
    Launch();
    // Otherwise the offer of the first lesson could come up over the landing menu.
    Prefs().ShowTutorialClient.Set(false);
    ASSERT_TRUE(RunUntil([] { return activeScene() == "Splash"; }, 0.2));
    if (press) press(Platform::Main().Script().Wait(5));
    // Half a second is enough only after a press. Without one the splash must still be there, and
    // its own end falls into the 3 seconds allowed below.
    EXPECT_EQ(RunUntil([] { return activeScene() == "Menus"; }, 0.5), bool(press));
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }, 3));
    // The press that ended the splash must not act a second time on the landing menu, where
    // Escape, for example, would ask about quitting.
    Settle();
    EXPECT_EQ(Screen(), "Landing");
  }
}

TEST_F(StartUp, ANewcomerIsOfferedTheFirstLessonOnceTheLandingMenuStandsFree) {
  Launch();
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }));
  RunUntil([] { return false; }, 0.2);
  Click("Buttons/Settings");
  // The offer has 6 seconds to come up over the settings by mistake. It has to wait until Escape
  // has freed the landing menu.
  RunUntil([] { return false; }, 6);
  EXPECT_EQ(Screen(), "Settings");
  Stroke(Key::Escape);
  Await("Tutorial Offer");
}

TEST_F(StartUp, QuittingIsAskedFirst) {
  LaunchToLanding();
  bool quits = false;
  const Subscription listening = Platform::Main().OnQuitting.Listen([&](Platform::QuitRequest&) { quits = true; });
  Stroke(Key::Escape);
  EXPECT_EQ(Text("Panel/Content/Message"), "Do you want to quit?");
  // The second Escape answers the question with no, so the listener must not have been called.
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Landing");
  EXPECT_FALSE(quits);

  Click("Buttons/Quit");
  Click("Panel/Buttons/Confirm");
  EXPECT_TRUE(quits);
}

TEST_F(StartUp, TheDevicesLanguageCountsOnlyTheFirstTime) {
  for (const char* language : {"fr", "de"}) {
    Launch();
    // Set after Launch, but still before the client chooses its locale. The first run stores
    // French; the second finds a German device and has to keep what is stored.
    Device::Main().facts.language = language;
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }));
    EXPECT_EQ(Prefs().SavedLocale.Get(), Locale::fr_FR);
    // The locale is French but the text English: a locale without texts of its own falls back to
    // English.
    EXPECT_EQ(Text("Buttons/Quit"), "Quit");
  }
  EXPECT_EQ(LocaleForFirstStart("cs"), Locale::cs_CZ);
  // A language without a locale of its own leads to en_US.
  EXPECT_EQ(LocaleForFirstStart("pt"), Locale::en_US);
}

TEST_F(StartUp, AnotherLanguageBuildsTheMenusAnew) {
  const TemporaryFolder content;
  options.content = content.Path();
  // The test adds a language, so it works on a copy, and the shared content folder stays as it is.
  // The copy has to be complete before the launch reads it.
  std::filesystem::copy(Content::FindFolder(), options.content, std::filesystem::copy_options::recursive);
  // One file with a single text is enough to make German a choice. The list below then has two
  // options, and Deutsch is number 1.
  files::Write(options.content / "Localization/de_DE.txt", "menu.landing.quit=Beenden\n");
  LaunchToLanding();

  SceneObject& list = Content::Main().Load<Template>("ui/dropdown")->Instantiate(&At("Buttons"));
  list.Add<LocaleDropdown>();
  EXPECT_THAT(list.Find<Dropdown>()->Options(), testing::ElementsAre("English", "Deutsch"));
  // The choice builds the menus anew, and the list sits among them. It isn't used after this line;
  // the checks look up their objects again by path.
  list.Find<Dropdown>()->SetValue(1);
  RunUntil([] { return false; }, 2);
  EXPECT_EQ(Text("Buttons/Quit"), "Beenden");
  EXPECT_EQ(Prefs().SavedLocale.Get(), Locale::de_DE);
  Click("Buttons/Settings");
  EXPECT_EQ(At("Panel/Content/Pages/General/Rows/Language/Flag").Find<Image>()->Shown()->Path(), "art/flags/de_DE");
}

TEST_F(StartUp, ScreenLayoutAndQualityAreAsTheyWereLeft) {
  LaunchToLanding();
  // The override is stored as a plain number; 2 is read back below as LayoutPlatform::Phone.
  KavonPrefs().PlatformOverride.Set(2);
  Prefs().QualityPreference.Set(1);
  // The settings screen isn't opened here. Resizing the window has to be enough for its size to be
  // stored.
  Window::Main().Resize({1400, 900}, /*fullScreen=*/false);
  Settle();

  LaunchToLanding();
  EXPECT_EQ(Prefs().Screen.Get(), (ScreenSettings{{1400, 900}, true}));
  EXPECT_EQ(PlatformUtil::CurrentPlatform(), LayoutPlatform::Phone);
  EXPECT_EQ(Window::Main().qualityLevel, 1);
}

TEST_F(StartUp, TheConsoleTakesAllKeysAndOnlyADevelopersWordsChangeWhatIsThePlayers) {
  LaunchToLanding();
  Click("Buttons/Settings");
  std::vector<std::string> log;
  const Subscription listening = ListenToLog([&](const LogEntry& entry) { log.push_back(entry.Text); });
  // The console counts as open as long as its log view exists in a scene.
  const auto isOpen = [] { return Scenes::Main().Find<LogToRichText>() != nullptr; };
  Stroke(Key::BackQuote);
  ASSERT_TRUE(RunUntil(isOpen, 2));
  Settle();
  // This run has no developer argument, so two of these lines must be refused because they would
  // change the player's data. The word help comes last since the checks below read its text from
  // the end of the log.
  for (const std::string_view line : {"helo", "achieve 3", "clear saves", "save helo", "help"})
    Platform::Main().Script().Type(line).Stroke(Key::Return).Wait(5);
  Platform::Main().RunScript();
  Picture("console_help");
  EXPECT_THAT(log, testing::Contains(testing::StartsWith("The console doesn't know \"helo\"")));
  EXPECT_THAT(log, testing::Contains(testing::HasSubstr("changes the player's own data")).Times(2));
  EXPECT_THAT(log.back(), testing::HasSubstr("\nping: "));
  EXPECT_THAT(log.back(), testing::Not(testing::HasSubstr("clear saves")));

  // After a click beside the input line, the line still gets all keys.
  Platform::Main().Script().Click({300, 500}).Wait(5).Stroke(Key::Up).Stroke(Key::Return).Wait(5);
  Platform::Main().RunScript();
  EXPECT_THAT(log.back(), testing::HasSubstr("\nping: "));
  const auto closes = [&] {
    Stroke(Key::Escape);
    return RunUntil([&] { return !isOpen(); }, 2);
  };
  EXPECT_TRUE(closes());
  // The Escape that closed the console must not reach the settings beneath, or they would be
  // closed too.
  EXPECT_EQ(Screen(), "Settings");

  // The input line also gets all keys of a player who doesn't use the mouse.
  Stroke(Key::Right);
  Stroke(Key::BackQuote);
  ASSERT_TRUE(RunUntil(isOpen, 2));
  Settle();
  Platform::Main().Script().Type("ping").Stroke(Key::Return).Wait(5).Stroke(Key::Up).Stroke(Key::Return).Wait(5);
  Platform::Main().RunScript();
  // Typed once and fetched back once with Up, so the same line has run twice.
  EXPECT_THAT(log, testing::Contains("Running cheat: ping").Times(2));
  EXPECT_TRUE(closes());
  EXPECT_EQ(Screen(), "Settings");
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(StartUp, AfterTheConsoleTheSelectionIsWhereItWasAlsoForWhoUsesTheMouseThere) {
  LaunchToLanding();
  Stroke(Key::Down);
  Stroke(Key::Down);
  const SceneObject* before = EventSystem::Current()->Selected();
  // BackQuote opens the console and closes it again. The second pass adds a click in between,
  // which must not cost the menu beneath its selection.
  for (const bool usesMouse : {false, true}) {
    Stroke(Key::BackQuote);
    Settle();
    if (usesMouse) Platform::Main().Script().Click({300, 500}).Wait(5);
    Stroke(Key::BackQuote);
    Settle();
    if (usesMouse) Stroke(Key::Left);  // only shows where it is
    EXPECT_EQ(EventSystem::Current()->Selected(), before);
  }
}

TEST_F(StartUp, TheConsoleOpensWhenItIsAskedForAndShowsWhatIsThere) {
  options.arguments = {std::string(DeveloperArgument)};
  LaunchToLanding();
  const auto isOpen = [] { return Scenes::Main().Find<LogToRichText>() != nullptr; };
  // Only adds to the script. Nothing is typed until RunUntil or RunScript lets the platform go on.
  const auto say = [](std::string_view word) { Platform::Main().Script().Type(word).Stroke(Key::Return).Wait(5); };
  LogError("a fault");
  Settle();
  EXPECT_FALSE(isOpen());

  Stroke(Key::BackQuote);
  EXPECT_TRUE(RunUntil(isOpen, 2));
  Settle();
  say("hierarchy");
  EXPECT_TRUE(RunUntil([] { return Scenes::Main().FindAll<HierarchyItemRenderer>().size() > 100; }, 5));
  Picture("console");
  // The second hierarchy takes the view away again, which is checked below by looking for its
  // items. The words ai and keys also work as switches: this round turns them on, so that texts
  // show as their keys, and the next turns them off.
  for (const char* word : {"hierarchy", "bounds", "rays", "device", "clear saves", "achieve 3", "achieve up to 1005",
                           "achieve nothing", "DisableBugManager=false", "ai", "keys"})
    say(word);
  Platform::Main().RunScript();
  EXPECT_EQ(L::LT("settings.title"), "settings.title");
  EXPECT_TRUE(Debug::LogsAI());
  say("ai");
  say("keys");
  Platform::Main().RunScript();
  EXPECT_EQ(L::LT("settings.title"), "Settings");
  EXPECT_FALSE(Debug::LogsAI());
  EXPECT_EQ(Scenes::Main().Find<HierarchyItemRenderer>(), nullptr);
  Picture("console_rays");
  Stroke(Key::BackQuote);
  EXPECT_TRUE(RunUntil([&] { return !isOpen(); }, 2));
  EXPECT_TRUE(At("Tools/Achievements/Pip").ActiveSelf());
  // The first error left the console closed, as nobody had asked for it yet. Now that it has been
  // opened once, another error brings it back by itself.
  LogError("another one");
  EXPECT_TRUE(RunUntil(isOpen, 2));
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("a fault", "another one"));
}

TEST_F(StartUp, TheLandscapeCoversWindowsOfAnyShape) {
  LaunchToLanding();
  for (const ivec2 size : {ivec2(1280, 720), ivec2(1024, 768), ivec2(1680, 720)}) {
    Window::Main().Resize(size, /*fullScreen=*/false);
    Settle();
    const auto corners = RectOf(*FindObject("Landing Backdrop/Picture")).WorldCorners();
    const vec2 shown(corners[2] - corners[0]);
    EXPECT_NEAR(shown.x / shown.y, 16.0 / 9, 0.01);
    // Covering means that one side fits exactly and the other is at least as long. At 1024 x 768
    // the picture is about 1365 x 768, which leaves 341 and 0; at 1680 x 720 it is 1680 x 945,
    // which leaves 0 and 225. The smaller difference is 0 each time, and a picture that left a gap
    // would make it negative.
    EXPECT_NEAR(std::min(shown.x - size.x, shown.y - size.y), 0, 1);
    Picture("landing" + std::to_string(size.x));
  }
}

}  // namespace
}  // namespace client::menus
