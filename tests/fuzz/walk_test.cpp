/*
 * Lets a user press at random while the service fails and other players act, and reports when she
 * gets stuck or the client shows a wrong account state. Wander() opens a match and then repeats
 * act(), a random pause and hasAWayOn(), where act() draws a press, a key, some typing, a fault, a
 * deed of the others or a restart. Afterwards the test goes home, ends the faults, waits for
 * isStateTrue() and calls Recover() before the second walk. The draws here share one generator, so
 * adding or moving a draw changes what every later one yields for the same seed.
 */
#include <fmt/format.h>

#include <algorithm>
#include <boost/json.hpp>
#include <deque>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/online/own_matches.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/seeded_random.h"
#include "fuzz/damage.h"
#include "fuzz/visit_test.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"
#include "support/player/sight.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;

// What Ada may aim for, besides all the random presses: the names of the buttons that lead there, in order.
const std::vector<std::deque<std::string>> aims = {
    {"Buttons/Play", "Solo", "Start"},
    {"Buttons/Play", "Solo", "Continue"},
    {"Buttons/Play", "Pass and Play", "Start"},
    {"Buttons/Play", "Challenges", "Play"},
    {"Buttons/Lessons", "Tutorial01"},
    {"Buttons/Lessons", "Practice", "Ostrel"},
    {"Buttons/Online", "Game/Play"},
    {"Buttons/Online", "Game/Play"},
    {"Buttons/Online", "Game/Resign"},
    {"Buttons/Online", "Content/Game", "Join"},
    {"Buttons/Online", "Content/Game", "Join", "Leave"},
    {"Buttons/Online", "Create", "Create"},
    {"Buttons/Online", "Create", "Create", "Start"},
    {"Buttons/Online", "Find", "Any/Join"},
    {"Buttons/Online", "Find", "Two/Join"},
    {"Tools/Friends", "Friend/Play", "Buttons/Confirm"},
    {"Tools/Friends", "Buttons/Add", "Buttons/Confirm"},
    {"Tools/Account", "Content/Logout", "Buttons/Confirm"},
    {"Tools/Account", "Change Password", "Buttons/Confirm"},
    {"Tools/Account", "More/New", "Buttons/Confirm"},
    {"Tools/Continue"},
    {"Tools/Leaderboards"},
};

// Ada presses whatever can be pressed, "No" as often as "Yes", while the services fail and come back and the others do
// as they like. There is always something left to press, and a way back to the first screen.
class Walk : public VisitTest {
 protected:
  // In seconds. Some steps follow each other at once, and some things take their time.
  static constexpr double pauses[] = {0, 0.1, 0.3, 0.7, 0.7, 1, 1, 2, 4, 12, 35};

  template <class List>
  auto& pick(List& list) {
    // Each entry is equally likely, so one that is listed twice comes up twice as often. The list
    // must not be empty.
    return list[chance.Next(static_cast<int>(std::size(list)))];
  }

  ~Walk() override {
    // The seed and the diary are what one needs to follow a failed walk. A walk that passes prints
    // nothing.
    if (HasFailure()) fmt::print("Seed {}:\n{}", fuzz::Seed(), diary);
  }

  // Ada begins at a table, and may soon lose the connection to it.
  void Wander(int steps) {
    // Two walks in three begin at a live match, one at a casual one.
    static constexpr const char* matches[] = {"Live", "Live", "Casual"};
    const HostedGame& game = Host(pick(matches));
    note("goes to a match: " + game.plan.matchType);
    match::OwnMatches::Find().Enter(GameID(game.plan.id));
    // Gives the match time to open before the services may go away.
    runFor(10);
    // True for 1 and 2, so this happens in two walks out of three.
    if (chance.Next(3)) {
      note("(the services are away)");
      service.network.GoAway();
    }
    // Stops at the first failure, so that the diary ends close to the step that led to it.
    for (int step = 0; step < steps && !HasFailure(); ++step) {
      act();
      runFor(pauses[chance.Next(std::size(pauses))]);
      // Has to come before hasAWayOn(), which returns true at once for a program that has closed.
      // Launch() resets the flag.
      if (hasQuit) Launch();
      if (hasAWayOn()) continue;
      ADD_FAILURE() << "There is nothing to press on " << Screen() << " at " << EnumUtil::ToString(Whereabouts::Now());
      Picture("no-way-on");
    }
  }

