#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/host/varne_match.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/match_hub.h"
#include "client/match/results/game_results.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/json.h"
#include "foundation/util/seeded_random.h"
#include "game/records/game_messages.h"
#include "runtime/log.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

// A live match begins, wherever its player is in the menus.
class MatchBegins : public HostedMatchTest {
 protected:
  // Returns the prompts that are open over the table, or would open there again.
  std::vector<std::string> OverTheTable() {
    // The condition is never true, so RunUntil runs for its full two seconds. A prompt that would
    // open again needs that time to show itself.
    RunUntil([] { return false; }, 2);
    std::vector<std::string> open;
    // Each scope has its own prompter, so one that is quiet says nothing about the others. The
    // Curtain scope is not asked, and a curtain over the table would therefore go unnoticed here.
    for (const KavonModalScope scope : {KavonModalScope::Menus, KavonModalScope::MenusModals, KavonModalScope::Settings,
                                        KavonModalScope::Application})
      if (KavonGenericPrompter::For(scope)->IsPrompting()) open.push_back(EnumUtil::ToString(scope) + ": " + Screen());
    return open;
  }

  // Hosts a PBM game between Ada and Bob and returns it once it is at rest. The wait is checked
  // with EXPECT because ASSERT can't be used in a function that returns a value, so after a
  // failure the caller still goes on with the game.
  standin::HostedGame& ByMail() {
    standin::HostedGame& game =
        service.games.Start({.players = {{&ada, {{"Faction", adasFaction}}}, {&bob, {{"Faction", "SkerraDynasties"}}}},
                             .matchType = "Casual",
                             .options = {{"gameType", "PBM"}}});
    EXPECT_TRUE(RunUntil([&] { return game.AtRest(); }));
    return game;
  }

  // Goes through the account dialog up to its confirmation and returns while the answer is still
  // due. Callers choose the delay so that the match begins, or the player signs out, before the
  // service has answered.
  void ChangePassword(double answersAfter) {
    Click("Tools/Account");
    Click("Panel/Content/Change Password");
    Await("Change Password");
    Fill("Panel/Content/Old", ada.password);
    for (const char* field : {"Panel/Content/Password", "Panel/Content/Retype"}) Fill(field, "Abcdefg1");
    // This has to be in place before Confirm is clicked, since that click sends the request it
    // holds back.
    service.network.Fail({.fault = standin::Fault::Delay, .about = "changepassword", .seconds = answersAfter});
    Click("Panel/Buttons/Confirm");
  }

  // Use --gtest_shuffle --gtest_random_seed=N for other moments.
  SeededRandom dice{7 + testing::UnitTest::GetInstance()->random_seed()};
};

// A player who leaves a table waits for the service's answer, and the next match may begin meanwhile.
TEST_F(MatchBegins, WhoeverIsStillLeavingAnotherTableStaysAtTheNewOne) {
  using standin::Fault;
  LaunchAsAda();
  // With 20 the new table's answers are still under way when the old exit could strike. The 30
  // seconds that pass at the new table outlast that delay, so both rounds see the late answers
  // arrive.
  for (const double lateness : {0, 20}) {  // of the new table's answers
    SCOPED_TRACE(lateness);
    ASSERT_TRUE(Enter(Host()).Succeeded());
    ASSERT_TRUE(RunToQuestion());
    // Both faults are set before the exit, so that leaving can't be confirmed in either way: the
    // match line stays silent, and the question about the seat is refused. The high count keeps
    // them in force through repeated attempts.
    service.network.Fail({.fault = Fault::Ignore, .line = standin::Line::Match, .times = 1000});
    service.network.Fail({.fault = Fault::Refuse, .about = "isplayerstill", .times = 1000});
    Execute(KavonExitMatch(/*resign=*/true));
    RunUntil([] { return false; }, 2);
    // The old faults are lifted before the next game is hosted. Only the lateness set on the
    // following line then bears on the new table.
    service.network.StopFailing();
    service.network.Fail({.fault = Fault::Delay, .line = standin::Line::Match, .seconds = lateness});
    standin::HostedGame& next = Host();
    Execute(std::make_shared<KavonPlayTurnCommand>(GameID(next.plan.id)));
    ASSERT_TRUE(RunToQuestion());
    // The reference is to this very hub. If the unfinished exit took the player away, the hub
    // would go with its table and the reference would turn false, which the check after 30 seconds
    // relies on.
    const Ref<KavonMatchHub> table = &KavonMatchHub::Get();
    EXPECT_EQ(table->Game(), GameID(next.plan.id));
    RunUntil([] { return false; }, 30);
    ASSERT_TRUE(table) << "They are back in the menus";

    Execute(KavonExitMatch(/*resign=*/true));
    // The name of the screen and the whereabouts have to agree before the next round, which would
    // otherwise host and enter a game while this exit is still going on.
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing" && Whereabouts::InMenus(); }));
    Settle();
    TakeComplaints();
  }
}

