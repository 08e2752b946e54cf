/*
 * Drives the client's menus and tables as Ada against a simulated service, and checks that her
 * seats in waiting rooms, live matches and matches by turns survive lost messages, outages,
 * sign-outs and restarts, or are given up when she wants that. A test brings her to a screen, arms
 * a failure or takes the network away, acts, and then lets time run until an outcome shows. Many
 * waits also end on the wrong outcome, so that the expectation after them fails at once and says
 * where she is. The fixture's id of the latest room or match ties the steps together: the helpers
 * that create a match set it, and those that ask about seats and presence read it.
 */
#include "client/match/online/own_matches.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <ostream>
#include <string>
#include <tuple>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/online/game_service.h"
#include "client/match/online/online_host.h"
#include "client/menus/friends/block_and_report.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/settings/settings_flow.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/rate_limit.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/ui/event_system.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "support/menus/hosted_match_test.h"
#include "support/service/plain.h"

namespace client::menus {
namespace {

using standin::Fault;
using standin::HostedGame;
using standin::Line;
using testing::HasSubstr;

// Both paths lead to a single row, the first of the list. Which room stands there can change as
// rooms are added, and ARoomThatHasJustComeUnderThePointerIsntOpened relies on that.
constexpr char openGame[] = "Columns/Open/List/Viewport/Content/Game";
constexpr char ownGame[] = "Columns/Own/List/Viewport/Content/Game";

// Ada uses the screens, on a network that loses things. Bob and Cleo act at the service.
class OwnMatchesTest : public HostedMatchTest {
 public:
  using OnlineTest::Click;
  // Clicks and then waits for the named screen. Without the using-declaration above, this overload
  // would hide the one with a single argument.
  void Click(std::string_view path, const std::string& leadsTo) {
    Click(path);
    Await(leadsTo);
  }
  using HostedMatchTest::ada;
  using HostedMatchTest::Aim;
  using HostedMatchTest::At;
  using HostedMatchTest::Await;
  using HostedMatchTest::Enter;
  using HostedMatchTest::Screen;
  using HostedMatchTest::service;
  using HostedMatchTest::Settle;
  using HostedMatchTest::TakeMessage;
  using HostedMatchTest::Text;
  // The condition never holds, so RunUntil uses up the whole span. Its result, always false, says
  // nothing here.
  void RunFor(double seconds) {
    RunUntil([] { return false; }, seconds);
  }

  // Starts the match directly at the service, with Ada and Bob seated, without a click in the
  // client. It overwrites the id in game, so a test with two matches keeps the reference to the
  // first: afterwards IsAtTable and HasSeat ask about the second.
  HostedGame& Begin(std::string type) {
    game = service.games.Start({.players = {{&ada}, {&bob}}, .matchType = std::move(type)}).plan.id;
    return *service.games.Find(game);
  }
  // The seats include Bob's own. With 2, the next player to join fills the room and the match
  // begins; with 3, Ada can join and still wait until Cleo comes.
  void BobCreates(int humanSeats, std::string type = "Live") {
    game = service.lobby.Create(
        {.plan = {.players = {{&bob, {{"Faction", "OstrelBryx"}}}}, .matchType = type}, .humanSeats = humanSeats});
  }
  void GoOnline() { Click("Buttons/Online", "Online Games"); }
  void OpenRoom() {
    GoOnline();
    Click(openGame, "Waiting Room");
  }
  // Going back isn't leaving: Ada keeps her seat in the room, which the tests that start from here
  // depend on.
  void GoBackToLanding() {
    Click("Back", "Online Games");
    Click("Back", "Landing");
  }
  // Ada has a seat in Bob's live match.
  void WaitForOneMore() {
    LaunchAsAda();
    BobCreates(3);
    OpenRoom();
    Click("Join", "Waiting Room");
  }
  void OpenQueues() {
    GoOnline();
    Click("Find", "Matchmaking");
    Settle();
  }

  // Starts from the landing menu, and waits until the match runs or a question opens.
  bool PlayTheComputer() {
    Click("Buttons/Play");
    Click("Solo");
    Aim("Start");
    // True stands for either end, so callers still have to look at the screen or the place to
    // learn whether a question opened or the match runs. False means that neither came within 30
    // seconds.
    return RunUntil([this] { return Screen() == "Question" || Whereabouts::Now() == Place::Match; }, 30);
  }

  // Does what "Play" in the notice does. The player is then asked how to go on.
  void AgreeToALiveMatchWhileTheServiceIsAway() {
    // The assertions here end only this helper, not the test that calls it. Callers therefore wrap
    // the call in ASSERT_NO_FATAL_FAILURE.
    LaunchAsAda();
    ASSERT_TRUE(PlayTheComputer());
    Begin("Live");
    service.network.GoAway();
    // Begin has just set game to the live match, so from here on IsAtTable means that one and not
    // the match against the computer.
    match::OwnMatches::Find().Enter(GameID(game), /*isLive=*/true);
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 60)) << Screen();
  }

  // Asks both sides: the service must see Ada at the match, and the client must show a match.
  // Either alone could be true while she is still on her way or sits at another table.
  bool IsAtTable() {
    // A match that the client itself has started leaves game empty, as no helper has set it. If it
    // is the only one at the service, its id is adopted here and kept for later calls; with none
    // or several, game stays empty.
    if (game.empty() && service.games.All().size() == 1) game = service.games.All()[0]->plan.id;
    const HostedGame* found = service.games.Find(game);
    return found && found->IsPresent(ada) && Whereabouts::Now() == Place::Match;
  }
  // Looks at the rooms of the service and not at the screen, so it tells whether a sign-out or a
  // click on Leave has really arrived. Any open room with Ada in it counts, not just the one in
  // game.
  bool Waits() const {
    return std::ranges::any_of(service.lobby.Open(),
                               [this](const standin::Lobby::Waiting& waiting) { return waiting.plan.Has(ada); });
  }
  // Needs a match that has already begun under the id in game, because the result of Find is used
  // without a check. For a room, ask Waits until it has filled up.
  bool HasSeat() { return service.games.Find(game)->Seats(ada); }

  const standin::Account& cleo = service.accounts.Add("Cleo");
  // The id of the latest room or match. A room's match begins under the same id, so a test can
  // create a room, let it fill up, and then look for the match without setting this again.
  std::string game;

 protected:
  ~OwnMatchesTest() override { TakeComplaints(); }
};

// ---- What is lost on its way

struct Change {
  // Starts the name of the test; nameOfLoss adds what is lost.
  const char* name;
  // The connection that the change goes over. It also decides how a lost request is lost.
  Line line;
  // The texts by which the network recognises the message that it has to lose. For changes over
  // the web both are the same, since request and answer belong to one call.
  const char *request, *answer;
  // Runs before the failure is armed, so the way to the right screen is undisturbed.
  void (*prepare)(OwnMatchesTest&);
  // Runs once the failure is armed. It must not wait for a result, as that may take long or be a
  // message instead.
  void (*ask)(OwnMatchesTest&);
  // Polled while time runs, so it must only look. Most look at both the service and the screen,
  // because either may lag behind the other.
  bool (*isDone)(OwnMatchesTest&);
  // The key of the message if the request is lost.
  const char* told = "";

  // GoogleTest finds this by argument-dependent lookup and prints the name; otherwise it would
  // have to show the bytes of the struct.
  friend void PrintTo(const Change& change, std::ostream* out) { *out << change.name; }
};

