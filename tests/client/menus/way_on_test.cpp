#include <algorithm>
#include <string>
#include <vector>

#include "client/shell/scenes/whereabouts.h"
#include "platform/app.h"
#include "support/menus/hosted_match_test.h"
#include "support/player/sight.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;

class DeadEnds : public HostedMatchTest {
 protected:
  ~DeadEnds() override { TakeComplaints(); }
  void RunFor(double seconds) {
    RunUntil([] { return false; }, seconds);
  }
  HostedGame& Start(std::string matchType) {
    return service.games.Start({.players = {{&ada}, {&bob}}, .matchType = std::move(matchType)});
  }
  void Ignore(const char* about) {
    service.network.Fail({.fault = Fault::Ignore, .about = about, .times = Failure::Always});
  }
};

// The set-up has closed, and the question denies the match.
TEST_F(DeadEnds, WhoWouldRatherKeepALiveSeatIsStillInTheMenus) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Start("Live")).Succeeded() && RunToQuestion());
  service.network.GoAway();
  Await("Way Back");
  Click("Panel/Buttons/Deny");
  Click("Buttons/Play");
  Click("Solo");
  Aim("Start");
  Await("Question");
  Click("Panel/Buttons/Deny");
  RunFor(5);
  EXPECT_EQ(Screen(), "Landing");
}

// The set-up has closed, and the match is refused without a word, as another is being entered unseen.
TEST_F(DeadEnds, AMatchThatIsEnteredInVainTakesNoScreenAway) {
  LaunchAsAda();
  Start("Live");
  Ignore("createplayersession");
  LaunchToLanding();
  RunFor(5);
  for (const char* way : {"Buttons/Play", "Solo", "Start"})
    if (Screen() != "Waiting For Server") Click(way);
  TakeComplaints();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Message"; }, 300)) << Screen();
  TakeMessage();
  RunFor(5);
  if (Screen() == "Question") Click("Panel/Buttons/Deny");  // whether they return to it
  RunFor(5);
  EXPECT_EQ(Screen(), "Landing");
}

// The table has been left, and the next match is refused.
TEST_F(DeadEnds, WhoWouldRatherKeepALiveSeatThanGoToTheNextTableIsSomewhere) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Start("Live")).Succeeded() && RunToQuestion());
  HostedGame& first = Start("Casual");
  Start("Casual");
  Ignore("checkforreconnectable");
  Ignore("isplayerstill");
  LaunchToLanding();
  AwaitSignIn();
  ASSERT_TRUE(Enter(first).Succeeded() && RunToQuestion());
  service.network.StopFailing();
  const auto next = [] {
    std::vector<match::Sighted> sighted = match::ChoosableOnScreen();
    std::erase_if(sighted, [](const match::Sighted& thing) {
      return thing.glows || thing.object->Parent()->Name() != "Next Game";
    });
    return sighted;
  };
  ASSERT_TRUE(RunUntil([&] { return !next().empty(); }, 30));
  Platform::Main().Script().Click(next().front().point);
  Await("Question");
  service.network.GoAway();
  Click("Panel/Buttons/Deny");
  RunFor(60);
  EXPECT_EQ(Whereabouts::Now(), Place::Landing) << Screen();
}

// Up to a minute in front of nothing.
TEST_F(DeadEnds, WhoCreatesAMatchBeforeTheListHasComeSeesThatTheyWait) {
  LaunchAsAda();
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameList", .times = Failure::Always});
  Click("Buttons/Online");
  Await("Online Games");
  Click("Create");
  Click("Create");
  RunFor(2);
  EXPECT_EQ(Screen(), "Waiting For Server");
}

}  // namespace
}  // namespace client::menus