// The last table ends once by an error and once by results, and the next match is called up a
// tenth of a second later, in the middle of that ending. It isn't enough to arrive within 60
// seconds: the player must still be there after a message about the old table has been confirmed.
TEST_F(MatchBegins, HoweverTheLastTableHasEndedNobodyIsTakenFromTheNextOne) {
  LaunchAsAda();
  for (const bool hasResults : {false, true}) {
    SCOPED_TRACE(hasResults);
    standin::HostedGame& last = Host("Casual");
    const auto results = std::make_shared<game::GameResults>();
    results->gameID = GameID(last.plan.id);
    ASSERT_TRUE(Enter(last).Succeeded());
    ASSERT_TRUE(RunToQuestion());
    if (hasResults)
      Execute(std::make_shared<GameResultsCommand>(results));
    else
      Execute(KavonLeaveMatchDueToError("Idle timeout"));
    RunUntil([] { return false; }, 0.1);
    const GameID next(Host().plan.id);
    OwnMatches::Find().Enter(next, /*isLive=*/true);
    // The place alone wouldn't do, because the old table is a match as well. The game of the hub
    // tells which table it is.
    const auto isThere = [next] {
      const auto* hub = Finder::TryFind<KavonMatchHub>();
      return Whereabouts::Now() == Place::Match && hub->Game() == next;
    };
    EXPECT_TRUE(RunUntil(isThere, 60)) << Screen();
    // A message about the last table may open only after the arrival. It is clicked away if it is
    // there, and the ten seconds after that show whether confirming it leads the player off.
    RunUntil([] { return false; }, 2);
    if (Screen() == "Message") Click("Panel/Buttons/Ok");
    RunUntil([] { return false; }, 10);
    EXPECT_TRUE(isThere()) << Screen();

    Execute(KavonExitMatch(/*resign=*/true));
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing" && Whereabouts::InMenus(); }));
    Settle();
    TakeComplaints();
  }
}

// The state of the mail game is never delivered, so its turn can't come to an end by itself. The
// live table has to be uncovered all the same.
TEST_F(MatchBegins, ATurnByMailThatIsStillOnItsWayCoversNoOtherTable) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(ByMail()).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  player.Play(2);
  service.network.Fail({.fault = standin::Fault::Ignore, .about = "gamestate", .times = 1000});
  Execute(KavonExitMatch(/*resign=*/false));
  RunUntil([] { return false; }, 1);
  Execute(std::make_shared<KavonPlayTurnCommand>(GameID(Host().plan.id)));
  // The mail table counts as a match too. Without this pause the condition below could be met
  // before the change to the live table has begun.
  RunUntil([] { return false; }, 2);
  EXPECT_TRUE(RunUntil(
      [] {
        return Whereabouts::Now() == Place::Match &&
               !KavonGenericPrompter::For(KavonModalScope::Curtain)->IsPrompting();
      },
      15));
  TakeComplaints();
}

// The turn is on its way when the table goes, and its second request begins only afterwards.
TEST_F(MatchBegins, ATurnByMailThatGoesOnWithoutItsTableShowsNothing) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(ByMail()).Succeeded() && RunToQuestion());
  player.Play(2);
  // The answer is held back for one second, as long as the wait after the exit, so it arrives at
  // about the time when the next match is called.
  service.network.Fail({.fault = standin::Fault::Delay, .about = "gamestate", .seconds = 1});
  Execute(KavonExitMatch(/*resign=*/false));
  RunUntil([] { return false; }, 1);
  Execute(std::make_shared<KavonPlayTurnCommand>(GameID(Host().plan.id)));
  const auto isCovered = [] { return KavonGenericPrompter::For(KavonModalScope::Curtain)->IsPrompting(); };
  ASSERT_TRUE(RunUntil([&] { return Whereabouts::Now() == Place::Match && !isCovered(); }, 15));
  // This wait is meant to run out. A request left over from the mail turn would have 40 seconds to
  // bring the curtain down again.
  EXPECT_FALSE(RunUntil(isCovered, 40));
}

