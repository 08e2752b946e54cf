#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/pump/message_consumer.h"
#include "client/online/account/account_provider.h"
#include "client/shell/achievements/offline_challenges.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/attributes.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

using match::KavonExitMatch;
using match::KavonGameMessageQueue;
using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using testing::AnyOf;
using testing::IsEmpty;
using testing::SizeIs;

// Matches of the game service end while Ada looks elsewhere.
class MatchEnds : public HostedMatchTest {
 protected:
  // Five points end a match, so a player who has been given four needs only one more.
  MatchEnds() { service.games.scoreToWin = 5; }

  // She is at the table, and has told a computer at the service to answer for her.
  HostedGame& Watch(const std::string& type = "Live") {
    HostedGame& game = Host(type);
    EXPECT_TRUE(Enter(game).Succeeded() && RunToQuestion());
    // The computer takes over only after the first question, so the client is at the table before
    // the moves start to come.
    game.PlayFor(ada);
    return game;
  }
  // Waits until the service has ended the match, while the client still shows the last moves.
  void AwaitLastMoves() {
    // What counts is that the completion has been received, not that it has been shown. The queue
    // exists only with a table, hence the test for null.
    ASSERT_TRUE(RunUntil(
        [] {
          const auto* queue = Finder::TryFind<KavonGameMessageQueue>();
          return queue && queue->GameCompletedRcvd();
        },
        600));
    RunFor(0.1);
    // More than ten waiting messages prove that the client still lags behind the service. A failed
    // ASSERT leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
    ASSERT_GT(Finder::FindOrThrow<KavonGameMessageQueue>().Count(), 10u);
  }
  // The landing screen can show before the sign-in is through, so the token is awaited as well.
  void Restart() {
    LaunchToLanding();
    ASSERT_TRUE(RunUntil([] { return AccountProvider::Token() != nullptr; }));
  }
  void RunFor(double seconds) {
    RunUntil([] { return false; }, seconds);
  }

  // How many matches have been finished with her faction.
  static int Counted() {
    for (const ChallengeDefinition& each : OfflineChallenges::Get().Challenges())
      if (each.Name == "ostrel_win") return each.model.Progress;
    // A challenge that isn't found gives -1, which fails a comparison with 0 instead of passing
    // for no progress.
    return -1;
  }
  // Repeated posts are included, so this number can be higher than the number of matches.
  std::size_t PointsPosted() const { return service.network.Requests("event=match").size(); }
  // This asks the service's own results and not the client. An account that isn't among them
  // counts as not having won.
  bool HasWon(const HostedGame& game) const {
    for (const GameResultsEntry& entry : JSON::Parse<GameResults>(game.Results()).results)
      if (entry.accountID == AccountID(ada.id)) return entry.didWin;
    return false;
  }
};

TEST_F(MatchEnds, WhoClosesTheWindowDuringTheLastMovesIsToldAfterTheNextStartAndTheMatchCountsOnce) {
  LaunchAsAda();
  int counted = 0;
  for (const bool wins : {true, false}) {
    SCOPED_TRACE(wins ? "as the winner" : "as a loser");
    HostedGame& game = Watch();
    const standin::Account& winner = wins ? ada : bob;
    // One point short of the end, this player is all but certain to win. HasWon confirms it below,
    // before anything is concluded from it.
    game.Rules().GetPlayerEntity(AccountID(winner.id))->SetAttribute(KavonAttributes::VictoryPoints, 4);
    ASSERT_NO_FATAL_FAILURE(AwaitLastMoves());
    ASSERT_EQ(HasWon(game), wins);
    // The number runs on over both rounds, because progress outlives the restarts. It is 1 after
    // the victory and 2 after the defeat, since a lost match counts too.
    ++counted;

    Restart();
    Await("Game Complete");
    Picture(wins ? "ends_told_to_the_winner" : "ends_told_to_a_loser");
    // The names are in the order of the seats, which is random.
    EXPECT_THAT(Text("Panel/Content/Message"), AnyOf("Your match with Bob and Ebbling Company has ended.",
                                                     "Your match with Ebbling Company and Bob has ended."));
    EXPECT_EQ(Counted(), counted);
    Click("Panel/Buttons/Confirm");
    Await("Game Results");
    RunFor(3);
    EXPECT_EQ(At("Victory").ActiveSelf(), wins);
    Picture(wins ? "ends_victory" : "ends_defeat");
    Click("Continue");
    Await("Landing");

    Restart();
    // A prompt that came back after the second start would have these 15 seconds to appear.
    RunFor(15);
    EXPECT_EQ(Screen(), "Landing");
    EXPECT_EQ(Counted(), counted);
    // Points that were being posted when the program closed are posted again.
    EXPECT_GE(PointsPosted(), static_cast<std::size_t>(counted));
    // Each match is posted once or twice, so after the second round there are between two and four
    // posts.
    EXPECT_LE(PointsPosted(), static_cast<std::size_t>(2 * counted));
  }
}