  // Returns whether Ada is signed in and connected, or signed out with a sentence that says so. If she has signed out
  // herself, no sentence is needed.
  bool isStateTrue() {
    const AccountProvider& accounts = AccountProvider::Find();
    // Signed out is fine in three cases: no user is remembered, Ada has chosen to stay signed out,
    // or the landing says that the login was lost.
    if (accounts.State() == SignInState::Out)
      return LoginPrefs().RememberedUser.Get().empty() || LoginPrefs().StaysSignedOut.Get() ||
             Text("User") == L::LT("login.lost");
    boost::system::error_code unreadable;
    // Signed in is true only if both sides agree: the client says so and shows the right name, and
    // the service knows the token it holds. With the error code, an unreadable token is parsed to
    // a null value instead of throwing.
    return accounts.State() == SignInState::In && PlatformProvider::Find().MaxRosterLimit() > 0 &&
           PlatformProvider::Find().Connected() && Text("User") == "Signed in as " + AccountProvider::Username() &&
           service.accounts.Bearer(boost::json::parse(AccountProvider::TokenString().Reveal(), unreadable));
  }

  // No exception may be logged, except for a match that doesn't come.
  const Subscription exceptions = ListenToLog([](const LogEntry& entry) {
    if (entry.Kind == LogKind::Exception && entry.Text.find("The online match didn't come") == std::string::npos)
      ADD_FAILURE() << entry.Text << '\n' << entry.StackTrace;
  });

 private:
  // Waits until something can be pressed. Returns false if that takes too long, but a spinner may take longer.
  bool hasAWayOn() {
    // Time under a spinner and time without one are counted apart, in steps of half a second. A
    // screen with nothing to press fails at 10.5 seconds of idling, but a spinner may go on for
    // longestWait. The two add up over the whole wait, so a spinner that comes and goes doesn't
    // start the count again.
    for (double idle = 0, busy = 0; !hasQuit && match::ChoosableOnScreen().empty(); runFor(0.5)) {
      (KavonGenericPrompter::For(KavonModalScope::Curtain)->IsPrompting() ? busy : idle) += 0.5;
      if (idle > 10 || busy > longestWait) return false;
    }
    return true;
  }

  // ---- What they do

  void act() {
    // Seven of the twelve numbers go to the default, so most steps are presses. Faults, deeds of
    // the others and keys get one number each.
    switch (chance.Next(12)) {
      case 0:
        return befall();
      case 1:
        return interfere();
      case 2: {
        static constexpr Key keys[] = {Key::Escape, Key::Escape, Key::Escape, Key::Return, Key::Return,
                                       Key::Up,     Key::Down,   Key::Left,   Key::Right,  Key::Tab};
        const Key key = pick(keys);
        note(EnumUtil::ToString(key));
        Platform::Main().Script().Stroke(key);
        return Platform::Main().RunScript();
      }
      case 3:
        // Three times in four this is one more press, so the program is started again in about one
        // step of 48.
        if (chance.Next(4)) return press();
        return Launch();
      case 4:
        // Fills the fields and then presses something, so that a form is sometimes sent with its
        // text in place.
        fillIn();
        [[fallthrough]];
      default:
        press();
    }
  }

