/*
 * Drives the menus against a simulated service that floods them, falls silent or goes away, and
 * checks that the player reaches a usable screen again. Tests launch the client, set up messages
 * or faults on the service, act by clicks and keys, and read Screen() while RunUntil lets time
 * pass. A fault has to be in place before the step whose request it should catch. Those set with
 * Failure::Always outlast a single request, so a test that needs answers again must call
 * StopFailing.
 */
#include <fmt/format.h>

#include <string>

#include "client/match/online/own_matches.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/rate_limit.h"
#include "foundation/commands/command_util.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;

class WayOn : public HostedMatchTest {
 protected:
  // Runs before the base destructors, so complaints left by the provoked failures are taken before
  // HostedMatchTest is torn down.
  ~WayOn() override { TakeComplaints(); }

  void Silence(Line line, std::string about = "") {
    service.network.Fail({.fault = Fault::Ignore, .line = line, .about = std::move(about), .times = Failure::Always});
  }
  // Gives false when the limit runs out, so the caller decides whether that fails the test.
  bool Comes(std::string_view screen, double limit = 5) {
    return RunUntil([&] { return Screen() == screen; }, limit);
  }
};

TEST_F(WayOn, HoweverMuchAServiceTellsTheScreenIsSoonFree) {
  // Closes one message after another and counts them, until none shows up within 15. The cap of 20
  // lies below the 30 messages sent, so a flood that isn't held back still ends the loop, with a
  // count that the comparison with RateLimit::Most exposes.
  const auto dialogsOver = [this](std::string_view screen) {
    std::size_t dialogs = 0;
    for (; dialogs < 20 && RunUntil([this] { return Screen() == "Message"; }, 15); ++dialogs) {
      Settle();
      Click("Panel/Buttons/Ok");
    }
    EXPECT_EQ(Screen(), screen);
    return dialogs;
  };
  LaunchAsAda();
  // Pads the number to eight digits, so 7 gives 00000007-0000-4000-8000-000000000000 and the 30
  // games have distinct ids.
  const auto gameID = [](int number) { return fmt::format("{:08}-0000-4000-8000-000000000000", number); };
  for (int number = 0; number < 30; ++number)
    service.notifications.Add(
        ada, fmt::format(R"({{"name":"PBMGameResigned","value":{{"gameID":"{}","playerSlots":[]}}}})", gameID(number)));
  EXPECT_EQ(dialogsOver("Landing"), RateLimit::Most);
  service.notifications.AcknowledgeAll(ada);

  Click("Buttons/Online");
  Await("Online Games");
  std::vector<std::string> games;
  for (int number = 0; number < 30; ++number)
    games.push_back(service.lobby.Create(
        {.plan = {.players = {{&bob}, {&ada}}, .computers = 1, .matchType = "Casual"}, .humanSeats = 3}));
  for (const std::string& game : games) service.lobby.Leave(game, bob);
  EXPECT_EQ(dialogsOver("Online Games"), RateLimit::Most);

  for (int number = 0; number < 30; ++number)
    service.network.Inject(
        Line::Lobby,
        fmt::format(R"({{"name":"LobbyGameStarted","value":{{"gameSession":{{"GameSessionId":"a/{}"}}}}}})",
                    gameID(number)));
  EXPECT_EQ(dialogsOver("Online Games"), RateLimit::Most);
}

TEST_F(WayOn, WhereNothingIsLeftOnTheScreenTheFirstOneComes) {
  LaunchToLanding();
  KavonGenericPrompter::For(KavonModalScope::Menus)->CurrentPrompt()->Dismiss();
  // The order counts: the empty screen must be seen first, or a Landing that had never gone away
  // would pass.
  EXPECT_TRUE(Comes("") && Comes("Landing"));
  Execute(KavonChangeScene(KavonSceneNames::EmptyScene));
  EXPECT_TRUE(Comes("") && Comes("Landing"));
  Click("Buttons/Play");
  EXPECT_EQ(Screen(), "Local Play");
}

// The set-up has closed by the time of the question.
TEST_F(WayOn, WhoWouldRatherKeepALiveSeatIsStillInTheMenus) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Host()).Succeeded() && RunToQuestion());
  service.network.GoAway();
  Await("Way Back");
  Click("Panel/Buttons/Deny");
  Click("Buttons/Play");
  Click("Solo");
  Aim("Start");
  Await("Question");
  Click("Panel/Buttons/Deny");
  EXPECT_TRUE(Comes("Landing")) << Screen();
}

TEST_F(WayOn, WhoCreatesAMatchBeforeTheListHasComeSeesThatTheyWait) {
  LaunchAsAda();
  // With the list dropped whenever it is sent, the wait can't end by itself while the test looks.
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameList", .times = Failure::Always});
  Click("Buttons/Online");
  Await("Online Games");
  Click("Create");
  Click("Create");
  EXPECT_TRUE(Comes("Waiting For Server"));
}

TEST_F(WayOn, WhoIsLedToATableThatDoesNotAnswerNeedNotWait) {
  LaunchAsAda();
  const HostedGame& game = Host("Casual");
  const struct {
    Line line;
    const char* about;
    Key key;  // None: a click
  } cases[] = {{Line::Web, "playturn", Key::None},
               {Line::Web, "createplayersession", Key::Return},
               {Line::Match, "", Key::Escape},
               {Line::Match, "", Key::None}};
  // The cases share one launch, so each has to end at Landing, where the next one begins.
  for (const auto& [line, about, key] : cases) {
    Silence(line, about);
    match::OwnMatches::Find().Enter(GameID(game.plan.id));
    Await("Way Out");
    Picture(std::string("way-out-") + about);
    key == Key::None ? Click("Panel/Buttons/Stop") : Stroke(key);
    service.network.StopFailing();
    Await("Question");  // because the service answers again
    Click("Panel/Buttons/Deny");
    // The condition is never true, so this lets the full 20 pass and shows that no late answer
    // takes the player away from Landing.
    RunUntil([] { return false; }, 20);
    EXPECT_EQ(Screen(), "Landing") << about;
  }
}

TEST_F(WayOn, WhoFollowsALinkAndGetsNoAnswerCanGoToTheMenus) {
  LaunchAsAda();
  // The link is set after the first launch, which provides Ada and the game, and is there for the
  // second Launch().
  options.link = LinkTo(Host().Session(), ada);
  Silence(Line::Web, "playturn");
  Launch();
  ASSERT_TRUE(Comes("Waiting For Server"));
  Await("Way Out");
  Click("Panel/Buttons/Stop");
  EXPECT_TRUE(Comes("Landing"));
}

}  // namespace
}  // namespace client::menus