TEST_F(MatchEnds, TheEndOfALiveMatchThatOneHasMissedIsToldOnceAndCountsAlsoUnseen) {
  LaunchAsAda();
  HostedGame& game = Watch();
  // With the computer stopped, the game comes to rest and can't end while the client is connected.
  // It is set going again only after the network has gone away.
  game.PlayFor(ada, false);
  ASSERT_TRUE(RunUntil([&] { return game.AtRest(); }, 600));
  Launch();
  service.network.GoAway();
  game.PlayFor(ada);
  ASSERT_TRUE(RunUntil([&] { return game.IsOver(); }, 600));
  service.network.ComeBack();
  TakeComplaints();
  EXPECT_EQ(Counted(), 0);

  Restart();
  Await("Game Complete");
  Picture("ends_missed");
  EXPECT_EQ(Text("Panel/Buttons/Deny"), "Skip");
  // Passing over the results must not cost the match its count, which is checked after the wait.
  Click("Panel/Buttons/Deny");
  RunFor(20);
  EXPECT_EQ(Screen(), "Landing");
  EXPECT_EQ(Counted(), 1);
  Restart();
  RunFor(10);
  EXPECT_EQ(Screen(), "Landing");
  EXPECT_EQ(Counted(), 1);
  EXPECT_EQ(PointsPosted(), 1u);
}

TEST_F(MatchEnds, WhoIsSignedOutLeavesNoWordOfTheirMatchToTheNext) {
  LaunchAsAda();
  Watch();
  ASSERT_NO_FATAL_FAILURE(AwaitLastMoves());
  Restart();
  Await("Game Complete");
  // The prompt is open at this moment and has to close by itself, without a click.
  AccountProvider::Find().Out();
  RunFor(1);
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(MatchEnds, ResultsThatTheNextLiveMatchCallsAwayFromAreToldAfterIt) {
  LaunchAsAda();
  Watch();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Game Results"; }, 600));
  // Ada isn't on her way to this game, so it takes the notification to call her from the results.
  HostedGame& next = service.games.Start(
      {.players = {{&ada, {{"Faction", adasFaction}}, /*isOnTheWay=*/false}, {&bob, {{"Faction", "SkerraDynasties"}}}},
       .matchType = "Live"});
  next.PlayFor(bob);
  Await("Live Notification");
  Picture("ends_called_away");
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([&] { return next.IsPresent(ada); }, 60) && RunToQuestion());
  Execute(KavonExitMatch(/*resign=*/true));
  Await("Game Complete");
  Click("Panel/Buttons/Confirm");
  Await("Game Results");
  RunFor(3);
  Picture("ends_told_again");
  Click("Continue");
  RunFor(10);
  EXPECT_EQ(Screen(), "Landing");
  // Two matches were played and one is counted: telling the results again adds nothing, and
  // neither does the match she resigned.
  EXPECT_EQ(Counted(), 1);
}

TEST_F(MatchEnds, AMatchCountsOnOneDeviceOnly) {
  LaunchAsAda();
  HostedGame& game = Host("Casual");
  game.PlayFor(ada);
  // Giving up the seat at the service stands for another device that was faster. It happens while
  // the prompt is open here, so the client learns of it only after Confirm.
  const auto elsewhere = [&] { game.Resign(ada); };
  ASSERT_TRUE(RunUntil([&] { return game.IsOver(); }, 600));
  Await("Game Complete");
  elsewhere();
  Click("Panel/Buttons/Confirm");
  Await("Game Results");
  RunFor(3);
  EXPECT_EQ(Counted(), 0);
  EXPECT_EQ(PointsPosted(), 0u);
  Click("Continue");
  Await("Landing");

  // A match whose end was seen at the table doesn't wait on other devices.
  HostedGame& watched = Watch("Casual");
  ASSERT_NO_FATAL_FAILURE(AwaitLastMoves());
  // The seat is still hers during the last moves and is given up once the results show. By then
  // the match counts on this device.
  EXPECT_TRUE(watched.Seats(ada));
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Game Results"; }, 600));
  EXPECT_TRUE(RunUntil([&] { return !watched.Seats(ada); }, 10));
  Click("Continue");
  EXPECT_EQ(Counted(), 1);
  EXPECT_EQ(PointsPosted(), 1u);
}

TEST_F(MatchEnds, WhatAwaitsTheServicesWordOutlivesTheProgram) {
  LaunchAsAda();
  HostedGame& game = Host("Casual");
  game.PlayFor(ada);
  ASSERT_TRUE(RunUntil([&] { return game.IsOver(); }, 600));
  Await("Game Complete");
  // Confirm asks the service to give up the seat, and the count waits for that answer. Without
  // one, the results are shown but nothing is counted.
  service.network.Fail({.fault = Fault::Ignore, .about = "resignfromgame", .times = Failure::Always});
  Click("Panel/Buttons/Confirm");
  Await("Game Results");
  EXPECT_EQ(Counted(), 0);
  service.network.StopFailing();
  Restart();
  // Nobody clicks anything after the restart. The client has to take up the unanswered request by
  // itself, and it must not tell the results again.
  EXPECT_TRUE(RunUntil([&] { return Counted() == 1 && PointsPosted() == 1; }, 10));
  RunFor(10);
  EXPECT_EQ(Screen(), "Landing");
  EXPECT_FALSE(game.Seats(ada));
  EXPECT_EQ(Counted(), 1);
  TakeComplaints();
}

}  // namespace
}  // namespace client::menus