TEST_F(MatchBegins, WhoeverIsLedThereJustAsTheMenusComeIsntTurnedAway) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Host("Casual")).Succeeded() && RunToQuestion());
  standin::HostedGame& next = Host();
  // The seat is read before the exit, so that nothing has to be prepared in the short moment in
  // which the scene changes.
  const auto seat = JSON::Parse<KVLPlayerSession>(next.PlayerSession(ada));
  Execute(KavonExitMatch(/*resign=*/false));
  // A name in LoadingScene means that a change of scene is under way. Entering before or after it
  // would miss the moment that this test is about.
  ASSERT_TRUE(RunUntil([] { return !Finder::FindOrThrow<SceneChangeModel>().LoadingScene.empty(); }));
  EXPECT_TRUE(Run(std::make_shared<PlayVarneOnlineMatch>(seat)).Succeeded());
  RunUntil([] { return false; }, 5);
  EXPECT_EQ(Whereabouts::Now(), Place::Match);
}

// The table that the player is about to leave has to be loaded again, because it is their turn there, or because they
// read that their last turn came too late.
TEST_F(MatchBegins, WhoIsCalledFromAMailTableComesToTheirLiveMatch) {
  LaunchAsAda();
  // The size of a moment is the wait after the live match is called, and its sign chooses the
  // round. So 0.4 waits 0.4 seconds and then notifies the mail table, while -0.2 waits 0.2 seconds
  // and then confirms the message about the late turn.
  for (const double moment : {0.2, 0.4, 0.6, -0.2}) {
    SCOPED_TRACE(moment);
    const bool isLate = moment < 0;
    standin::HostedGame& byMail = ByMail();
    ASSERT_TRUE(Enter(byMail).Succeeded() && RunToQuestion());
    // The service gets the turn without the client's knowledge. The turn that the client plays
    // afterwards therefore comes too late, and a message says so.
    if (isLate) byMail.TakeTurn(ada, byMail.State());  // on another device
    // This ends the long run of moves that Play is given: when Bob is asked in the rounds on time,
    // or when the message opens in the late one.
    player.pauseWhen = [&] { return byMail.IsAsked(bob) || Screen() == "Message"; };
    player.Play(1000);
    RunUntil([] { return false; }, 3);
    const GameID live(Host().plan.id);
    OwnMatches::Find().Enter(live, /*isLive=*/true);
    RunUntil([] { return false; }, std::abs(moment));
    // Either branch makes the mail table load again while the live match is being entered, and the
    // two must not get in each other's way.
    if (isLate)
      Aim("Panel/Buttons/Ok");
    else
      Finder::FindOrThrow<VarneMatch>().Notified(GameID(byMail.plan.id));
    // The hub is looked up anew at each try, and between two tables there may be none, hence the
    // test for null.
    EXPECT_TRUE(RunUntil(
        [live] {
          const auto* hub = Finder::TryFind<KavonMatchHub>();
          return Whereabouts::Now() == Place::Match && hub && hub->Game() == live;
        },
        30))
        << Screen();
    // EXPECT doesn't leave the loop. After a failure the player may be at the wrong table, and
    // further rounds would only add misleading failures.
    if (HasFailure()) break;
    Execute(KavonExitMatch(/*resign=*/true));
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing" && Whereabouts::InMenus(); }));
    Settle();
  }
  TakeComplaints();
}

