/*
 * Steers the client's menus as a user would, against a service that lives inside the test. The
 * constructor fills that service with news, a friend and challenge records, Launch() and Arrive()
 * bring the client to the landing, and an errand then goes from screen to screen with press(),
 * type() and reach(). These return false when the expected screen doesn't come, so an errand is a
 * chain that stops at the first step that fails. Their waits go through runUntil(), which bounds
 * them. Recover() clears away faults and leftovers, so that the next round starts from the same
 * place.
 */
#include "fuzz/visit_test.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/core/scene/or_throw.h"
#include "client/core/settings/configuration.h"
#include "client/match/magnifier/beside.h"
#include "client/menus/account/login.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/finder.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "support/player/sight.h"
#include "support/service/publications.h"

namespace client::menus {
namespace {

constexpr char confirm[] = "Panel/Buttons/Confirm";
// Typed into both "Password" and "Retype", because the two fields have to agree.
constexpr char newPassword[] = "Abcdefg1";

// Returns whether this leads away from a table. Escape opens the settings there, which have "Save" and "Resign".
bool leadsFromTable(const match::Sighted& thing) {
  const std::string& name = thing.object->Name();
  return name == "Save" || name == "Resign" || name == "Confirm";
}

}  // namespace

// The lambdas capture nothing, since Errand keeps them as plain function pointers. That is why
// each gets the test as a parameter.
std::span<const VisitTest::Errand> VisitTest::Errands() {
  // clang-format off
  static constexpr Errand errands[] = {
      {"StartAndReadNews", [](VisitTest& test) {
         test.Launch();
         // The result is dropped on purpose: without a token after 8 seconds the errand goes on to
         // the news all the same.
         test.runUntil([] { return AccountProvider::Token() != nullptr; }, 8);
         return test.press("Landing", "Tools/News") && test.reach("News");
       }},
      {"SignIn", [](VisitTest& test) {
         test.signOut();
         return test.signIn() && test.reach("Landing") && AccountProvider::Token();
       }},
      {"Register", [](VisitTest& test) {
         test.signOut();
         // Shares its counter with stranger(), so a name is not used twice in one test, even if
         // the errand runs again: "Newcomer1", then perhaps "Newcomer3".
         const std::string name = fmt::format("Newcomer{}", ++test.strangers);
         return test.press("Landing", "Tools/Account") && test.press("Login", "Panel/Content/More/New") &&
                test.type("Create Account", "Email", name + "@example.org") &&
                test.type("Create Account", "Screen Name", name) &&
                test.type("Create Account", "Password", newPassword) &&
                test.type("Create Account", "Retype", newPassword) && test.press("Create Account", confirm) &&
                test.reach("Message");
       }},
      {"ForgetPassword", [](VisitTest& test) {
         test.signOut();
         // Screen() is asked only after "Forgot" has been pressed, because && evaluates from left
         // to right. So this step accepts whichever screen is open by then.
         return test.press("Landing", "Tools/Account") && test.type("Login", "Email", test.ada.email) &&
                test.press("Login", "Panel/Content/More/Forgot") && test.press(test.Screen(), confirm) &&
                test.reach("Message");
       }},
      {"AddFriend", [](VisitTest& test) {
         return test.press("Landing", "Tools/Friends") && test.press("Friends", "Panel/Buttons/Add") &&
                test.type("Add Friend", "Who", test.stranger().Name()) && test.press("Add Friend", confirm) &&
                test.reach("Message");
       }},
      {"AcceptFriend", [](VisitTest& test) {
         // The invitation has to exist before the list of friends opens, because the errand
         // presses "Accept" in its row.
         test.service.social.Invite(test.stranger(), test.ada);
         return test.press("Landing", "Tools/Friends") &&
                test.press("Friends", "Panel/Content/List/Viewport/Content/Invitations/Rows/Friend/Response/Accept") &&
                test.reach("Friends");
       }},
      {"Leaderboards", [](VisitTest& test) {
         return test.press("Landing", "Tools/Leaderboards") && test.reach("Leaderboards");
       }},
      {"CreateGame", [](VisitTest& test) {
         return test.press("Landing", "Buttons/Online") && test.press("Online Games", "Create") &&
                test.press("Create Game", "Create") && test.press("Waiting Room", "Leave") &&
                test.reach("Online Games");
       }},
      {"JoinGame", [](VisitTest& test) {
         // Bob takes one of three human seats. When Ada joins, one is still empty, and she can
         // leave the waiting room again.
         test.service.lobby.Create({.plan = {.players = {{&test.bob, {{"Faction", "OstrelBryx"}}}},
                                             .computers = 1,
                                             .options = {{"Timers", "300"},
                                                         {"BannedFactions", "6,7"},
                                                         {"AIPlayerMetadata.0", "11;;0;9;;0"}}},
                                    .humanSeats = 3});
         return test.press("Landing", "Buttons/Online") &&
                test.press("Online Games", "Columns/Open/List/Viewport/Content/Game") &&
                test.press("Waiting Room", "Join") && test.press("Waiting Room", "Leave") && test.reach("Online Games");
       }},
      {"Queue", [](VisitTest& test) {
         return test.press("Landing", "Buttons/Online") && test.press("Online Games", "Find") &&
                test.press("Matchmaking", "Panel/Content/Any/Join") &&
                test.press("Matchmaking", "Panel/Content/Any/Leave") &&
                test.press("Matchmaking", "Panel/Content/Two/Join") &&
                test.press("Matchmaking", "Panel/Content/Two/Leave") && test.reach("Matchmaking");
       }},
      {"FriendGame", [](VisitTest& test) {
         // With this setting the errand ends before the match, because other tests make the requests of a match fail.
         Configuration::Find()->SetWithoutSave("AllowInsecureGameSessions", "false");
         // Kept in a variable instead of returned at once, so that the setting is put back whether
         // or not the chain got to its end.
         const bool isTold = test.press("Landing", "Tools/Friends") &&
                             test.press("Friends", "Panel/Content/List/Viewport/Content/Offline/Rows/Friend/Play") &&
                             test.press("Friend Game", confirm) && test.reach("Message");
         Configuration::Find()->SetWithoutSave("AllowInsecureGameSessions", "true");
         return isTold;
       }},
  };
  // clang-format on
  return errands;
}

VisitTest::VisitTest() {
  standin::Network& network = service.network;
  // Each call puts its answers on the network and returns a piece of configuration. Configure()
  // needs all the pieces joined together.
  const std::string published =
      PublishNews(network,
                  {{.id = "market", .title = "The market", .description = "It is open.", .picture = "a/b.png"},
                   {.id = "keep", .title = "The keep", .article = "<p>It holds.</p>", .link = "https://example.org"}}) +
      PublishUpdate(network, 1, 0, 0) + PublishMessageOfTheDay(network, "Welcome");
  // The end of this path is the .picture of the first news item above. Change both together.
  network.Serve("/news/pictures/kavon/a/b.png", standin::PngOf(R"(<svg width="8" height="8"/>)"));
  Configure(published);
  service.social.Befriend(ada, bob);
  service.challenges.records[ada.id].progress = {{1, 1}, {2, 3}};
}

// Ignores complaints. The log is full of what the service has done, and a client that got wrong data says wrong things.
VisitTest::~VisitTest() {
  // The handlers go first, so that nothing the service still does calls into a test that is being
  // destroyed.
  service.network.onHeard = nullptr;
  service.network.onSending = nullptr;
  service.network.TakeComplaints();
  TakeComplaints();
}

void VisitTest::Launch() {
  for (const auto& game : service.games.All())
    if (!game->IsOver() && !game->Seats(ada))
      for (const standin::Player& player : game->plan.players) game->Resign(*player.account);
  HostedMatchTest::Launch();
  note("starts the program");
  // A link counts for one start only. It is cleared after the base class has launched, so the next
  // Launch() begins without it.
  options.link.clear();
  // Reset only now, so that the end of an earlier run doesn't count for this one. Assigning the
  // subscription below replaces the one from the last launch. Once a request to quit has gone
  // through, a refused one later doesn't set the flag back.
  hasQuit = false;
  quitting = Platform::Main().OnQuitting.Listen(
      [this](const Platform::QuitRequest& request) { hasQuit = hasQuit || !request.refused; });
}

void VisitTest::Arrive() {
  LaunchToLanding();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  ASSERT_TRUE(signIn() && press("Agreement", "Panel/Content/Toggles/Accept") && press("Agreement", confirm));
  // The news open by themselves after the first sign-in.
  Await("News");
  // Closes the news through GoHome() and checks account, token and connection, so a first start
  // ends in the same state as every later recovery.
  Recover();
}

bool VisitTest::GoHome() {
  // A long wait can be left, and a question may be in front of it.
  const auto mayPress = [this] { return !isWaiting() || Screen() == "Way Out" || Screen() == "Question"; };
  // Bounds the number of rounds, while longestWait bounds the wait in each. A round that finds the
  // screen busy again uses up one of the 40 as well.
  for (int presses = 0; presses < 40; ++presses) {
    if (!runUntil(mayPress, longestWait)) return false;
    // A condition that is never true simply lets 0.7 seconds pass. The screen may have changed
    // meanwhile, so mayPress() is asked again before anything is pressed.
    runUntil([] { return false; }, 0.7);
    if (!mayPress()) continue;
    if (Screen() == "Landing") return true;
    // Like a message, a question says what has happened.
    if (Screen() == "Message" || Screen() == "Question" || Screen() == "Way Back")
      told.push_back(Text("Panel/Content/Message"));
    InputScript& script = Platform::Main().Script();
    const std::vector<match::Sighted> things = match::ChoosableOnScreen();
    const auto leads = std::ranges::find_if(things, leadsFromTable);
    // Only in a match is a button clicked to get away. Elsewhere "Save" or "Confirm" would carry
    // out what the screen offers, where Escape only goes back.
    const bool leaves = Whereabouts::Now() == Place::Match && leads != things.end();
    if (Screen() == "Live Notification")
      Aim("Panel/Buttons/Deny");  // no key does this, to prevent mistakes
    else
      leaves ? script.Click(leads->point) : script.Stroke(Key::Escape);
    Platform::Main().RunScript();
  }
  return false;
}

void VisitTest::Recover() {
  impatient = false;
  // Faults end before anything else, because leaving tables, going home and signing in all need a
  // service that answers.
  service.network.StopFailing();
  service.network.ComeBack();
  // Walks through a copy, because leaving changes the list of open tables. The first player of
  // each leaves.
  for (const auto& game : std::vector(service.lobby.Open()))
    service.lobby.Leave(game.plan.id, *game.plan.players[0].account);
  for (const auto& game : service.games.All())
    for (const standin::Player& player : game->plan.players)
      if (!game->IsOver() && game->Seats(*player.account)) game->Resign(*player.account);
  ASSERT_TRUE(GoHome()) << Screen();
  // An attempt to sign in may still be running from before, and its end may bring up a message. So
  // the way home is taken once more after it.
  ASSERT_TRUE(runUntil([] { return AccountProvider::Find().State() != SignInState::Running; }, longestWait) && GoHome())
      << Screen();
  // Signs in afresh if another account is in, if there is no token, or if the token is there but
  // the platform isn't connected.
  if (AccountProvider::LocalAccountID() != ada.id || !AccountProvider::Token() ||
      !PlatformProvider::Find().Connected()) {
    signOut();
    // Messages about an outage may come in between.
    for (int attempts = 3; attempts > 0 && !AccountProvider::Token(); --attempts)
      ASSERT_TRUE(GoHome() && (signIn(), GoHome()));
    ASSERT_TRUE(AccountProvider::Token()) << Screen() << testing::PrintToString(told) << '\n'
                                          << CommandExecutor::GetExecutingCommands();
  }
  // Messages from the way back are dropped too, so that `told` starts empty for whatever comes
  // next.
  told.clear();
}

bool VisitTest::isWaiting() const {
  // The user must stay, for example, in a room whose match is about to start.
  const bool mustStay = std::ranges::any_of(match::OpenPrompts(), [](const IPrompt* prompt) {
    // A prompt without this interface never holds the user, so it doesn't count as a reason to
    // wait.
    const auto* room = dynamic_cast<const IDynamicBackPrompt*>(prompt);
    return room && !room->CanBack();
  });
  // In a match it is normal that no menu screen is open. Anywhere else an empty name means that
  // the next screen is still to come.
  const bool isBare = Screen().empty() && Whereabouts::Now() != Place::Match;
  return isBare || Screen() == "Splash" || mustStay ||
         KavonGenericPrompter::For(KavonModalScope::Curtain)->IsPrompting();
}

bool VisitTest::runUntil(const std::function<bool()>& condition, double limit) {
  Clock& clock = Clock::Main();
  const double start = clock.RealTime();
  RunUntil(
      [&] {
        // While impatient, each check made more than 2 seconds after the start moves the clock on
        // by 0.5. Shorter waits keep their normal pace.
        if (impatient && clock.RealTime() > start + 2) clock.Advance(0.5);
        return condition() || clock.RealTime() > start + limit;
      },
      limit);
  // Asks the condition once more, so the result tells how things stand now and not why the wait
  // ended. A condition must therefore bear being called often, and one that is only true for a
  // moment may be missed.
  return condition();
}

void VisitTest::runFor(double seconds) {
  runUntil([this] { return hasQuit; }, seconds);
}

void VisitTest::note(const std::string& line) {
  // At 12.34 seconds on the landing a line begins with "   12.3 [Landing] ", so the times line up.
  diary += fmt::format("{:7.1f} [{}] {}\n", Clock::Main().RealTime(), Screen(), line);
}

// Between two screens of a flow there may be some frames without a spinner.
bool VisitTest::reach(std::string_view screen) {
  // With nothing to wait for, each look takes about half a second, so a wrong screen is given up
  // after some 3 seconds. The screen has to be the right one at the end of a look, which skips
  // those that only flash by.
  for (int looks = 0; looks < 6; ++looks) {
    runUntil([this] { return !isWaiting(); }, longestWait);
    runUntil([] { return false; }, 0.5);
    if (Screen() == screen && !isWaiting()) return true;
  }
  return false;
}

void VisitTest::use(std::string_view path) { hand.Press(At(path), match::ScreenAreaOf(At(path)).Center()); }

bool VisitTest::press(std::string_view screen, std::string_view path) {
  // Waits for a row that hasn't come yet, as a person would, also while a broken connection is made again.
  for (int looks = 0; looks < 3; ++looks) {
    if (!reach(screen)) return false;
    try {
      // Called only for the exception it throws while the object isn't there. The catch below then
      // waits and looks again.
      At(path);
      runUntil([] { return false; }, 0.35);  // nobody presses what has come this very moment
      use(path);
      runUntil([] { return false; }, hand.Pause());
      return true;
    } catch (const std::runtime_error&) {
      // Waits until the screen changes, which may take up to longestWait. The next look calls
      // reach() again, so a screen that has gone for good makes press() return false.
      runUntil([&] { return Screen() != screen; }, longestWait);
    }
  }
  return false;
}

bool VisitTest::type(std::string_view screen, std::string_view field, const std::string& text) {
  if (Screen() != screen && !reach(screen)) return false;
  // Sets the text directly instead of striking keys. The field has to be somewhere below
  // "Panel/Content/", and `field` is the path from there.
  OrThrow(At("Panel/Content/" + std::string(field)).FindBelow<TextInput>()).SetText(text);
  return true;
}

bool VisitTest::signIn() {
  // Returns once the button has been pressed, not once Ada is signed in. A caller that needs the
  // token has to wait for it or check it.
  return press("Landing", "Tools/Account") && type("Login", "Email", ada.email) &&
         type("Login", "Password", ada.password) && press("Login", confirm);
}

void VisitTest::signOut() {
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
}

// Returns an account whose name sorts before those of all earlier ones, so that it is the first in a list.
standin::Account& VisitTest::stranger() { return service.accounts.Add(fmt::format("Abel{}", 9000 - ++strangers)); }

std::string WayTo(const SceneObject* object) {
  std::string way;
  // Builds the path from the end, putting each name in front. The topmost object has no parent and
  // is left out, so Play below Buttons below Landing gives "/Landing/Buttons/Play" if Landing has
  // a parent. A null object gives an empty string.
  for (; object && object->Parent(); object = object->Parent()) way = '/' + object->Name() + way;
  return way;
}

}  // namespace client::menus
