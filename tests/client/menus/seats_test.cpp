/*
 * Puts the client into live matches and poor connections, and checks that the menus neither ask
 * about a seat that is lost nor flood a service that is away. The tests make chosen requests fail,
 * let time pass, and then look at the message shown or at the number of requests the network has
 * recorded.
 */
#include <gmock/gmock.h>

#include <string>

#include "client/online/account/account_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;

class Seats : public HostedMatchTest {
 protected:
  ~Seats() override { TakeComplaints(); }
  void RunFor(double seconds) {
    RunUntil([] { return false; }, seconds);
  }
  HostedGame& LaunchWithALiveMatch() {
    LaunchAsAda();
    KavonPrefs().SeenSecondWendrikCreate.Set(true);
    return service.games.Start({.players = {{&ada}, {&bob}}, .matchType = "Live"});
  }
  // Until the match runs, or something is asked.
  void PlayTheComputer() {
    Click("Buttons/Play");
    Click("Solo");
    Aim("Start");
    // Either result ends the wait, so callers look at Screen() to learn which one came. A failed
    // assertion leaves only this method, hence the ASSERT_NO_FATAL_FAILURE around the call.
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Question" || Whereabouts::Now() == Place::Match; }, 30));
  }
};

// A seat that is gone is still defended.
TEST_F(Seats, WhoHasNoSeatAnyMoreIsNotAskedToGiveItUp) {
  HostedGame& live = LaunchWithALiveMatch();
  for (const char* name : {"SequenceMessage", "Timer"})
    service.network.Fail({.fault = Fault::Drop, .line = Line::Match, .about = name, .times = Failure::Always});
  Click("Buttons/Online");
  Await("Online Games");
  RunFor(6);
  Aim("Columns/Own/List/Viewport/Content/Game/Play");
  RunFor(8);
  live.Resign(ada);  // as the timer does
  EXPECT_EQ(TakeMessage(), "You are no longer seated in this match.");
  service.network.StopFailing();
  RunFor(20);
  ASSERT_NO_FATAL_FAILURE(PlayTheComputer());
  // Without a question both sides are empty; with one, its text appears in the failure.
  EXPECT_EQ(Screen() == "Question" ? Text("Panel/Content/Message") : "", "");
}

// Searches for a live match that add up.
TEST_F(Seats, AServiceThatIsAwayIsAskedByOneSearchOnly) {
  LaunchAsAda();
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "checkforreconnectable", .times = Failure::Always, .status = 503});
  for (int times = 0; times < 4; ++times) {
    AccountProvider::Find().Out();
    RunFor(0.5);
    SignInAtOnce(ada);
    RunFor(2);
  }
  // Counting starts after the four sign-ins: at most 7 requests may follow in 30 seconds, so
  // searches that run side by side show up here.
  const std::size_t before = service.network.Requests("checkforreconnectable").size();
  RunFor(30);
  EXPECT_LE(service.network.Requests("checkforreconnectable").size() - before, 7u);
}

}  // namespace
}  // namespace client::menus