  void press() {
    const std::vector<match::Sighted> things = match::ChoosableOnScreen();
    if (things.empty()) return;
    // A new aim is chosen only on the landing, where all of them begin, and only when the last is
    // used up or dropped. One time in three it is the first of the list, which is thereby likelier
    // than the others.
    if (aim.empty() && Screen() == "Landing") aim = chance.Next(3) ? pick(aims) : aims.front();
    auto thing = things.begin() + chance.Next(static_cast<int>(things.size()));
    const auto leads = [this](const match::Sighted& each) {
      // The slash makes whole names match: "Play" fits "/Landing/Buttons/Play" but would not fit a
      // button called "Replay".
      return !aim.empty() && WayTo(each.object.Get()).ends_with('/' + aim.front());
    };
    // When the next button of the aim is there, it is taken three times in four, and its name is
    // removed so that the following one is looked for. Otherwise the random choice from above
    // stands, and one time in four the aim is forgotten, so that Ada doesn't hold on to one that
    // can't be reached.
    if (const auto next = std::ranges::find_if(things, leads); next != things.end() && chance.Next(4)) {
      thing = next;
      aim.pop_front();
    } else if (chance.Next(4) == 0) {
      aim.clear();
    }
    note(WayTo(thing->object.Get()));
    InputScript& script = Platform::Main().Script();
    script.Click(thing->point);
    // The second point comes from the list made before the first click, so it may hit something
    // quite different by the time it arrives. Both clicks are in the script before it runs.
    if (chance.Next(10) == 0) script.Click(pick(things).point);  // before the screen has answered
    Platform::Main().RunScript();
  }

  void fillIn() {
    // The first entry found anywhere in a field's path wins, so the order matters. "New" stands
    // before "Password", so a field called "New Password" gets the new one, and the address for a
    // new account stands before "Email", which would give it Ada's.
    const std::pair<std::string_view, std::string> texts[] = {
        {"New", "Abcdefg1"},    {"Password", ada.password},
        {"Retype", "Abcdefg1"}, {"Create Account/Panel/Content/Email", "new@example.org"},
        {"Email", ada.email},   {"Screen Name", "Newcomer"},
        {"Who", bob.Name()}};
    for (TextInput* field : Scenes::Main().FindAll<TextInput>()) {
      const std::string way = WayTo(&field->Object());
      const auto text = std::ranges::find_if(texts, [&](const auto& each) { return way.find(each.first) != way.npos; });
      field->SetText(text == std::end(texts) ? "Hello" : text->second);
    }
    note("fills in what there is");
  }

  // ---- What befalls them

  void befall() {
    standin::Network& network = service.network;
    static constexpr Line lines[] = {Line::Web, Line::Web, Line::Platform, Line::Lobby, Line::Match};
    static constexpr Fault faults[] = {Fault::Ignore, Fault::Ignore, Fault::Refuse, Fault::Drop, Fault::Delay};
    static constexpr const char* requests[] = {"", "", "playturn", "createplayersession", "isplayerstill", "checkfor"};
    // Of ten numbers, two take the services away, one breaks the connections, two void the tokens,
    // three set up a single fault and two make all well again.
    switch (chance.Next(10)) {
      case 0:
      case 1:
        note("(the services are away)");
        return network.GoAway();
      case 2:
        note("(all connections break)");
        return network.HangUp();
      case 3:
        note("(the password is changed elsewhere)");
        // Changes the very field that signIn() and fillIn() type from, so Ada knows the new
        // password from now on. It falls through because the old tokens end with the old password.
        ada.password += "e";
        [[fallthrough]];
      case 4:
        note("(the tokens are void)");
        ada.signature += "+";
        return;
      case 5:
      case 6:
      case 7: {
        // Half of the faults strike once. The others last until StopFailing(), which comes with
        // "all is well" or after the walk.
        Failure failure{.fault = pick(faults), .line = pick(lines), .times = chance.Next(2) ? 1 : Failure::Always};
        // Only faults on the web line are narrowed down to a kind of request.
        if (failure.line == Line::Web) failure.about = pick(requests);
        if (failure.fault == Fault::Delay) failure.seconds = failure.line == Line::Web ? 0.2 : 33;
        // The comma joins both assignments under the one condition, so the status and the text are
        // set together or not at all.
        if (chance.Next(2)) failure.status = 403, failure.text = "<html>A firewall</html>";
        note(fmt::format("(fault {} on line {}: \"{}\", {})", static_cast<int>(failure.fault),
                         static_cast<int>(failure.line), failure.about, failure.times == 1 ? "once" : "lasting"));
        return network.Fail(failure);
      }
      default:
        note("(all is well)");
        // Both are needed: one ends the single faults, the other brings back services that have
        // gone away.
        network.StopFailing();
        network.ComeBack();
    }
  }