// clang-format off
constexpr Change changes[] = {
    {"JoinTheLastSeat", Line::Lobby, "JoinLobbyGame", "LobbyJoined",
     [](OwnMatchesTest& test) { test.BobCreates(2); test.OpenRoom(); },
     [](OwnMatchesTest& test) { test.Aim("Join"); },
     [](OwnMatchesTest& test) { return test.IsAtTable(); }},
    {"Join", Line::Lobby, "JoinLobbyGame", "LobbyJoined",
     [](OwnMatchesTest& test) { test.BobCreates(3, "Casual"); test.OpenRoom(); },
     [](OwnMatchesTest& test) { test.Aim("Join"); },
     [](OwnMatchesTest& test) { return test.Waits() && test.Screen() == "Waiting Room" && test.At("Leave").ActiveSelf(); }},
    {"Leave", Line::Lobby, "LeaveLobbyGame", "LobbyLeft",
     [](OwnMatchesTest& test) { test.BobCreates(3); test.OpenRoom(); test.Click("Join", "Waiting Room"); },
     [](OwnMatchesTest& test) { test.Aim("Leave"); },
     [](OwnMatchesTest& test) { return !test.Waits() && test.Screen() == "Online Games"; }},
    {"Create", Line::Lobby, "CreateLobbyGame", "LobbyGameAdded",
     [](OwnMatchesTest& test) { test.GoOnline(); test.Click("Create", "Create Game"); },
     [](OwnMatchesTest& test) { test.Aim("Create"); },
     [](OwnMatchesTest& test) { return test.service.lobby.Open().size() == 1 && test.Screen() == "Waiting Room"; }},
    {"StartEarly", Line::Lobby, "StartLobbyGameEarly", "LobbyGameStarted",
     [](OwnMatchesTest& test) {
       test.GoOnline();
       test.Click("Create", "Create Game");
       test.Click("Create", "Waiting Room");
       // The client has created this room, so its id has to be read from the service. Cleo's seat
       // is taken there too, and Settle gives the client time to hear of it before Ada starts the
       // match early.
       test.service.lobby.Join(test.service.lobby.Open().at(0).plan.id, {&test.cleo});
       test.Settle();
     },
     [](OwnMatchesTest& test) { test.Aim("Start"); },
     [](OwnMatchesTest& test) { return test.IsAtTable(); }},
    {"ResignInTheList", Line::Web, "resignfromgame", "resignfromgame",
     [](OwnMatchesTest& test) {
       test.Begin("Casual");
       test.GoOnline();
       // The match began at the service and not in this client, so the list of Ada's own matches
       // needs time to show its row.
       test.RunFor(6);
       // The question is opened before the failure is armed. Only what the confirmation sends is
       // lost.
       test.Click(std::string(ownGame) + "/Resign", "Question");
     },
     [](OwnMatchesTest& test) { test.Aim("Panel/Buttons/Confirm"); },
     [](OwnMatchesTest& test) { return !test.HasSeat() && test.Screen() == "Online Games"; }},
    {"ResignAtTheTable", Line::Match, "ResignPBMGame", "nothing answers it",
     [](OwnMatchesTest& test) { test.Enter(test.Begin("Live")); },
     [](OwnMatchesTest&) { Execute(match::KavonExitMatch(/*resign=*/true)); },
     [](OwnMatchesTest& test) { return !test.HasSeat() && test.Screen() == "Landing"; }, "match.resign.failure"},
    {"PlayWithFriends", Line::Web, "startfriendgame", "startfriendgame",
     [](OwnMatchesTest& test) {
       // Bob is found among the friends who are offline, which works because the test befriends
       // the two before the launch. The check for exactly one match further down notices if a
       // repeated request has started a second.
       test.Click("Tools/Friends", "Friends");
       test.Click("Panel/Content/List/Viewport/Content/Offline/Rows/Friend/Play", "Friend Game");
     },
     [](OwnMatchesTest& test) { test.Aim("Panel/Buttons/Confirm"); },
     [](OwnMatchesTest& test) { return test.IsAtTable() && test.service.games.All().size() == 1; }, "friends.game.failure"},
    {"JoinAQueue", Line::Web, "addparticipant", "addparticipant",
     [](OwnMatchesTest& test) { test.OpenQueues(); },
     [](OwnMatchesTest& test) { test.Aim("Panel/Content/Two/Join"); },
     [](OwnMatchesTest& test) { return test.service.queues.Has("PBMTwoPlayer", test.ada); }, "matchmaking.failure"},
    {"LeaveAQueue", Line::Web, "removeparticipant", "removeparticipant",
     [](OwnMatchesTest& test) { test.OpenQueues(); test.Click("Panel/Content/Two/Join"); },
     [](OwnMatchesTest& test) { test.Aim("Panel/Content/Two/Leave"); },
     [](OwnMatchesTest& test) { return !test.service.queues.Has("PBMTwoPlayer", test.ada); }, "matchmaking.failure"},
};
// clang-format on

enum class Lost { Request, Answer };

// Runs each change twice: once the request is lost before the service has acted, once the answer
// is lost after it has. To the client the two can look alike, yet in the second case the change
// has already been made.
class LosingNetwork : public OwnMatchesTest, public testing::WithParamInterface<std::tuple<Change, Lost>> {};

// A change whose message is lost must end in one of two ways: it is done after all, without a
// complaint, or the player is told that it failed. The failure is armed between prepare and ask,
// so it strikes the change itself and not the way to it.
TEST_P(LosingNetwork, WhatIsAskedForIsDoneOnceOrSaidNotToBe) {
  const auto& [change, lost] = GetParam();
  service.social.Befriend(ada, bob);
  LaunchAsAda();
  // With this preference unset, a tip can open as a message of its own, and the checks below would
  // take it for the report of a failure.
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  change.prepare(*this);
  // A lost request is refused, except on the match line, where it is ignored and nobody hears of
  // it. ResignAtTheTable is the only change on that line.
  const Fault beforehand = change.line == Line::Match ? Fault::Ignore : Fault::Refuse;
  // ResignAtTheTable has no answer that could be lost, so its run with Lost::Answer is in effect
  // the undisturbed one.
  if (lost == Lost::Request)
    service.network.Fail({.fault = beforehand, .line = change.line, .about = change.request});
  else
    service.network.Fail({.fault = Fault::HangUp, .line = change.line, .about = change.answer});
  change.ask(*this);
  const auto isTold = [this] { return Screen() == "Message"; };
  ASSERT_TRUE(RunUntil([&] { return isTold() || change.isDone(*this); }, 60)) << Screen();
  // Leaves time for a message that comes late, after the change already looks done, and for a
  // repeated request to do harm.
  RunFor(8);
  // If only the answer is lost, the service has done what was asked, so no failure may be
  // reported. For JoinAQueue a lost request expects the text of matchmaking.failure, a lost answer
  // expects no message at all.
  const std::string told = lost == Lost::Request ? change.told : "";
  EXPECT_EQ(isTold() ? Text("Panel/Content/Message") : "", told.empty() ? "" : L::LT(told));
  if (isTold()) TakeMessage();
  // Decides whether the change has to be done in the end. It has to if nothing was said, and also
  // for a resignation at the table, which is reported as unheard but still delivered later. After
  // the other messages the player believes that it failed, so it must not be done: JoinAQueue with
  // a lost request gives false here, and the brief look below must find her outside the queue.
  const bool isLeft = told.empty() || told == "match.resign.failure";
  EXPECT_EQ(RunUntil([&] { return change.isDone(*this); }, isLeft ? 30 : 0.1), isLeft);
}

// Joins both parameters into one name, such as JoinTheLastSeatRequest. The names must differ from
// each other and consist of letters and digits, or GoogleTest rejects them.
std::string nameOfLoss(const testing::TestParamInfo<LosingNetwork::ParamType>& info) {
  return std::string(std::get<0>(info.param).name) + (std::get<1>(info.param) == Lost::Request ? "Request" : "Answer");
}

// Pairs the ten changes with the two losses, which makes twenty tests. A new row in the table is
// covered both ways without further code.
INSTANTIATE_TEST_SUITE_P(OwnMatches, LosingNetwork,
                         testing::Combine(testing::ValuesIn(changes), testing::Values(Lost::Request, Lost::Answer)),
                         nameOfLoss);

// ---- What outlives an outage

