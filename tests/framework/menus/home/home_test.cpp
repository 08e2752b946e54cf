#include <gmock/gmock.h>

#include "client/match/host/exit_match.h"
#include "client/match/host/local_host.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/own_matches.h"
#include "client/menus/challenges/challenge_branch.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/lobby/play_queue.h"
#include "client/menus/local_play/presets.h"
#include "client/online/account/account_provider.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/match/guide/match_stage.h"
#include "framework/menus/dialogs/live_games.h"
#include "framework/menus/home_fixture.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "game/match/kavon_match.h"
#include "game/setup/game_options.h"
#include "platform/app.h"
#include "platform/ui/toggle.h"
#include "runtime/log.h"
#include "support/gameserver/game_server.h"
#include "support/menus/online_test.h"

namespace framework::menus {
namespace {

class Home : public HomeTest {
 protected:
  // Tells whether a match has come far enough to want a choice from the player. There may be no
  // Selection at all while a match loads, which counts as not yet. It is static so that it can be
  // handed to RunUntil as it is.
  static bool isAsked() {
    const auto* selection = Finder::TryFind<match::Selection>();
    return selection && selection->CurrentChoice();
  }
};

TEST_F(Home, OpensTheGamesScreensAndIsComeBackTo) {
  LaunchHome();
  Picture("framework-home");
  Click(Button("Home", "Options"));
  Picture("framework-options");
  Click(Button("Options", "Rules"));
  Click(Button("Rules", "Automated"));
  Picture("framework-rules");
  EXPECT_TRUE(At("Panel/Content/Book/List/Chapters/Automated").Find<Toggle>()->IsOn());
  Stroke(Key::Escape);
  Click(Button("Rules", "Back"));
  Click(Button("Options", "Settings"));
  EXPECT_EQ(Screen(), "Settings");
  Stroke(Key::Escape);
  // Screen() is "Home" for the dialogs of the home screen too. Options is still in front here, and
  // it takes one more Escape to reach the buttons of the Home dialog.
  EXPECT_EQ(Screen(), "Home");
  Stroke(Key::Escape);
  Click(Button("Home", "Alone"));
  Picture("framework-alone");
  Click(Button("Alone", "Lessons"));
  EXPECT_EQ(Screen(), "Lessons");
  Click("Back");
  EXPECT_EQ(Screen(), "Home");
  Click("Dialogs/Alone/Look/Back");
}

TEST_F(Home, ComesWhereNothingIsLeftOnTheScreen) {
  LaunchHome();
  Click(Button("Home", "Alone"));
  // Dismissing the prompt of the menus leaves no screen at all. The home screen must then come by
  // itself, with the dialog that was open before.
  KavonGenericPrompter::For(KavonModalScope::Menus)->CurrentPrompt()->Dismiss();
  ASSERT_TRUE(RunUntil([this] { return Screen().empty(); }, 5));
  Await("Home");
  EXPECT_TRUE(At("Dialogs/Alone/Look").ActiveInHierarchy());
}

// The screen of the game is still opening when its Back button is clicked, and the home screen behind it still closing.
TEST_F(Home, AHastyWayBackFindsItToo) {
  LaunchHome();
  Click(Button("Home", "Alone"));
  Aim(Button("Alone", "Lessons"));
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Lessons"; }));
  Aim("Back");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Home"; }));
  Settle();
  EXPECT_TRUE(At("Dialogs/Alone/Look").ActiveInHierarchy());
  Stroke(Key::Escape);
  EXPECT_TRUE(At("Dialogs/Home/Look").ActiveInHierarchy());
}

TEST_F(Home, AMatchAgainstComputersIsAFewClicksAwayAndGoesOnLater) {
  const std::string answers = "Messages/Answers/Look/Panel/Buttons/";
  const auto askForAMatch = [this] {
    Click(Button("Home", "Alone"));
    Click(Button("Alone", "Computer"));
  };
  LaunchHome();
  // Stored before the match is set up, because the match is expected to take its map from here
  // without asking.
  KavonPrefs().OfflineChosenMap.Set(static_cast<int>(MapLayout::Winter));
  askForAMatch();
  Picture("framework-answers");
  Click(answers + "Cancel");
  Click(Button("Alone", "Computer"));
  // The answers count from 0, so Answers/1 asks for two computers. With the player that makes the
  // 3 players expected below.
  Aim(answers + "Answers/1");
  ASSERT_TRUE(RunUntil(isAsked, 600));
  EXPECT_EQ(MatchEntities().AllPlayers().size(), 3);
  EXPECT_EQ(Finder::FindOrThrow<match::KavonVarneMatch>().Rules().matchInitData->chosenMap, MapLayout::Winter)
      << "as in the last set-up";
  ClickTheCog();
  Aim("Panel/Buttons/Save");
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Home"; }));
  Settle();

  Click("Dialogs/Alone/Look/Back");
  Picture("framework-wayback");
  Click(Button("Home", "Alone"));
  Settle();
  Picture("framework-alone-saved");
  // The mark belongs to the kind of match that was saved, so Guide must stay without one.
  EXPECT_TRUE(At(Button("Alone", "Computer") + "/Saved").ActiveSelf());
  EXPECT_FALSE(At(Button("Alone", "Guide") + "/Saved").ActiveSelf());
  Click(Button("Alone", "Computer"));
  Picture("framework-continue");
  // Three quick clicks on "New Game" don't replace it yet.
  for (int clicks = 0; clicks < 3; ++clicks) {
    // The same path is "New Game" in the first question and "two computers" in the next. A later
    // click that got through would start a match and replace the saved one, so the test expects to
    // be still at "How many computers".
    Aim(answers + "Answers/1");
    Platform::Main().Script().Wait(13);
  }
  Settle();
  EXPECT_THAT(Text("Messages/Answers/Look/Panel/Message"), testing::StartsWith("How many computers"));
  Click(answers + "Cancel");
  LaunchHome();
  // A second provider plays the part of another window. Its claim on the saved match lasts as long
  // as the pointer is held: the way back is refused until the reset, and leads into the match
  // after it.
  SaveMetaDataProvider otherWindow;
  otherWindow.Init();
  std::shared_ptr<const void> open = otherWindow.Claim(KavonOfflineMatches::Get().GetMatch("StandardSolo").gameID);
  Click(Button("Home", "Way Back"));
  EXPECT_THAT(TakeMessage(), testing::HasSubstr("Another window"));
  open.reset();
  Aim(Button("Home", "Way Back"));
  EXPECT_TRUE(RunUntil(isAsked, 600));
}

// The progress of an account may arrive after the home screen has opened.
TEST_F(Home, NamesTheNextLessonAtEachVisit) {
  LaunchHome();
  match::HasBegun("Guide").Set(true);
  LaunchHome();
  // Reads the lesson named on the button and goes back to the Home dialog, so that it can be
  // called again from there.
  const auto next = [this] {
    Click(Button("Home", "Alone"));
    const std::string lesson = Text(Button("Alone", "Lessons") + "/Next");
    Stroke(Key::Escape);
    return lesson;
  };
  const std::string first = next();
  // Finds the lesson by its shown title and marks it as complete without another launch. The name
  // can differ afterwards only if it is worked out anew at each visit.
  for (const KavonMatchInitData* lesson : KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::TutorialType))
    if (LessonTitle(*lesson) == first) OfflineChallenges::Get().MarkChallengeComplete(lesson->scenarioName);
  EXPECT_NE(next(), first);
}

TEST_F(Home, LeadsFromAChallengeBackToTheirMenu) {
  LaunchHome();
  Click(Button("Home", "Alone"));
  // Giving up must leave no saved match, while just leaving must keep one. The pass that saves
  // comes last, so its mark is still there for the picture after the loop. Each pass ends at the
  // Alone dialog, where the next begins.
  for (const bool isGivenUp : {true, false}) {
    Click(Button("Alone", "Scenarios"));
    Aim("Play");
    ASSERT_TRUE(RunUntil(isAsked, 600));
    Execute(match::KavonExitMatch(isGivenUp));
    Await("Challenges");
    Settle();
    Picture("framework-after-challenge");
    Click("Back");
    EXPECT_TRUE(At("Dialogs/Alone/Look").ActiveInHierarchy());
    EXPECT_NE(At(Button("Alone", "Scenarios") + "/Saved").ActiveSelf(), isGivenUp);
  }
  Picture("framework-alone-saved-challenge");
}

TEST_F(Home, AChallengeThatIsLostAfterTheWayBackToItStaysChosenWithItsFaction) {
  LaunchHome();
  Click(Button("Home", "Alone"));
  Click(Button("Alone", "Scenarios"));
  At("List/Viewport/Content/KavonTickwellOfflineMatches/Entries/challenge.flock/Normal")
      .Find<SelectChallengeDifficultyButton>()
      ->Choose();
  // Moves the faction on from the one first offered, so that a menu which falls back to its
  // starting state would be noticed.
  Click("Details/Seats/Seat 1/Arrows/Next");
  const auto chosen = [this] { return Text("Details/Title") + ", " + Text("Details/Seats/Seat 1/Faction"); };
  const std::string before = chosen();
  Aim("Play");
  ASSERT_TRUE(RunUntil(isAsked, 600));
  Execute(match::KavonExitMatch(/*resign=*/false));
  Await("Challenges");

  // The match is left without resigning, then entered from a new home screen and lost. The menu
  // that follows has not been open since that launch, yet must show the same title and faction.
  LaunchHome();
  Aim(Button("Home", "Way Back"));
  ASSERT_TRUE(RunUntil(isAsked, 600));
  Execute(match::KavonExitMatch(/*resign=*/true));
  Await("Challenges");
  EXPECT_EQ(chosen(), before);
}

class HomeOnline : public OnlineTest {
 protected:
  // The members are already built when this body runs, so the server can give its configuration
  // before any test launches the program.
  HomeOnline() {
    program = OwnProgram;
    Configure(gameServer.Configuration());
  }