TEST_F(MatchBegins, NothingOfTheMenusStandsOverTheTableAndNobodyLosesTheirSeat) {
  const std::string more = "Panel/Content/Pages/General/Rows/More/", confirm = "Panel/Buttons/Confirm";
  // Each list holds the clicks that lead from the landing screen to one dialog, in order. A new
  // dialog of the menus is covered by adding its way here.
  const std::vector<std::string> ways[] = {
      {"Buttons/Quit"},
      {"Buttons/Settings", "Panel/Buttons/Rules"},
      {"Buttons/Settings", more + "Agreement"},
      {"Buttons/Settings", more + "Feedback"},
      {"Buttons/Settings", more + "Account", "Panel/Content/Logout"},
      {"Tools/Account", "Panel/Content/Logout"},
      {"Tools/Account", "Panel/Content/Change Password"},
      {"Tools/Account", "Panel/Content/Change Account"},
      {"Tools/Friends", "Panel/Buttons/Add"},
      {"Tools/Friends", "Panel/Content/List/Viewport/Content/Offline/Rows/Friend/Play"},
      {"Tools/Leaderboards"},
      {"Buttons/Play", "Solo", "Details"},
      {"Buttons/Online", "Create", "Details"},
  };
  service.social.Befriend(ada, bob);
  LaunchAsAda();
  for (const auto& way : ways) {
    // The match begins in the last dialog, or on the way there.
    const std::size_t leftOut = dice.Next(3) == 0 ? 1 : 0;
    // A roll of 37 lets 0.37 seconds pass after the match is called. The pause and the clicks left
    // out are both in the trace, so a failure names its moment.
    const double pause = dice.Next(100) / 100.0;
    SCOPED_TRACE(fmt::format("{}, {} clicks less, after {} s", way.back(), leftOut, pause));
    // With three clicks and one left out, clicks 0 and 1 are made and the third is kept for later.
    // A way of a single click then makes none, and the match begins on the landing screen.
    for (std::size_t click = 0; click + leftOut < way.size(); ++click) {
      Click(way[click]);
      ASSERT_TRUE(RunUntil([this] { return !Screen().empty() && Screen() != "Waiting For Server"; }, 15));
      Settle();
    }
    standin::HostedGame& game = Host();
    const RoutineHandle entering = Execute(std::make_shared<KavonPlayTurnCommand>(GameID(game.plan.id)));
    // Whoever is called goes on clicking, until the curtain is down.
    RunUntil([&] { return entering.Ended(); }, pause);
    // The last click is tried only while the match is being entered. Its control may be gone or
    // covered by then, so a runtime_error from Aim is no failure.
    if (leftOut && Whereabouts::Now() == Place::EnteringMatch) {
      try {
        Aim(way.back());
      } catch (const std::runtime_error&) {
      }
    }
    ASSERT_TRUE(RunToQuestion());
    EXPECT_THAT(OverTheTable(), testing::IsEmpty());
    // Some of the ways end at logging out, quitting or changing the account. These checks show
    // that none of that took effect: Ada is still signed in, can resume later, and is seated and
    // present at the service.
    EXPECT_EQ(AccountProvider::LocalAccountID(), ada.id);
    EXPECT_TRUE(AccountProvider::Find().CanResumeSignIn());
    EXPECT_TRUE(game.Seats(ada) && game.IsPresent(ada));

    Execute(KavonExitMatch(/*resign=*/true));
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing" && Whereabouts::InMenus(); }));
    Settle();
  }
}

// The dialog that sends the new password is closed with the menus.
TEST_F(MatchBegins, ANewPasswordThatComesToCountAfterwardsIsRemembered) {
  LaunchAsAda();
  ChangePassword(3);
  Execute(std::make_shared<KavonPlayTurnCommand>(GameID(Host().plan.id)));
  ASSERT_TRUE(RunToQuestion());
  // The player is already at the table here, so the password has to be stored without the dialog
  // that asked for the change.
  EXPECT_TRUE(RunUntil([this] { return RememberedPassword() == "Abcdefg1"; }, 30));
}

TEST_F(MatchBegins, WhoSignsOutWhileTheirPasswordChangesIsNotRemembered) {
  LaunchAsAda();
  // Twelve seconds leave time to reach the table and sign out first. The 30 seconds of waiting
  // then outlast the delay, so a late answer has its chance to store the password again.
  ChangePassword(12);
  Execute(std::make_shared<KavonPlayTurnCommand>(GameID(Host().plan.id)));
  ASSERT_TRUE(RunToQuestion());
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  RunUntil([] { return false; }, 30);
  EXPECT_FALSE(AccountProvider::Find().CanResumeSignIn());
  TakeComplaints();
}

TEST_F(MatchBegins, AnInvitationThatWasJustAcceptedIsLetGo) {
  service.social.Invite(bob, ada);
  LaunchAsAda();
  Click("Tools/Friends");
  Await("Friends");
  // The platform line falls silent only once the list is open. The invitation can thus be
  // accepted, and the acceptance is still unanswered when the match takes the menus away.
  service.network.Fail({.fault = standin::Fault::Ignore, .line = standin::Line::Platform, .times = 100});
  Click("Panel/Content/List/Viewport/Content/Invitations/Rows/Friend/Response/Accept");
  Execute(std::make_shared<KavonPlayTurnCommand>(GameID(Host().plan.id)));
  ASSERT_TRUE(RunToQuestion());
  RunUntil([] { return false; }, 30);  // long enough for a leftover step to use a destroyed object
}

}  // namespace
}  // namespace client::menus