TEST_F(OwnMatchesTest, AResignationThatTheServiceHasntHeardOutlivesTheProgram) {
  LaunchAsAda();
  HostedGame& live = Begin("Live");
  ASSERT_TRUE(Enter(live).Succeeded() && RunToQuestion());
  service.network.GoAway();
  Execute(match::KavonExitMatch(/*resign=*/true));
  EXPECT_EQ(TakeMessage(), L::LT("match.resign.failure"));
  Await("Landing");
  // The program starts anew while the service is still away. The resignation can reach the service
  // only if it was kept beyond the end of the first run.
  LaunchToLanding();
  service.network.ComeBack();
  AwaitSignIn();
  // Ends also if Ada is led back to the table, the mistake this test looks for. The next line
  // tells the two apart.
  EXPECT_TRUE(RunUntil([&] { return !live.Seats(ada) || Whereabouts::Now() == Place::Match; }, 60));
  EXPECT_FALSE(live.Seats(ada));
  // A return to the match could still come late, after the seat is gone.
  RunFor(10);
  EXPECT_EQ(Screen(), "Landing");
}

// Nobody closes the message in this test. It has to go by itself once the service is back and has
// confirmed the resignation, so that Ada ends up on the landing menu without a click.
TEST_F(OwnMatchesTest, WhatTheServiceHasYetToConfirmIsSaidOnlyUntilItDoes) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  service.network.GoAway();
  Execute(match::KavonExitMatch(/*resign=*/true));
  Await("Message");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("match.resign.failure"));
  service.network.ComeBack();
  EXPECT_TRUE(RunUntil([this] { return Screen() == "Landing"; }, 60)) << Screen();
}

TEST_F(OwnMatchesTest, WhoHasGivenUpAMatchWhileItWasBeingOpenedIsntBroughtBack) {
  LaunchAsAda();
  service.network.GoAway();
  Begin("Live");
  // These three calls play an opening that goes wrong: she gives up the match first, and only then
  // do the report of the failure and the attempt to return come in. Neither may undo that she has
  // given it up.
  std::ignore = match::OwnMatches::Find().GiveUp(GameID(game), match::Seat::Running);
  match::OwnMatches::Find().TellOfFailure(GameID(game), KvlWebRequestCommand::NetworkError);
  match::OwnMatches::Find().Return(GameID(game));
  service.network.ComeBack();
  EXPECT_TRUE(RunUntil([&] { return !HasSeat() || Screen() != "Landing"; }, 60));
  EXPECT_FALSE(HasSeat()) << Screen();
}

TEST_F(OwnMatchesTest, WhoHasLeftAMatchWhileTheLobbyWasAwayIsntToldThatItHasClosed) {
  LaunchAsAda();
  BobCreates(3, "Casual");
  OpenRoom();
  Click("Join", "Waiting Room");
  // Only the lobby's line fails, and it does so until StopFailing. The other ways to the service
  // stay open.
  service.network.Fail({.fault = Fault::Refuse, .line = Line::Lobby, .times = standin::Failure::Always});
  Aim("Leave");
  RunFor(1);
  // Bob, Ada and Cleo now fill the three seats, so the match begins with Ada in it although she
  // wanted to leave. As the lobby can't be reached, the client has to give up the seat in the
  // match that has begun.
  service.lobby.Join(game, {&cleo});
  ASSERT_TRUE(RunUntil([this] { return !HasSeat(); }, 20));
  RunFor(1);
  service.network.StopFailing();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Online Games"; }, 20));
  // Once the lobby answers again, it no longer knows the room. The client must not report this as
  // a room that has closed, since she left of her own accord.
  RunFor(10);
  EXPECT_EQ(Screen(), "Online Games") << Text("Panel/Content/Message");
}

TEST_F(OwnMatchesTest, WhoResignsWhileTheTableIsClosingIsntBroughtBack) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  service.network.GoAway();
  // Catches the moment in which the table is closing because of the outage. The resignation then
  // falls between table and menus, where it could be lost or be overtaken by the way back.
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<match::VarneMatch>().Leaving(); }, 60));
  Execute(match::KavonExitMatch(/*resign=*/true));
  service.network.ComeBack();
  EXPECT_TRUE(RunUntil([this] { return !HasSeat(); }, 60));
  RunFor(10);
  EXPECT_TRUE(Whereabouts::InMenus());
}

TEST_F(OwnMatchesTest, WhoseLineIsGoneAsALiveMatchEndsIsToldOfItsEndAlone) {
  LaunchAsAda();
  HostedGame& live = Begin("Live");
  ASSERT_TRUE(Enter(live).Succeeded() && RunToQuestion());
  const auto polls = [this] { return service.network.Requests("notifications/v1/get").size(); };
  ASSERT_TRUE(RunUntil([&, before = polls()] { return polls() > before; }));
  // Notes when a request for notices went out. The condition further down measures from here: with
  // ten seconds between requests, a remainder from 3.5 to 4.5 leaves 5.5 to 6.5 seconds until the
  // next one. The end of the match must then be told without the help of a notice.
  const double polledAt = Clock::Main().RealTime();
  service.network.GoAway();
  Await("Way Back");
  // Both seats are played at the service while Ada's client is cut off, so the match can come to
  // its end without her.
  for (const standin::Account* player : {&ada, &bob}) live.PlayFor(*player);
  ASSERT_TRUE(RunUntil([&] { return live.IsOver(); }, 3600));
  // Waits until the next request for notices is far off.
  ASSERT_TRUE(RunUntil([&] { return std::abs(std::fmod(Clock::Main().RealTime() - polledAt, 10) - 4) < 0.5; }));
  service.network.ComeBack();
  // Stops at whichever screen comes first. A message before the result would mean that she is told
  // of something besides the end.
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Message" || Screen() == "Game Complete"; }));
  EXPECT_EQ(Screen(), "Game Complete");
}

TEST_F(OwnMatchesTest, TwoAccountsOnADeviceEachGiveUpTheirOwn) {
  LaunchAsAda();
  // Keeps each resignation from getting through, so both accounts have one pending when the
  // accounts change.
  service.network.Fail({.fault = Fault::Refuse, .about = "resignfromgame", .times = standin::Failure::Always});
  HostedGame& match = Begin("Casual");
  std::ignore = match::OwnMatches::Find().GiveUp(GameID(game), match::Seat::Running);
  // Bob signs in and gives up his seat in the same match, then Ada returns. Now two resignations
  // wait on one device for one match, and only the account that is signed in may send its own.
  for (const standin::Account* next : {&bob, &ada}) {
    AccountProvider::Find().Out();
    SignInAtOnce(*next);
    RunFor(5);
    if (next == &bob) std::ignore = match::OwnMatches::Find().GiveUp(GameID(game), match::Seat::Running);
  }
  service.network.StopFailing();
  EXPECT_TRUE(RunUntil([&] { return !match.Seats(ada); }, 60));
  // His resignation must neither be sent under Ada's name nor be taken for done because hers was.
  EXPECT_TRUE(match.Seats(bob)) << "He is signed out";
}

TEST_F(OwnMatchesTest, WhoHasLostTheSeatInALiveMatchWhileTheProgramWasClosedIsTold) {
  LaunchAsAda();
  HostedGame& live = Begin("Live");
  ASSERT_TRUE(Enter(live).Succeeded() && RunToQuestion());
  live.Resign(ada);  // no frame runs before the program ends
  // Status 400 has to count as a real no to the question whether she still has her seat. Compare
  // NeitherABusyServiceNorAPageSaysThatTheSeatIsGone, where other refusals must not.
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .times = standin::Failure::Always, .status = 400});
  LaunchToLanding();
  EXPECT_EQ(TakeMessage(), L::LT("match.seatgone"));
  // A second start must not repeat the message: the match has to be forgotten once she has been
  // told.
  LaunchToLanding();
  AwaitSignIn();
  RunFor(5);
  EXPECT_EQ(Screen(), "Landing") << "once";
}

TEST_F(OwnMatchesTest, WhoseProgramEndsInTheRoomIsLedToTheMatchThatBeginsMeanwhile) {
  WaitForOneMore();
  service.lobby.Join(game, {&cleo});  // no frame runs before the program ends
  LaunchToLanding();
  // The match exists already, as Cleo took the third seat, so HasSeat may be asked here. Losing
  // the seat ends the wait early.
  EXPECT_TRUE(RunUntil([this] { return IsAtTable() || !HasSeat(); }, 60));
  EXPECT_TRUE(IsAtTable());
}

