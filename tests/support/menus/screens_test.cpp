#include "support/menus/screens_test.h"

#include <string>

#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/settings/prefs.h"

namespace client::menus {

void ScreensTest::SeeAllScreens() {
  hurries = true;
  Configure(standin::PublishNews(service.network, {{.id = "market",
                                                    .title = "The market is open",
                                                    .description = "Bring something to trade.",
                                                    .article = "<p>Stalls are going up in every clearing.</p>",
                                                    .link = "https://example.org"}}) +
            standin::PublishMessageOfTheDay(service.network, "Welcome to the stand-in."));
  standin::Account& ada = service.accounts.Add("Ada");
  standin::Account& bob = service.accounts.Add("Bob");
  service.social.Befriend(ada, bob);
  // Bob takes one of three human seats, so the game still has room for Ada. The password is what
  // makes Join lead to the password screen in seeSignedIn().
  service.lobby.Create(
      {.plan = {.players = {{&bob, {{"Faction", "OstrelBryx"}}}}}, .humanSeats = 3, .password = "oak"});

  // This line gives the chat a sender to click on, which the three pictures after "online-chat"
  // need.
  service.lobby.Chat(bob, "Anyone for a match?");

  // The plain launch stops at the tutorial offer, which has to be pictured before
  // LaunchToLanding() goes past it.
  Launch();
  Await("Tutorial Offer");
  Picture("tutorial-offer");
  // A fatal failure in a called function doesn't end this one by itself. Without the macro, every
  // later stop would fail too for want of a landing menu.
  ASSERT_NO_FATAL_FAILURE(LaunchToLanding());
  for (const char* lesson : {"Tutorial01", "Tutorial02", "Tutorial03"})
    OfflineChallenges::Get().MarkChallengeComplete(lesson);
  // With this set, the practice game isn't suggested over the lessons, and the way to "lessons"
  // ends on the expected screen.
  KavonPrefs().SeenTutorialPracticeGamePrompt.Set(true);
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  seeSignedOut();
  SignIn(ada);
  // Signing in can end on another screen, but each way in seeSignedIn() starts from the landing
  // menu.
  goHome();
  seeSignedIn();

  Configure("DemoBuild=true\n");
  // The demo setting was configured while the program was running, so the program is started again
  // before its picture is taken.
  ASSERT_NO_FATAL_FAILURE(LaunchToLanding());
  see("demo-factions", {"Buttons/Play"});
}

// Must run before SignIn(), since the last three ways expect the account tool to open the sign-in
// dialog. After signing in, the same button leads to the account.
void ScreensTest::seeSignedOut() {
  const std::string pages = "Panel/Content/Pages/";
  const std::string more = pages + "General/Rows/More/", windowed = pages + "Video/Rows/Windowed";
  // A Way holds views, not strings. Joined paths are therefore kept in locals that outlive the
  // calls of see().
  const std::string agreement = more + "Agreement", feedback = more + "Feedback";

  see("landing", {});
  see("quit", {"Buttons/Quit"});
  see("settings-general", {"Buttons/Settings"});
  see("settings-gameplay", {"Buttons/Settings", "Panel/Content/Tabs/Gameplay"});
  see("settings-video", {"Buttons/Settings", "Panel/Content/Tabs/Video"});
  see("settings-audio", {"Buttons/Settings", "Panel/Content/Tabs/Audio"});
  see("settings-confirm-screen", {"Buttons/Settings", "Panel/Content/Tabs/Video", windowed});
  see("rules", {"Buttons/Settings", "Panel/Buttons/Rules"});
  see("agreement", {"Buttons/Settings", agreement});
  see("feedback", {"Buttons/Settings", feedback});

  see("modes", {"Buttons/Play"});
  see("set-up", {"Buttons/Play", "Solo"});
  see("set-up-details", {"Buttons/Play", "Solo", "Details"});
  see("set-up-automated", {"Buttons/Play", "Solo", "Seat 3/Band/Arrows/Next", "Seat 3/Settings"});
  see("set-up-together", {"Buttons/Play", "Solo", "Start"});
  see("set-up-people", {"Buttons/Play", "Pass and Play"});
  see("challenges", {"Buttons/Play", "Challenges"});
  see("lessons", {"Buttons/Lessons"});
  see("practice", {"Buttons/Lessons", "Advanced/Practice"});
  see("achievements", {"Tools/Achievements"});
  see("news", {"Tools/News"});
  see("news-page", {"Tools/News", "Panel/Content/Tiles/Tile 1"});

  see("sign-in", {"Tools/Account"});
  see("new-account", {"Tools/Account", "Panel/Content/More/New"});
  see("forgotten-password", {"Tools/Account", "Panel/Content/More/Forgot"});
}

void ScreensTest::seeSignedIn() {
  const std::string_view confirm = "Panel/Buttons/Confirm";
  see("account", {"Tools/Account"});
  see("change-password", {"Tools/Account", "Panel/Content/Change Password"});
  see("friends", {"Tools/Friends"});
  see("add-friend", {"Tools/Friends", "Panel/Buttons/Add"});
  // Bob is a friend but doesn't sign in during this test, so his row is looked up under Offline.
  see("friend-game", {"Tools/Friends", "Panel/Content/List/Viewport/Content/Offline/Rows/Friend/Play"});
  see("leaderboards", {"Tools/Leaderboards"});
  see("online", {"Buttons/Online"});
  see("online-queues", {"Buttons/Online", "Find"});
  const std::string_view chat = "Chat/Open", sender = "Chat/Panel/Lines/Viewport/Content/Line/Head/Sender";
  see("online-chat", {"Buttons/Online", chat});
  see("online-chat-sender", {"Buttons/Online", chat, sender});
  see("online-chat-block", {"Buttons/Online", chat, sender, "Panel/Buttons/Block"});
  // The last two steps press the same path twice, because confirming the first dialog leads to
  // another with a button at the same place.
  see("online-chat-report", {"Buttons/Online", chat, sender, "Panel/Buttons/Block", confirm, confirm});
  see("online-new", {"Buttons/Online", "Create"});
  see("online-details", {"Buttons/Online", "Create", "Details"});
  const std::string_view game = "Columns/Open/List/Viewport/Content/Game";
  see("online-waiting-room", {"Buttons/Online", game});
  see("online-password", {"Buttons/Online", game, "Join"});
}

void ScreensTest::see(std::string_view picture, const Way& way) {
  // Adds the picture's name to the failures of press() and goHome(), which otherwise wouldn't tell
  // which stop they belong to.
  SCOPED_TRACE(picture);
  for (const std::string_view path : way) press(path);
  Picture(std::string(picture));
  goHome();
}

// Clicks, and waits for the next screen. If it needs an answer from a service, a spinner appears first.
void ScreensTest::press(std::string_view path) {
  Click(path);
  // An empty name means that no screen is ready yet, so it counts as waiting, like the spinner. A
  // timeout is recorded, but the walk goes on.
  EXPECT_TRUE(RunUntil([this] { return !Screen().empty() && Screen() != "Waiting For Server"; }, 15)) << path;
  Settle();
}

void ScreensTest::goHome() {
  // One Escape may close just one layer, so it is repeated. The limit of 9 turns a screen that
  // can't be left into a failure instead of an endless loop.
  for (int strokes = 0; strokes < 9 && Screen() != "Landing"; ++strokes) Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Landing");
}

}  // namespace client::menus
