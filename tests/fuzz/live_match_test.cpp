#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/online/own_matches.h"
#include "client/online/account/account_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/command_util.h"
#include "fuzz/damage.h"
#include "fuzz/visit_test.h"

namespace client::menus {
namespace {

// Ada has a seat in a live game that waits for one more player, and looks around meanwhile.
class LiveMatch : public VisitTest {
 protected:
  ~LiveMatch() override {
    if (HasFailure()) fmt::print("{}\n", path);
  }

  void takeSeatAndLookAround() {
    ASSERT_TRUE(press("Landing", "Buttons/Online") &&
                press("Online Games", "Columns/Open/List/Viewport/Content/Game") && press("Waiting Room", "Join") &&
                reach("Waiting Room"))
        << Screen() << (Screen() == "Message" ? ": " + Text("Panel/Content/Message") : "");
    static const std::vector<std::string> ways[] = {{},
                                                    {"Back"},
                                                    {"Back", "Create"},
                                                    {"Back", "Create", "Details"},
                                                    {"Back", "Find"},
                                                    {"Back", "Back"},
                                                    {"Back", "Back", "Buttons/Play"},
                                                    {"Back", "Back", "Buttons/Play", "Solo"},
                                                    {"Back", "Back", "Buttons/Settings"},
                                                    {"Back", "Back", "Tools/Account"},
                                                    {"Back", "Back", "Tools/Friends"},
                                                    {"Back", "Back", "Tools/Leaderboards"},
                                                    {"Back", "Back", "Tools/News"}};
    for (const std::string& button : ways[dice.Roll(std::size(ways))]) {
      path += " " + button;
      ASSERT_TRUE(press(Screen(), button)) << Screen();
    }
  }

  // Lets the match begin while the network fails at random times. Events of the same second happen without a frame
  // between them.
  void befall(const std::function<void()>& begin) {
    std::vector<std::pair<double, std::function<void()>>> events;
    const auto plan = [&](std::size_t second, std::string what, std::function<void()> event) {
      path += fmt::format(" ({} {})", second, what);
      events.emplace_back(static_cast<double>(second), std::move(event));
    };
    for (std::size_t failures = dice.Roll(4); failures > 0; --failures) {
      const std::size_t second = dice.Roll(12);
      plan(second, "away", [this] { service.network.GoAway(); });
      plan(second + dice.Roll(9), "back", [this] { service.network.ComeBack(); });
    }
    if (dice.Roll(4) == 0)
      plan(dice.Roll(12), "token void", [this] { ada.signature = fmt::format("signed-{}", ++changes); });
    plan(dice.Roll(12), "begins", begin);
    std::ranges::stable_sort(events, {}, &std::pair<double, std::function<void()>>::first);
    double now = 0;
    for (const auto& [second, happen] : events) {
      if (second > now) runUntil([] { return false; }, second - now);
      now = second;
      happen();
    }
    service.network.ComeBack();
  }

  // Returns whether Ada is led to this match. She reads messages, says yes to questions, and closes the settings.
  bool isLedTo(const standin::HostedGame& game) {
    const auto isThere = [&] { return game.IsPresent(ada) && Whereabouts::Now() == Place::Match; };
    // A web request that got lost in the outage lasts half a minute of real time, in which the simulated clock gets
    // much further.
    const auto late = std::chrono::steady_clock::now() + std::chrono::seconds(70);
    while (!runUntil(isThere, 10) && std::chrono::steady_clock::now() < late) {
      const std::string screen = Screen();
      if (!path.ends_with(screen + "]")) path += fmt::format(" [{}]", screen);
      if (screen == "Message" || screen == "Settings")
        Platform::Main().Script().Stroke(Key::Escape);
      else if (screen == "Question" || screen == "Way Back" || screen == "Live Notification")
        use("Panel/Buttons/Confirm");
      Platform::Main().RunScript();
    }
    return isThere();
  }

  fuzz::Damage dice{fuzz::Seed()};
  std::string path;
  int changes = 0;
};

TEST_F(LiveMatch, FindsItsPlayerWhereverItBeginsAndHoweverOftenTheNetworkFails) {
  standin::Account& cleo = service.accounts.Add("Cleo");
  ASSERT_NO_FATAL_FAILURE(Arrive());
  for (int walks = 0; walks < 8; ++walks) {
    hand.Change();
    path = fmt::format("Seed {}, walk {}, {}:", fuzz::Seed(), walks, hand.Describe());
    // A token is renewed once a minute at most.
    const auto isRenewed = [this] {
      return AccountProvider::Token() && AccountProvider::Token()->signature == ada.signature;
    };
    ASSERT_TRUE(runUntil(isRenewed, longestWait));
    const std::string id = service.lobby.Create({.plan = {.players = {{&bob}}}, .humanSeats = 3});
    ASSERT_NO_FATAL_FAILURE(takeSeatAndLookAround());
    befall([&] { service.lobby.Join(id, {&cleo}); });
    standin::HostedGame* game = service.games.Find(id);
    ASSERT_TRUE(game && game->Seats(ada));
    ASSERT_TRUE(isLedTo(*game)) << Screen() << ", " << EnumUtil::ToString(Whereabouts::Now())
                                << ", sought: " << match::OwnMatches::Find().IsSeeking()
                                << CommandExecutor::GetExecutingCommands();

    // It may have to be told that a token has expired.
    Execute(match::KavonExitMatch(/*resign=*/true));
    ASSERT_TRUE(GoHome()) << Screen();
    for (const standin::Account* player : {&ada, &bob, &cleo}) game->Resign(*player);
    ASSERT_NO_FATAL_FAILURE(Recover());
  }
}

}  // namespace
}  // namespace client::menus