TEST_F(OwnMatchesTest, WhoSignsOutGivesUpTheSeatInALiveMatchThatWaits) {
  WaitForOneMore();
  GoBackToLanding();
  Click("Tools/Account");
  // First she declines, then she agrees. After Deny the wait for the seat to go must run out after
  // 3 seconds; after Confirm it must succeed within them.
  for (const bool isSure : {false, true}) {
    Click("Panel/Content/Logout", "Question");
    EXPECT_EQ(Text("Panel/Content/Message"), L::LT("account.logout.whilewaiting", {ada.Name()}));
    // Whoever answers with the keyboard has to land on Deny, so that a hasty key doesn't cost the
    // seat.
    Stroke(Key::Up);
    EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "Deny");
    Click(isSure ? "Panel/Buttons/Confirm" : "Panel/Buttons/Deny");
    EXPECT_EQ(RunUntil([this] { return !Waits(); }, 3), isSure);
  }
  RunFor(5);
  EXPECT_EQ(Screen(), "Landing") << Text("Panel/Content/Message");
}

TEST_F(OwnMatchesTest, WhoChangesTheAccountIsntToldThatTheyAreSignedOut) {
  WaitForOneMore();
  GoBackToLanding();
  Click("Tools/Account");
  Click("Panel/Content/Change Account", "Question");
  Click("Panel/Buttons/Confirm", "Login");
  Fill("Panel/Content/Email", cleo.email);
  Fill("Panel/Content/Password", cleo.password);
  Stroke(Key::Return);
  // Signing out of one account as part of changing to another is what she asked for, so no message
  // about it may come between. Cleo is then shown the agreement.
  EXPECT_FALSE(RunUntil([this] { return Screen() == "Message"; }, 5));
  EXPECT_EQ(Screen(), "Agreement");
  EXPECT_FALSE(Waits());
}

TEST_F(OwnMatchesTest, AnAnswerAboutALiveMatchThatComesAfterAnotherSignInLeadsNowhere) {
  LaunchAsAda();
  Begin("Live");
  const std::string question = "checkforreconnectable";
  // Counted beforehand, because the sign-in may have asked the same question already. The wait
  // below then ends with the request that Seek causes.
  const std::size_t before = service.network.Requests(question).size();
  service.network.Fail({.fault = Fault::Delay, .about = question, .seconds = 0.02});
  match::OwnMatches::Find().Seek();
  ASSERT_TRUE(RunUntil([&] { return service.network.Requests(question).size() > before; }));
  // The request is out, and its answer is held back for a moment. By the time it arrives, Cleo is
  // signed in, and she must not be led to Ada's match.
  SignInAtOnce(cleo);
  EXPECT_FALSE(RunUntil([this] { return Whereabouts::Now() != Place::Landing || Screen() != "Landing"; }, 60))
      << Screen();
}

TEST_F(OwnMatchesTest, WhoMistypesThePasswordOfAnotherAccountLosesTheSeatOnlyIfTheyHaveAgreedTo) {
  WaitForOneMore();
  GoBackToLanding();
  Click("Tools/Account");
  Click("Panel/Content/Change Account", "Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("account.logout.whilewaiting", {ada.Name()}));
  // Declining leaves both the account and the seat as they were. Only the second round, with
  // Confirm, gives the seat up.
  Click("Panel/Buttons/Deny", "Account");
  EXPECT_TRUE(Waits());
  Click("Panel/Content/Change Account", "Question");
  Click("Panel/Buttons/Confirm", "Login");
  Fill("Panel/Content/Email", cleo.email);
  Fill("Panel/Content/Password", "mistyped");
  Stroke(Key::Return);
  // Two messages, in this order: first that the login failed, then that she is out of the room.
  // The seat was given up when she agreed, before the password was checked, so the mistake doesn't
  // bring it back.
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.login.errors.invalidlogin"));
  EXPECT_EQ(TakeMessage(), L::LT("lobby.signedout"));
  EXPECT_FALSE(Waits());
}

TEST_F(OwnMatchesTest, WhoRatherKeepsTheirSeatKeepsTheirSavedMatchToo) {
  LaunchAsAda();
  ASSERT_TRUE(PlayTheComputer() && RunToQuestion());
  // Leaves the match against the computer without resigning, so it stays as a saved match.
  Execute(match::KavonExitMatch(/*resign=*/false));
  Await("Landing");
  BobCreates(3);
  OpenRoom();
  Click("Join", "Waiting Room");
  GoBackToLanding();
  Click("Buttons/Play", "Local Play");
  Click("Solo", "Saved Game");
  Click("Panel/Buttons/New Game", "Set-up");
  Click("Start", "Question");
  Click("Panel/Buttons/Deny", "Online Games");
  // New Game alone must not delete the saved match. The question about the live seat comes after
  // it, and with Deny no new match takes the old one's place.
  EXPECT_EQ(Finder::FindOrThrow<SaveMetaDataProvider>().GameData().MatchData.size(), 1u);
}

TEST_F(OwnMatchesTest, ALiveSeatIsntGivenUpByASecondClickOnPlay) {
  WaitForOneMore();
  GoBackToLanding();
  service.games.Start({.players = {{&ada, {}, /*isOnTheWay=*/false}, {&bob}}, .matchType = "Casual"});
  Await("Notification");
  RunFor(1);
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Question"; }));
  // The same path now names a button of the question that has just opened. A click 0.4 seconds
  // later counts as the second half of a double click and must not agree to anything.
  RunFor(0.4);
  Aim("Panel/Buttons/Confirm");
  RunFor(3);
  EXPECT_EQ(Screen(), "Question");
  EXPECT_TRUE(Waits());
}

TEST_F(OwnMatchesTest, WhoStillReadsTheTipAboutSeatsIsLedToTheirMatch) {
  WaitForOneMore();
  GoBackToLanding();
  // Makes sure that the tip opens, as a message, when she chooses Solo. The match that begins then
  // has to get past it.
  KavonPrefs().SeenSecondWendrikCreate.Set(false);
  Click("Buttons/Play", "Local Play");
  Click("Solo", "Message");
  service.lobby.Join(game, {&cleo});
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
}

TEST_F(OwnMatchesTest, FeedbackThatSomebodyWritesAsTheirLiveMatchBeginsIsStillThere) {
  const auto open = [this] {
    Click("Buttons/Settings", "Settings");
    Click("Panel/Content/Pages/General/Rows/More/Feedback", "Feedback");
  };
  WaitForOneMore();
  GoBackToLanding();
  open();
  // The draft is left unsent. Ada is then taken to the match and back, which closes the form
  // without her doing, and the text must still be there when she opens it again.
  Fill("Panel/Content/Text", "More otters");
  service.lobby.Join(game, {&cleo});
  ASSERT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
  Execute(match::KavonExitMatch(/*resign=*/true));
  Await("Landing");
  Settle();
  open();
  EXPECT_EQ(At("Panel/Content/Text").FindBelow<TextInput>()->Text(), "More otters");
}

TEST_F(OwnMatchesTest, WhatTheLobbyHasntHeardOfASignOutItNoticesByItself) {
  WaitForOneMore();
  GoBackToLanding();
  service.network.Fail({.fault = Fault::Refuse, .line = Line::Lobby, .about = "LeaveLobbyGame"});
  AccountProvider::Find().Out();
  TakeMessage();
  // The service hasn't heard that she left, so it still holds her seat while nobody is signed in
  // here.
  EXPECT_TRUE(Waits());
  SignInAtOnce(ada);
  // Once she is back in the lobby, the client has to notice a seat that was given up with the
  // sign-out and leave it then.
  EXPECT_TRUE(RunUntil([this] { return !Waits(); }, 40));
}

TEST_F(OwnMatchesTest, WhoseTokenHasExpiredIsLetIntoTheLobbyWithTheNextOne) {
  LaunchAsAda();
  // Changes what the service accepts while the client still holds a token from before. The lobby
  // turns that one down, and the client has to fetch another instead of showing a message.
  ada.signature += "-anew";
  Aim("Buttons/Online");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Online Games" || Screen() == "Message"; }, 60)) << Screen();
  RunFor(5);
  EXPECT_EQ(Screen(), "Online Games") << Text("Panel/Content/Message");
}

TEST_F(OwnMatchesTest, WhoseTokenCannotBeRenewedAsTheirMatchBeginsIsLedThereOnceItIs) {
  WaitForOneMore();
  GoBackToLanding();
  Click("Tools/Leaderboards", "Leaderboards");
  service.network.Fail({.fault = Fault::Refuse, .about = "userpassauth"});
  ada.signature += "-anew";
  // Waits until an attempt to renew the token has really failed. Only then does the match begin,
  // so its call meets a client without a valid token.
  ASSERT_TRUE(RunUntil([this] { return service.network.Struck() > 0; }, 100));
  service.lobby.Join(game, {&cleo});
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 100)) << Screen();
}