  void interfere() {
    static constexpr const char* deeds[] = {"a live match begins", "a match by turns begins", "Bob opens a table",
                                            "Cleo joins",          "the waiting begin",       "the creators leave",
                                            "Ada's time is up",    "the others resign",       "a link is followed"};
    // The number is the place in `deeds`, so the order there has to match the comparisons below.
    const int choice = chance.Next(std::size(deeds));
    note(fmt::format("({})", deeds[choice]));
    if (choice < 2) return void(Host(choice == 0 ? "Live" : "Casual"));
    if (choice == 2)
      service.lobby.Create({.plan = {.players = {{&bob}}, .matchType = chance.Next(2) ? "Live" : "Casual"}});
    // Works on a copy, because joining, starting and leaving change the list. For the other
    // choices the loop does nothing.
    for (const standin::Lobby::Waiting& waiting : std::vector(service.lobby.Open())) {
      if (choice == 3) service.lobby.Join(waiting.plan.id, {&cleo});
      if (choice == 4) service.lobby.Start(waiting.plan.id);
      if (choice == 5) service.lobby.Leave(waiting.plan.id, *waiting.plan.players[0].account);
    }
    std::string link;
    for (const auto& game : service.games.All()) {
      if (game->IsOver()) continue;
      if (choice == 6 && game->Seats(ada)) game->Resign(ada);
      if (choice == 7 && game->Seats(bob)) game->Resign(bob);
      // Each running match overwrites the link, so the last one counts. If none is running, the
      // link stays empty and nothing is followed.
      if (choice == 8) link = LinkTo(game->Session(), ada);
    }
    if (link.empty()) return;
    // Half of the links reach the running program, the others are there when it starts. Launch()
    // clears the option afterwards.
    if (chance.Next(2)) return Device::Main().FollowLink(link);
    options.link = link;
    Launch();
  }

  SeededRandom chance{static_cast<int>(fuzz::Seed())};
  standin::Account& cleo = service.accounts.Add("Cleo");
  // The names still to be pressed, the next one in front. It is a copy of an entry of `aims`, so
  // taking names off leaves the list as it is.
  std::deque<std::string> aim;
};

TEST_F(Walk, AlwaysHasAWayOnAndEndsSignedInOrWithASentence) {
  ASSERT_NO_FATAL_FAILURE(Arrive());
  for (int walks = 0; walks < 2; ++walks) {
    diary += "---- Sets out\n";
    // Set for each walk, because Recover() at the end of the last one has turned it off.
    impatient = true;
    ASSERT_NO_FATAL_FAILURE(Wander(25));
    // Wander() also reports with ADD_FAILURE, which isn't fatal and so gets past the line above.
    if (HasFailure()) return;
    // First the way home is tried with the faults still in place, because a failing service must
    // not shut Ada in.
    ASSERT_TRUE(GoHome()) << "While the services fail, there is no way back from " << Screen();
    service.network.StopFailing();
    service.network.ComeBack();
    service.network.HangUp();  // so that the client has to show its token
    ASSERT_TRUE(GoHome()) << "There is no way back from " << Screen();
    // Both have to hold in the same moment: no screen in front of the landing, and a state that is
    // true.
    const auto isSettled = [this] { return Screen() == "Landing" && isStateTrue(); };
    // A sentence that comes late stands in front until it has been read.
    while (runUntil([&] { return Screen() != "Landing" || isSettled(); }, 200) && Screen() != "Landing")
      ASSERT_TRUE(GoHome());
    // The loop also ends when 200 seconds have gone by on the landing without a true state. This
    // check tells that from success.
    ASSERT_TRUE(isSettled()) << "On " << Screen() << " in state " << static_cast<int>(AccountProvider::Find().State())
                             << ", connected: " << PlatformProvider::Find().Connected() << testing::PrintToString(told);
    ASSERT_NO_FATAL_FAILURE(Recover());
  }
}

}  // namespace
}  // namespace client::menus