  // Built from the accounts of the base class, which exist before this member and outlast it.
  standin::GameServer gameServer{service.accounts};
};

TEST_F(HomeOnline, WhoeverIsSignedInIsAtTheGameServerToo) {
  const standin::Account& ada = service.accounts.Add("Ada");
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  SignInAtOnce(ada);
  EXPECT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  LogError("Something is wrong");
  // Turns the matcher into a condition that can be polled, because the error reaches the server
  // some time after it is logged.
  const auto heard = testing::Contains(testing::HasSubstr("Something is wrong"));
  EXPECT_TRUE(RunUntil([&] { return testing::Matches(heard)(gameServer.Heard()); }));
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("Something is wrong"));
}

TEST_F(HomeOnline, WhatNeedsAnAccountStandsBehindTheSignIn) {
  const standin::Account& ada = service.accounts.Add("Ada");
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  const auto dialog = [] { return DialogRenderer::Top()->Object().Name(); };
  Click("Dialogs/Home/Look/Tools/Friends");
  Await("Login");
  Stroke(Key::Escape);
  // The screen is compared first, so the dialog is asked for its name only while the home screen
  // is in front.
  EXPECT_TRUE(RunUntil([&] { return Screen() == "Home" && dialog() == "Home"; }));
  Settle();

  SignInAtOnce(ada);
  Click("Dialogs/Home/Look/Tools/Friends");
  Await("Friends");
  Stroke(Key::Escape);
  EXPECT_TRUE(RunUntil([&] { return Screen() == "Home" && dialog() == "Home"; })) << "and not at the sign-in";
  Settle();
  Click("Dialogs/Home/Look/Buttons/Online");
  Await("Online Games");
  Click("Back");
  EXPECT_EQ(Screen(), "Home");
}