TEST_F(OwnMatchesTest, WhoseTokenExpiresOnTheWayToTheTableIsLedThereAllTheSame) {
  WaitForOneMore();
  GoBackToLanding();
  // Without this message she learns of the match by another way than the lobby's, and the token
  // expires on that way.
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameStarted"});
  service.network.onHeard = [this](Line, const std::string& text) {
    // Expires the token at the very moment when the client asks for its place at the table. The
    // check of the ending lets this happen once; otherwise each new token would expire in turn and
    // she could never arrive.
    if (text.find("createplayersession") != text.npos && !ada.signature.ends_with("-anew")) ada.signature += "-anew";
  };
  service.lobby.Join(game, {&cleo});
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 100)) << Screen();
}

TEST_F(OwnMatchesTest, ARoomThatHasJustComeUnderThePointerIsntOpened) {
  LaunchAsAda();
  BobCreates(3);
  GoOnline();
  const std::string known = Text(openGame);
  // The list goes by the rooms' ids.
  service.lobby.Create({.plan = {.players = {{&cleo}}, .id = "00000000-0000-4000-8000-000000000001"}, .humanSeats = 3});
  ASSERT_TRUE(RunUntil([&] { return Text(openGame) != known; }));
  // The row has just changed from Bob's room to Cleo's, and she was aiming at Bob's. This click
  // must do nothing, while the next one opens the room that she can now see.
  Click(openGame);
  EXPECT_EQ(Screen(), "Online Games") << "it was Bob's room that stood there";
  Click(openGame, "Waiting Room");
}

TEST_F(OwnMatchesTest, WhoJoinsTheLastSeatAndGoesBackIsLedToTheMatchThatHasBegun) {
  LaunchAsAda();
  BobCreates(2);
  OpenRoom();
  // The service has seated Ada, and as hers was the last of two seats the match begins. The
  // connection breaks with the answer, so the client doesn't know it.
  service.network.Fail({.fault = Fault::HangUp, .line = Line::Lobby, .about = "LobbyJoined"});
  Aim("Join");
  RunFor(0.1);
  // She leaves the screen before the client can have found out. The search for the match must go
  // on without the room.
  Stroke(Key::Escape);
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
}

TEST_F(OwnMatchesTest, ARoomWhoseMatchBeginsUnheardOffersNoSeat) {
  LaunchAsAda();
  BobCreates(2);
  OpenRoom();
  service.network.Fail({.fault = Fault::HangUp, .line = Line::Lobby, .about = "LobbyJoined"});
  Aim("Join");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Waiting Room" && At("Starting").ActiveSelf(); }, 20)) << Screen();
  // The room is shown as starting, so a seat in it must no longer be offered, even though the
  // client never got an answer to its request.
  EXPECT_FALSE(At("Join").ActiveSelf());
}

TEST_F(OwnMatchesTest, WhyARoomIsCalledOffIsToldAtOnce) {
  WaitForOneMore();
  service.lobby.Leave(game, bob);
  // The limit of one second is the point of the test: the reason has to come with the news and not
  // with some later request.
  EXPECT_TRUE(RunUntil([this] { return Screen() == "Message"; }, 1)) << Screen();
  EXPECT_EQ(TakeMessage(), L::LT("lobby.calledoff", {"Bob"}));
  EXPECT_EQ(Screen(), "Online Games");
}

TEST_F(OwnMatchesTest, OfEachRoomThatIsCalledOffOneIsTold) {
  LaunchAsAda();
  Click("Buttons/Online", "Online Games");
  std::vector<std::string> rooms;
  // Creates one room more than RateLimit::Most, so the messages can't all come within one period.
  // Ada is seated from the start, and so needs no clicks to be concerned by each of them.
  for (std::size_t number = 0; number <= RateLimit::Most; ++number)
    rooms.push_back(service.lobby.Create(
        {.plan = {.players = {{&bob}, {&ada}}, .computers = 1, .matchType = "Casual"}, .humanSeats = 3}));
  Settle();
  for (const std::string& room : rooms) service.lobby.Leave(room, bob);
  for (const std::string& room : rooms) {
    // Waits up to a whole period for each message, as the last one may be held back that long.
    // None may be dropped.
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Message"; }, RateLimit::Period)) << room;
    EXPECT_EQ(TakeMessage(), L::LT("lobby.calledoff", {"Bob"}));
  }
}

TEST_F(OwnMatchesTest, AMatchWithAFriendDoesntWaitForTheListOfMatches) {
  service.social.Befriend(ada, bob);
  LaunchAsAda();
  Click("Tools/Friends", "Friends");
  Click("Panel/Content/List/Viewport/Content/Offline/Rows/Friend/Play", "Friend Game");
  // The list of matches is never answered here. The friend's match must be entered from the answer
  // to its own request.
  service.network.Fail({.fault = Fault::Ignore, .about = "getgames", .times = standin::Failure::Always});
  Aim("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 10)) << Screen();
}

TEST_F(OwnMatchesTest, AnOlderMatchWithAFriendIsntTakenForTheOneThatNeverBegan) {
  service.social.Befriend(ada, bob);
  LaunchAsAda();
  Click("Tools/Friends", "Friends");
  Click("Panel/Content/List/Viewport/Content/Offline/Rows/Friend/Play", "Friend Game");
  // A match with the same friend exists before the new one is asked for. It also sets game, so
  // IsAtTable would notice if she were led to the older match after the request is lost.
  Begin("Casual");
  service.network.Fail({.fault = Fault::Ignore, .about = "startfriendgame"});
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Message" || IsAtTable(); }, 60)) << Screen();
  EXPECT_EQ(Screen(), "Message");
  EXPECT_EQ(TakeMessage(), L::LT("friends.game.failure"));
}

TEST_F(OwnMatchesTest, WhoseMatchBeginsWhileTheServiceIsAwayMayGoOn) {
  WaitForOneMore();
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameStarted"});
  // Keeps the web service refusing while the lobby still works. The match begins, but she can
  // neither hear of it in the lobby nor get a place at its table.
  service.network.Fail({.fault = Fault::Refuse, .about = "/game/v1/", .times = standin::Failure::Always});
  service.lobby.Join(game, {&cleo});
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 60)) << Screen();
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("disconnect.noanswer"));
  // Declining only puts off the decision. When the service answers again, she has to be asked once
  // more.
  Click("Panel/Buttons/Deny", "Online Games");
  service.network.StopFailing();
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("disconnect.answers"));
  Click("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60));
}

