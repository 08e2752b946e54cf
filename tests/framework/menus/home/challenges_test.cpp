/*
 * Fires game events at the challenge tracker and reads the outcome from the tracker, the dialogs
 * and the preferences. A finished challenge keeps its place in the open list until its row has
 * been shown for a while, and then later ones move up. Other cases cover trays that become usable,
 * a whole match played from the home screen, and accounts whose progress is fetched from a
 * service.
 */
#include <gmock/gmock.h>

#include "client/match/model/kavon_entities.h"
#include "client/menus/account/after_login.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "framework/menus/home/challenge_events.h"
#include "framework/menus/home/rolling_challenges.h"
#include "framework/menus/home_fixture.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/toggle.h"
#include "support/menus/online_test.h"
#include "support/player/scripted_player.h"

namespace framework::menus {
namespace {

using testing::ElementsAre;

class OpenChallenges : public HomeTest {
 protected:
  const std::string panel = "Dialogs/Challenges/Challenges/Look/Panel/";
  // Looks the tracker up at each call instead of keeping a reference, so the helpers also work in
  // tests that launch the home screen twice. The lookup throws if there is no tracker, so
  // LaunchHome comes first.
  static RollingChallenges& Tracker() { return Finder::FindOrThrow<RollingChallenges>(); }
  static std::vector<std::string> Open() {
    std::vector<std::string> names;
    for (const ChallengeDefinition* each : Tracker().OpenChallenges()) names.push_back(each->Name);
    return names;
  }
  // Ends a match after the given number of wins. Finish(0) fires no GameFinished but still ends
  // the match and saves, which lets a test look at progress that doesn't come from winning.
  void Finish(int wins) {
    while (wins-- > 0) Tracker().FireEvent(GameFinished{.youWon = true, .points = 30});
    Tracker().FireEvent(MatchEndedEvent{});
    Tracker().FireEvent(SaveProgressEvent{});
  }
};

TEST_F(OpenChallenges, ThreeAreOpenAndTheNextMovesUp) {
  LaunchHome();
  EXPECT_THAT(Open(), ElementsAre("first_win", "many_marches", "no_discard")) << "one of the two special ones";
  Tracker().MatchStarted(GameID::New());
  // After this exchange the won match isn't expected to complete no_discard: it is still open at
  // the end, when first_win and many_marches have gone.
  Tracker().FireEvent(YouExchangedPetal{});
  for (int march = 0; march < 12; ++march) Tracker().FireEvent(YourGuardianMoved{.fromFlower = true});
  Finish(1);
  EXPECT_THAT(Open(), ElementsAre("first_win", "many_marches", "no_discard")) << "until they were shown";

  Click(Button("Home", "Alone"));
  // A condition that stays false just lets the time pass. The first visit is left after 1.2, too
  // soon for the finished rows to give way, so the second visit still finds 1/1. That one stays
  // open for 2 more, and then both finished challenges are gone.
  for (const char* visit : {"first", "second"}) {
    Click(Button("Alone", "Challenges"));
    RunUntil([] { return false; }, 1.2);
    EXPECT_EQ(Text(panel + "Rows/first_win/Count"), "1/1") << "at the " << visit << " visit";
    Picture("framework-challenges-finished");
    if (visit == std::string("first")) Click(panel + "Buttons/Back");
  }
  RunUntil([] { return false; }, 2);
  Picture("framework-challenges");
  EXPECT_THAT(Open(), ElementsAre("no_discard", "many_turns", "points_win"));
  // Two matches with one win each add 2 apiece to the third challenge, which makes 4.
  Finish(1);
  Finish(1);
  EXPECT_EQ(Tracker().OpenChallenges().at(1)->Name, "many_turns");
  EXPECT_EQ(Tracker().OpenChallenges().at(2)->model.Progress, 4) << "a win counts twice";
}

TEST_F(OpenChallenges, WhoeverHasDoneAllIsToldSo) {
  LaunchHome();
  Click(Button("Home", "Alone"));
  Tracker().CheatChallengeToActive(4000);
  Click(Button("Alone", "Challenges"));
  Picture("framework-challenges-done");
  EXPECT_TRUE(At(panel + "All Done").ActiveInHierarchy());
}

TEST_F(OpenChallenges, AWarriorThatIsPlacedHasNotMarched) {
  LaunchHome();
  // False has to come first, because both passes share one tracker: marches counted earlier would
  // leave the challenge completed. Index 1 is many_marches, which twelve moves with fromFlower
  // complete and twelve without it don't.
  for (const bool marches : {false, true}) {
    Tracker().MatchStarted(GameID::New());
    for (int warrior = 0; warrior < 12; ++warrior) Tracker().FireEvent(YourGuardianMoved{.fromFlower = marches});
    Finish(0);
    EXPECT_EQ(Tracker().OpenChallenges().at(1)->Completed(), marches);
  }
}

TEST_F(OpenChallenges, EachLevelBringsATray) {
  LaunchHome();
  Click(Button("Home", "Options"));
  Click(Button("Options", "Tray"));
  Picture("framework-tray");
  // Spells the eleven trays as one letter each: x is chosen, o can be chosen, a dot can't.
  // "oox........" means that trays 1 to 3 are usable and the third is chosen.
  const auto trays = [this] {
    std::string usable;
    for (int tray = 1; tray <= 11; ++tray) {
      const Toggle& toggle = *At("Dialogs/Tray/Look/Panel/Trays/" + std::to_string(tray)).Find<Toggle>();
      usable += toggle.IsOn() ? 'x' : toggle.Interactable() ? 'o' : '.';
    }
    return usable;
  };
  EXPECT_EQ(trays(), "x..........");
  Tracker().CheatChallengeToActive(1006);
  Click("Dialogs/Tray/Look/Panel/Back");
  Click(Button("Options", "Tray"));
  EXPECT_EQ(trays(), "oox........");
  Click("Dialogs/Tray/Look/Panel/Trays/2");
  EXPECT_EQ(trays(), "oxo........");
  Click("Dialogs/Tray/Look/Panel/Colors/3");
  Picture("framework-tray-green");
  // A second launch shows that the choice of tray 2 outlasts the home screen in which it was made.
  LaunchHome();
  Click(Button("Home", "Options"));
  Click(Button("Options", "Tray"));
  EXPECT_EQ(trays(), "oxo........");
}

TEST_F(OpenChallenges, AChosenTrayStaysUntilTheNextLevel) {
  LaunchHome();
  // Returns the stored tray once the dialog has had time to update it; -1 would mean that none is
  // stored.
  const auto seeAchievements = [this] {
    Execute(ShowAndUpdateChallengeDialog());
    RunUntil([] { return false; }, 4);
    return Prefs().GetLastAccountInt("SelectedTray", -1);
  };
  Tracker().CheatChallengeToActive(1006);
  EXPECT_EQ(seeAchievements(), 3);
  // No level is gained after this, so the second showing must leave 2 alone instead of putting 3
  // back.
  Prefs().SetLastAccountInt("SelectedTray", 2);
  EXPECT_EQ(seeAchievements(), 2);
}

TEST_F(OpenChallenges, AMatchThatIsPlayedCountsAndLeadsToWhatItHasBrought) {
  LaunchHome();
  Loop::Main().SetFrameRate(10);
  KavonPrefs().QuickBattle.Set(true);
  KavonOfflineMatches::Get().GetMatch("StandardSolo").scoreToWin = 4;
  Click(Button("Home", "Alone"));
  Click(Button("Alone", "Computer"));
  Aim("Messages/Answers/Look/Panel/Buttons/Answers/0");
  ASSERT_TRUE(RunUntil([] { return TryMatchEntities() != nullptr; }));
  match::ScriptedPlayer player(1);
  player.takesAdvice = true;
  player.isCurious = false;
  // The first call is expected to stop partway, so that the picture shows a match in progress. The
  // same player then goes on until the match is over.
  EXPECT_EQ(player.Play(8), match::ScriptedPlayer::End::Paused);
  Picture("framework-table");
  EXPECT_EQ(player.Play(3000), match::ScriptedPlayer::End::MatchOver) << testing::PrintToString(player.Faults());
  Await("Game Results");
  EXPECT_GT(Tracker().OpenChallenges().front()->model.Progress, 0);
  Click("Continue");
  Await("Home");
  Settle();
  Picture("framework-after-match");
  EXPECT_EQ(DialogRenderer::Top()->Object().Name(), "Challenges");
  EXPECT_TRUE(At(panel + "After a Match").ActiveSelf());
  Click(panel + "Buttons/Back");
  EXPECT_TRUE(At("Dialogs/Alone/Look").ActiveInHierarchy());
}

class OpenChallengesOnline : public OnlineTest {
 protected:
  // The program is set here because each test calls Launch itself, after construction.
  OpenChallengesOnline() { program = OwnProgram; }
};

TEST_F(OpenChallengesOnline, LeaveTheMarksOfNewAchievements) {
  Launch();
  Await("Home");
  SignInAtOnce(service.accounts.Add("Ada"));
  auto& tracker = Finder::FindOrThrow<RollingChallenges>();
  const ChallengeDefinition& achievement = tracker.Challenges().front();
  ASSERT_EQ(achievement.kind, ChallengeDefinition::Kind::Achievement);
  const auto fetches = [this] { return service.network.Requests("/progress").size(); };
  // Lets the sign-in come to rest first, or one of its requests could pass for the fetch that
  // opening the dialog causes.
  Settle();
  tracker.CheatChallengeProgress(achievement.Required, 1, 1);
  const std::size_t before = fetches();
  Click("Dialogs/Home/Look/Buttons/Alone");
  Click("Dialogs/Alone/Look/Buttons/Challenges");
  // This sees the request, not its answer. Settle gives the answer time to arrive, which must
  // neither undo the completion nor mark it as checked.
  ASSERT_TRUE(RunUntil([&] { return fetches() > before; }));
  Settle();
  EXPECT_TRUE(achievement.Completed() && !achievement.HasBeenChecked());
}

TEST_F(OpenChallengesOnline, ThatAreDoneAsTheProgramEndsAreStillShownAfterTheNextSignIn) {
  const standin::Account& ada = service.accounts.Add("Ada");
  // The first pass ends with a saved win and no visit to the challenges. The second launches again
  // with the same account and must find first_win still in front, now completed.
  for (const bool isDone : {false, true}) {
    Launch();
    Await("Home");
    auto& tracker = Finder::FindOrThrow<RollingChallenges>();
    const std::size_t before = service.network.Requests("/progress").size();
    SignInAtOnce(ada);
    TellServicesOfLogin();
    ASSERT_TRUE(RunUntil([&] { return service.network.Requests("/progress").size() > before; }));
    Settle();
    EXPECT_EQ(tracker.OpenChallenges().front()->Name, "first_win");
    EXPECT_EQ(tracker.OpenChallenges().front()->Completed(), isDone);
    tracker.FireEvent(GameFinished{.youWon = true});
    tracker.FireEvent(SaveProgressEvent{});
  }
}

}  // namespace
}  // namespace framework::menus