TEST_F(HomeOnline, WhoWaitsForAMatchOfTheLobbyIsToldSo) {
  const auto isTold = [this] { return At("Dialogs/Home/Look/Waiting/Sign").ActiveInHierarchy(); };
  Launch();
  Await("Home");
  SignInAtOnce(service.accounts.Add("Ada"));
  Settle();
  EXPECT_FALSE(isTold());
  // Puts the player in the queue directly, without a lobby. The sign must follow within the short
  // limit.
  Finder::FindOrThrow<PlayQueue>().SetInQueue("Casual", true);
  EXPECT_TRUE(RunUntil(isTold, 1));
}

TEST_F(HomeOnline, NobodySignsOutOfALiveMatch) {
  standin::Account &ada = service.accounts.Add("Ada"), &bob = service.accounts.Add("Bob");
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  // The game is running before Ada signs in, which is why the sign-in takes her straight into the
  // match.
  standin::HostedGame& game =
      service.games.Start({.players = {{&ada, {{"Faction", "OstrelBryx"}}}, {&bob, {{"Faction", "SkerraDynasties"}}}},
                           .name = "Bob's <b>Match"});
  SignInAtOnce(ada);
  // Whoever has a live match is brought there, and may stay away from it.
  ASSERT_TRUE(RunUntil([] { return Whereabouts::Now() == Place::Match; }));
  // Has to come before the return, or she could be brought back into the match.
  match::OwnMatches::Find().StayAway(GameID(game.plan.id));
  Execute(ReturnToLanding());
  Await("Home");
  // Starts from the Home dialog, so each use below is preceded by the Escapes that lead there.
  const auto signOut = [this](const char* way = "Panel/Content/Logout") {
    Click("Dialogs/Home/Look/Account/Sign In");
    Await("Account");
    Click(way);
  };
  const auto isRefused = [] { return DialogRenderer::Top() == Finder::TryFind<GamesListErrorDialog>(); };
  signOut("Panel/Content/Change Account");
  ASSERT_TRUE(RunUntil(isRefused, 10));
  Settle();
  Stroke(Key::Escape);
  Await("Account");
  Stroke(Key::Escape);
  signOut();
  ASSERT_TRUE(RunUntil(isRefused));
  Settle();
  Picture("framework-live-games");
  EXPECT_EQ(Screen(), "Home") << "and nothing in front of the reason";
  // The tag in the match's name must come through unchanged.
  EXPECT_EQ(Text("Messages/Live Games/Look/Panel/Details"), "Bob's <b>Match");
  Stroke(Key::Escape);
  Await("Account");
  // A refused sign-out must leave the account signed in, so the token is still there.
  EXPECT_TRUE(AccountProvider::Token());
  Stroke(Key::Escape);

  // Once Ada has resigned, the match no longer holds her, and the same click leads to a question
  // instead of a refusal.
  game.Resign(ada);
  signOut();
  Await("Question");
}

}  // namespace
}  // namespace framework::menus