TEST_F(OwnMatchesTest, WhoThinksAboutTheWayBackMaySignOutAndIsToldWhenTheSeatIsLost) {
  LaunchAsAda();
  HostedGame& live = Begin("Live");
  ASSERT_TRUE(Enter(live).Succeeded() && RunToQuestion());
  service.network.GoAway();
  Await("Way Back");
  Click("Panel/Buttons/Deny", "Landing");
  service.network.ComeBack();
  Await("Question");
  // The open question belongs to Ada's account. It must close with the sign-out and not come back
  // while nobody is signed in.
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Await("Landing");
  RunFor(10);
  EXPECT_EQ(Screen(), "Landing") << "Nobody is signed in";
  SignInAtOnce(ada);
  // She hasn't answered the question, so it is asked again as soon as she is back.
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("disconnect.answers"));

  service.network.GoAway();
  RunFor(10);
  // While the service can't say whether the seat still exists, the question stays. It must neither
  // lead anywhere nor report a loss.
  EXPECT_EQ(Screen(), "Question") << "Nobody knows";
  Picture("match_goes_on");
  live.Resign(ada);  // as when her time runs out
  service.network.ComeBack();
  RunFor(5);
  // The service now knows that the seat is gone, so the open question gives way to this message.
  EXPECT_EQ(TakeMessage(), L::LT("match.seatgone"));
  RunFor(10);
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(OwnMatchesTest, WhoseConnectionBreaksOnTheWayToTheTableIsBroughtThere) {
  LaunchAsAda();
  BobCreates(2);
  OpenRoom();
  service.network.Fail({.fault = Fault::Refuse, .line = Line::Match, .times = standin::Failure::Always});
  // Together with the match line this blocks the table as well as the question whether she still
  // has her seat. The client knows nothing for certain and must say so, not that the match is
  // lost.
  for (const char* question : {"playturn", "isplayerstillactiveingame"})
    service.network.Fail({.fault = Fault::Refuse, .about = question, .times = standin::Failure::Always});
  Aim("Join");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back" || Screen() == "Message"; }, 120)) << Screen();
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("disconnect.noanswer"));
  service.network.StopFailing();
  // Nobody clicks here: the way back has to take her to the table by itself once the service
  // answers.
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
}

TEST_F(OwnMatchesTest, WhoeverWritesAtATableWhoseLineBreaksEndsThatFirst) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  for (const std::string form : {"Feedback", "Report"}) {
    if (form == "Report") {
      Execute(RunReportPlayerFlow("Bob", AccountID(bob.id)));  // as Bob's page does
      Await(form);
    } else {
      ClickTheCog();
      Click("Panel/Content/Pages/General/Rows/More/Feedback", form);
    }
    service.network.GoAway();
    RunFor(40);
    service.network.ComeBack();
    RunFor(20);
    // The outage and the return have both passed beneath the form. It must still be on top, as she
    // may be in the middle of a sentence.
    EXPECT_EQ(Screen(), form);
    // Closing the form may take more than one Escape, so this goes on until no screen is open.
    // After that she must be at the table and able to play.
    for (; !Screen().empty(); Settle()) Stroke(Key::Escape);
    EXPECT_TRUE(RunToQuestion() && IsAtTable());
  }
}

TEST_F(OwnMatchesTest, WhoReportsAPlayerIsToldWhatBecameOfItWhereverTheyAreLedMeanwhile) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  Execute(RunReportPlayerFlow("Bob", AccountID(bob.id)));
  Await("Report");
  Fill("Panel/Content/Text", "Rude");
  // Resigns as soon as the report reaches the service, so she is on her way to the menus when its
  // answer comes. The message about it has to outlive the table at which she wrote.
  service.network.onHeard = [](Line, const std::string& text) {
    if (text.find("submitfeedback") != text.npos) Execute(match::KavonExitMatch(/*resign=*/true));
  };
  Click("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([] { return Whereabouts::InMenus(); }, 20));
  EXPECT_EQ(TakeMessage(), L::LT("multiplayer.reportplayer.success"));
}

TEST_F(OwnMatchesTest, WhoAgreesToALiveMatchAtATableIsToldThatTheServiceIsAwayAndLedThereOnceItIsBack) {
  ASSERT_NO_FATAL_FAILURE(AgreeToALiveMatchWhileTheServiceIsAway());
  service.network.ComeBack();
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
}

TEST_F(OwnMatchesTest, WhoWouldRatherGoLaterIsAskedAtTheOtherTableOnceTheServiceIsBack) {
  ASSERT_NO_FATAL_FAILURE(AgreeToALiveMatchWhileTheServiceIsAway());
  // She stays at the table against the computer, with the live match put off. The question must
  // find her there and not just in the menus.
  Click("Panel/Buttons/Deny");
  service.network.ComeBack();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Question"; }, 60)) << Screen();
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("disconnect.answers"));
  // The question opens just as she clicks on the board beneath it. That click must not give up a match.
  RunFor(0.3);
  Aim("Panel/Buttons/Deny");
  RunFor(1);
  EXPECT_EQ(Screen(), "Question");
  // The click after 0.3 seconds was ignored; this one comes about a second later and counts.
  Aim("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
}

// The first table closes, and its question with it.
TEST_F(OwnMatchesTest, WhoLosesTheTableAtWhichTheyHaveAgreedToALiveMatchIsLedToThatOneAllTheSame) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Casual")).Succeeded());
  Begin("Live");
  service.network.Fail({.fault = Fault::HangUp, .about = "/game/v1/", .times = standin::Failure::Always});
  // She sits at the match by turns while game already names the live one, so IsAtTable below is
  // true only at the table that she has agreed to.
  match::OwnMatches::Find().Enter(GameID(game), /*isLive=*/true);
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 60)) << Screen();
  // Breaks the connection of the first table too. The wish to go to the live match must not depend
  // on that table.
  service.network.GoAway();
  RunFor(8);
  service.network.StopFailing();
  service.network.ComeBack();
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 60)) << Screen();
  TakeComplaints();
}

TEST_F(OwnMatchesTest, WhoLeavesATableForALiveMatchAsAllLinesBreakIsLedToThatMatch) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Casual")).Succeeded());
  Begin("Live");
  service.network.GoAway();
  RunFor(0.3);
  // The lines have just broken, and the table may not have noticed yet. Leaving for the live match
  // and losing the present one now happen together.
  match::OwnMatches::Find().Enter(GameID(game), /*isLive=*/true);
  RunFor(12);
  service.network.ComeBack();
  // Depending on which of the two comes first, the way back may or may not be open by now. Both
  // courses are allowed.
  if (Screen() == "Way Back") Aim("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([this] { return IsAtTable() || Screen() == "Question"; }, 60)) << Screen();
  // If the table was just being loaded again, the player is asked whether to return.
  EXPECT_TRUE(IsAtTable() || Text("Panel/Content/Message") == L::LT("disconnect.answers"));
}

TEST_F(OwnMatchesTest, APageInPlaceOfTheServicesAnswerConfirmsNothing) {
  LaunchAsAda();
  HostedGame& match = Begin("Casual");
  // Status 200 alone must not count as the service's word. Here a page comes in place of the
  // answer, so the client has to send the resignation again until the service itself has taken it.
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "resignfromgame", .status = 200, .text = "<html>Wi-Fi on this train</html>"});
  std::ignore = match::OwnMatches::Find().GiveUp(GameID(game), match::Seat::Running);
  EXPECT_TRUE(RunUntil([&] { return !match.Seats(ada); }, 60));
}

// ---- Players who stay away

// How a player keeps the seat in a live match without being there.
struct Refusal {
  // Names the test and is printed when it fails.
  const char* name;
  // Must end on the landing menu with the seat still hers, which the test checks later on.
  void (*refuse)(OwnMatchesTest&);

  friend void PrintTo(const Refusal& refusal, std::ostream* out) { *out << refusal.name; }
};

// Says no twice: to the way back during the outage, and to the question that follows when the
// service answers. The live match goes on without her.
void declineTheWayBack(OwnMatchesTest& test) {
  test.service.network.GoAway();
  test.Await("Way Back");
  test.Click("Panel/Buttons/Deny", "Landing");
  test.service.network.ComeBack();
  test.Await("Question");
  EXPECT_EQ(test.Text("Panel/Content/Message"), L::LT("disconnect.answers"));
  test.Click("Panel/Buttons/Deny", "Landing");
}

// Takes her seat over a second connection, with a player session made for her at the service. This
// client is then told of the other login and returns to the menus. The match in test.game must
// have begun.
void goOnElsewhere(OwnMatchesTest& test) {
  HostedGame& game = *test.service.games.Find(test.game);
  const std::string seat = standin::TextIn(standin::json::parse(game.PlayerSession(test.ada)), "PlayerSessionId");
  game.Join(test.service.network.Visit(Line::Match), test.ada, seat, /*fast=*/false);
  EXPECT_THAT(test.TakeMessage(), HasSubstr(L::LT("disconnect.duplicatelogin")));
  test.Await("Landing");
}

class StayingAway : public OwnMatchesTest, public testing::WithParamInterface<Refusal> {};

// A refusal has to last: neither an outage nor a new sign-in may lead her back or ask her again. A
// new start of the program may ask once. It ends when she goes to the table herself, after which
// an outage brings her back as usual.
TEST_P(StayingAway, OutlastsOutagesAndSignInsUntilTheyGoThemselves) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  GetParam().refuse(*this);
  // True if for 20 seconds nothing leads her to the table or asks about it. The inner condition
  // names all that would disturb her, so a good result takes the full time.
  const auto isLeftAlone = [this] {
    return !RunUntil(
        [this] {
          return !Whereabouts::InMenus() || Screen() == "Question" || Screen() == "Way Back" ||
                 Screen().ends_with("Notification");
        },
        20);
  };
  GoOnline();
  service.network.HangUp();
  EXPECT_TRUE(isLeftAlone()) << "after an outage: " << Screen();
  AccountProvider::Find().Out();
  TakeMessage();
  SignInAtOnce(ada);
  EXPECT_TRUE(isLeftAlone()) << "after a sign-in: " << Screen();
  EXPECT_TRUE(HasSeat());

  LaunchToLanding();
  Await("Question");
  Click("Panel/Buttons/Deny", "Landing");
  EXPECT_TRUE(isLeftAlone()) << "after the one question of a new start: " << Screen();

  GoOnline();
  RunFor(6);
  // She goes to the match of her own will, which has to cancel the earlier refusal.
  Aim(std::string(ownGame) + "/Play");
  ASSERT_TRUE(RunUntil([this] { return IsAtTable(); }, 30)) << Screen();
  RunToQuestion();
  service.network.GoAway();
  Await("Way Back");
  service.network.ComeBack();
  // No click confirms the way back. If the refusal were still remembered, she would stay in the
  // menus.
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 30)) << "They wanted to be there again";
}

INSTANTIATE_TEST_SUITE_P(OwnMatches, StayingAway,
                         testing::Values(Refusal{"WhoDeclinesTheWayBack", declineTheWayBack},
                                         Refusal{"WhoPlaysOnAnotherDevice", goOnElsewhere}),
                         [](const auto& info) { return std::string(info.param.name); });

// A sign-out here gives up the seat that was taken here. If she has taken one again elsewhere, the
// next sign-in must not mistake it for a seat left over from the sign-out; compare
// WhatTheLobbyHasntHeardOfASignOutItNoticesByItself.
TEST_F(OwnMatchesTest, WhoSignsOutInARoomAndTakesTheSeatOnAnotherDeviceKeepsIt) {
  WaitForOneMore();
  AccountProvider::Find().Out();
  TakeMessage();
  EXPECT_FALSE(Waits());
  // Held until the end of the test, as the device on which she takes the seat.
  const auto otherDevice = service.Visit(Line::Lobby, ada);
  service.lobby.Join(game, {&ada});
  SignInAtOnce(ada);
  RunFor(10);
  EXPECT_TRUE(Waits());
  AccountProvider::Find().Out();
  RunFor(1);
  service.lobby.Join(game, {&cleo});
  SignInAtOnce(ada);
  EXPECT_TRUE(RunUntil([this] { return IsAtTable(); }, 30)) << "The match has begun, and calls her";
}

// ---- A service that has no time

TEST_F(OwnMatchesTest, ABusyServiceIsNoNoOnTheWayToATable) {
  LaunchAsAda();
  // The statuses say that the service is busy or too slow, not that she has no seat. Each row is
  // refused the given number of times and accepted after that.
  const struct {
    const char* request;
    int status, times;
  } refusals[] = {
      {"createplayersession", 429, 2}, {"playturn", 429, 1}, {"playturn", 503, 2}, {"createplayersession", 408, 9}};
  for (const auto& refusal : refusals) {
    SCOPED_TRACE(fmt::format("{} {} times: {}", refusal.request, refusal.times, refusal.status));
    BobCreates(2);
    OpenRoom();
    // The way through the lobby, and after that the way back.
    for (const bool isBack : {false, true}) {
      // Armed anew for each of the two ways, since the refusals of the first may be used up.
      service.network.Fail(
          {.fault = Fault::Refuse, .about = refusal.request, .times = refusal.times, .status = refusal.status});
      if (isBack)
        service.network.GoAway(), RunFor(1), Await("Way Back"), service.network.ComeBack();
      else
        Aim("Join");
      EXPECT_TRUE(RunUntil([this] { return IsAtTable() || Screen() == "Message"; }, 60));
      ASSERT_TRUE(IsAtTable()) << Text("Panel/Content/Message");
      RunToQuestion();
      // Refusals that are left over, as may happen with nine of them, would otherwise strike the
      // next way.
      service.network.StopFailing();
    }
    // A live seat that is still hers would bring up a question when she joins the next room.
    Execute(match::KavonExitMatch(/*resign=*/true));
    Await("Landing");
  }
}

TEST_F(OwnMatchesTest, ALiveMatchIsSoughtByOneSearchUntilTheServiceHasAnswered) {
  LaunchAsAda();
  const struct {
    int status;
    std::size_t most;
  } answers[] = {{503, 7}, {400, 1}};
  for (const auto& answer : answers) {
    service.network.Fail({.fault = Fault::Refuse,
                          .about = "checkforreconnectable",
                          .times = standin::Failure::Always,
                          .status = answer.status});
    // Asks for a search four times, two seconds apart, before the count begins. If each kept up a
    // series of attempts of its own, the count below would exceed its limit.
    for (int outages = 0; outages < 4; ++outages) {
      match::OwnMatches::Find().Seek();
      RunFor(2);
    }
    const std::size_t before = service.network.Requests("checkforreconnectable").size();
    // Over 30 seconds a busy service may be asked up to seven times, since it hasn't answered yet.
    // A 400 is an answer, so one request has to do.
    match::OwnMatches::Find().Seek();
    RunFor(30);
    const std::size_t searches = service.network.Requests("checkforreconnectable").size() - before;
    EXPECT_GE(searches, 1u) << answer.status;
    EXPECT_LE(searches, answer.most) << answer.status;
    service.network.StopFailing();
    RunFor(6);
  }
}

// ---- One seat against another

TEST_F(OwnMatchesTest, OnlyALiveSeatThatIsStillThereIsDefendedAgainstAnotherMatch) {
  LaunchAsAda();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  HostedGame& live = Begin("Live");
  // The table is reached, but the match never comes.
  for (const char* name : {"SequenceMessage", "Timer"})
    service.network.Fail({.fault = Fault::Drop, .line = Line::Match, .about = name, .times = standin::Failure::Always});
  GoOnline();
  RunFor(6);
  Aim(std::string(ownGame) + "/Play");
  RunFor(8);
  live.Resign(ada);  // as when her time runs out
  EXPECT_EQ(TakeMessage(), L::LT("multiplayer.matchremoved"));
  service.network.StopFailing();
  RunFor(20);
  ASSERT_TRUE(PlayTheComputer());
  // PlayTheComputer also succeeds when a question opens. The place shows that none did: the seat
  // is gone, so there is nothing to defend.
  EXPECT_EQ(Whereabouts::Now(), Place::Match) << Text("Panel/Content/Message");
  Execute(match::KavonExitMatch(/*resign=*/true));
  Await("Landing");

  // A live match that is found at the program's start counts even if it can't be entered.
  Begin("Live");
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "createplayersession", .times = standin::Failure::Always, .status = 404});
  LaunchToLanding();
  EXPECT_THAT(TakeMessage(), HasSubstr(L::LT("dialogmessages.continuegame.playeractivationfailure")));
  ASSERT_TRUE(PlayTheComputer());
  // This time the seat still exists, though its table can't be reached. She has to be asked before
  // another match may cost it.
  EXPECT_EQ(Screen(), "Question");
}

TEST_F(OwnMatchesTest, WhoSitsAtALiveMatchIsAskedAlsoWhileTheServiceIsBusy) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  // The client can't confirm that the live seat is still there. As she sits at that very table, it
  // must ask her all the same and not take silence for a lost seat.
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .times = standin::Failure::Always});
  HostedGame& byTurns = Begin("Casual");
  match::OwnMatches::Find().Enter(GameID(byTurns.plan.id));
  // Ends also if she gets to the other table unasked, so that the mistake shows without waiting
  // for the full minute.
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Question" || byTurns.IsPresent(ada); }, 60));
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("lobby.live.giveup"));
}

TEST_F(OwnMatchesTest, WhoWasRemovedForDoingNothingIsntWarnedOfThatMatch) {
  LaunchAsAda();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  // Moves the clock on by ten minutes in one step, long enough for her time at the table to run
  // out.
  Clock::Main().Advance(600);
  EXPECT_THAT(TakeMessage(), HasSubstr("Your time ran out"));
  Await("Landing");
  // Any question about the seat now stays unanswered. The client has to know from the removal
  // itself that the match no longer concerns her.
  service.network.Fail(
      {.fault = Fault::Ignore, .about = "isplayerstillactiveingame", .times = standin::Failure::Always});
  ASSERT_TRUE(PlayTheComputer());
  EXPECT_EQ(Whereabouts::Now(), Place::Match) << Text("Panel/Content/Message");
}

TEST_F(OwnMatchesTest, AConnectionThatHasDiedUnnoticedDefendsNoSeatThatIsGone) {
  LaunchAsAda();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  HostedGame& live = Begin("Live");
  ASSERT_TRUE(Enter(live).Succeeded() && RunToQuestion());
  declineTheWayBack(*this);
  live.Resign(ada);
  // Leaves open connections behind, so that the request below uses one of them, whatever else is asked then.
  for (int times = 0; times < 3; ++times) Execute(match::CheckActiveInGame(GameID::New()));
  Settle();
  // The question is lost on a connection that looked open. The client must ask again and learn
  // that the seat is gone, instead of warning her about it.
  service.network.Fail({.fault = Fault::Ignore, .about = "isplayerstillactiveingame"});
  ASSERT_TRUE(PlayTheComputer());
  EXPECT_EQ(Whereabouts::Now(), Place::Match) << Text("Panel/Content/Message");
}

TEST_F(OwnMatchesTest, ALiveMatchThatGoesOnOnAnotherDeviceIsntGivenUpForOneHere) {
  LaunchAsAda();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  ASSERT_TRUE(Enter(Begin("Live")).Succeeded() && RunToQuestion());
  goOnElsewhere(*this);
  // The second round repeats the check after a restart, when the client can no longer know from
  // memory alone that she plays elsewhere. The one question of the new start is declined first.
  for (const bool isRestarted : {false, true}) {
    SCOPED_TRACE(isRestarted);
    if (isRestarted) {
      LaunchToLanding();
      Await("Question");
      Click("Panel/Buttons/Deny", "Landing");
    }
    ASSERT_TRUE(PlayTheComputer());
    EXPECT_EQ(Whereabouts::Now(), Place::Match) << Text("Panel/Content/Message");
    // Asks about the live match, which is still the one in game, although she now sits at the
    // table against the computer.
    EXPECT_TRUE(HasSeat());
    // Gives up the match against the computer only. The live one goes on at the other device.
    Execute(match::KavonExitMatch(/*resign=*/true));
    Await("Landing");
  }
}

TEST_F(OwnMatchesTest, WhoWaitsForALiveMatchIsAskedWhenOneByTurnsFillsUp) {
  LaunchAsAda();
  // The list goes by id, so this room stands below Bob's, and OpenRoom opens his.
  const std::string byTurns = "f0000000-0000-4000-8000-000000000000";
  service.lobby.Create({.plan = {.players = {{&ada}}, .matchType = "Casual", .id = byTurns}});
  service.lobby.Create({.plan = {.players = {{&bob}}, .id = "00000000-0000-4000-8000-000000000001"}, .humanSeats = 3});
  OpenRoom();
  Click("Join", "Waiting Room");
  // Fills the room of the match by turns while she waits in the live one. Going there would cost
  // her that seat, so she has to be asked.
  service.lobby.Join(byTurns, {&cleo});
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("lobby.live.giveup"));
  EXPECT_EQ(Text("Panel/Title"), "Ada's Game Has Begun");
  Click("Panel/Buttons/Deny", "Waiting Room");
  // Having declined, she must not be called again by the same match for a good while.
  RunFor(40);
  EXPECT_EQ(Screen(), "Waiting Room");
  EXPECT_TRUE(Waits());
  EXPECT_TRUE(service.games.Find(byTurns)->Seats(ada)) << "It can wait";
}

TEST_F(OwnMatchesTest, WhoFollowsALinkToAnotherMatchIsAskedBeforeItCostsALiveSeat) {
  LaunchAsAda();
  HostedGame& live = Begin("Live");
  ASSERT_TRUE(Enter(live).Succeeded() && RunToQuestion());
  HostedGame& byTurns = Begin("Casual");
  // The link is read at the next launch, which then has two matches to choose from: the one it
  // names and the live one that she was in.
  options.link = LinkTo(byTurns.Session(), ada);
  Launch();
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("lobby.live.giveup"));
  Click("Panel/Buttons/Deny");
  // By now game names the match by turns, so IsAtTable would ask about the wrong one. Presence is
  // checked on the live match directly.
  EXPECT_TRUE(RunUntil([&] { return live.IsPresent(ada) && Whereabouts::Now() == Place::Match; }, 60)) << Screen();
  EXPECT_TRUE(byTurns.Seats(ada)) << "It can wait";
}

TEST_F(OwnMatchesTest, WhoFollowsALinkToAMatchThatTheyHadGivenUpWantsToPlayIt) {
  LaunchAsAda();
  HostedGame& live = Begin("Live");
  // Keeps the resignation pending, so it is still waiting to be sent when she follows the link.
  service.network.Fail({.fault = Fault::Refuse, .about = "resignfromgame", .times = standin::Failure::Always});
  std::ignore = match::OwnMatches::Find().GiveUp(GameID(game), match::Seat::Running);
  options.link = LinkTo(live.Session(), ada);
  Launch();
  ASSERT_TRUE(RunToQuestion());
  service.network.StopFailing();
  // The service would now accept the resignation. Following the link must have withdrawn it, or
  // she would lose the match while playing it.
  RunFor(20);
  EXPECT_TRUE(live.Seats(ada) && IsAtTable());
}

TEST_F(OwnMatchesTest, AMatchThatCallsIsntGivenUpForItself) {
  WaitForOneMore();
  GoBackToLanding();
  service.network.Fail({.fault = Fault::Refuse, .line = Line::Lobby, .times = standin::Failure::Always});
  // Cuts her off from the lobby and keeps her from coming back. She can't hear there that the
  // match begins, and the client may still count her as waiting in the room.
  service.network.HangUp(Line::Lobby);
  RunFor(1);
  service.lobby.Join(game, {&cleo});
  ASSERT_TRUE(RunUntil([&] { return IsAtTable() || Screen() == "Question"; }, 60)) << Screen();
  // The match that calls is the one for which she waited. The client must recognise it as the same
  // seat and not ask whether she would give that up.
  EXPECT_TRUE(IsAtTable());
}

TEST_F(OwnMatchesTest, NeitherABusyServiceNorAPageSaysThatTheSeatIsGone) {
  WaitForOneMore();
  // Three refusals by a busy service and then a 404 that carries a page instead of the service's
  // answer. None of them says that the seat is gone, so the client has to keep asking.
  for (const int status : {429, 408, 503})
    service.network.Fail({.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .status = status});
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .status = 404, .text = "<html>A portal</html>"});
  // Without the lobby's message she depends on the questions that are being refused.
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameStarted"});
  service.lobby.Join(game, {&cleo});
  ASSERT_TRUE(RunUntil([&] { return IsAtTable() || Screen() == "Message"; }, 90));
  EXPECT_TRUE(IsAtTable());
}

}  // namespace
}  // namespace client::menus
