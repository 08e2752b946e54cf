#include <fmt/format.h>

#include <boost/json.hpp>
#include <memory>
#include <string>
#include <string_view>

#include "client/match/host/exit_match.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "fuzz/damage.h"
#include "fuzz/visit_test.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::Line;

// Ada wanders through the menus and into matches, while the services fail, refuse, answer late and come back.
class Walk : public VisitTest {
 protected:
  ~Walk() override {
    if (HasFailure()) fmt::print("{}\n", path);
  }

  void goSomewhere() {
    const std::size_t choice = dice.Roll(Errands().size() + 2);
    if (choice < Errands().size()) {
      path += fmt::format(" {}", Errands()[choice].name);
      Errands()[choice].run(*this);
    } else {
      path += " Match";
      visitMatch();
    }
  }

  void visitMatch() {
    if (!GoHome()) return;
    standin::HostedGame& game = Host("Casual");
    const RoutineHandle entering = Execute(std::make_shared<KavonPlayTurnCommand>(GameID(game.plan.id)));
    EXPECT_TRUE(runUntil([&] { return entering.Ended(); }, 300)) << path;
    runUntil([] { return false; }, static_cast<double>(dice.Roll(40)));
    if (Whereabouts::Now() == Place::Match) Execute(KavonExitMatch(/*resign=*/true));
    runUntil(Whereabouts::InMenus, longestWait);
    // What the service hasn't heard would keep the match going.
    for (const standin::Account* player : {&ada, &bob})
      if (!game.IsOver()) game.Resign(*player);
  }

  void befall() {
    standin::Network& network = service.network;
    constexpr Line lines[] = {Line::Web, Line::Web, Line::Platform, Line::Lobby, Line::Match};
    Failure failure{.fault = Fault::Ignore, .line = lines[dice.Roll(std::size(lines))]};
    if (dice.Roll(2)) failure.times = Failure::Always;
    switch (dice.Roll(12)) {
      case 0:
        path += " (away)";
        return network.GoAway();
      case 1:
        path += " (hangs up)";
        return network.HangUp();
      case 2:
        path += " (password changed elsewhere)";
        ada.password = fmt::format("Changed{}lsewhere", ++changes);
        [[fallthrough]];
      case 3:
        path += " (tokens void)";
        ada.signature = fmt::format("signed-{}", ++changes);
        return;
      case 4:
        break;
      case 5:
        failure.fault = Fault::Refuse;
        break;
      case 6:
        failure = {.fault = Fault::Refuse, .times = failure.times, .status = 403, .text = "<html>A firewall</html>"};
        break;
      case 7:
        failure.fault = Fault::Delay;
        failure.seconds = failure.line == Line::Web ? 0.2 : 33;
        break;
      default:
        path += " (works)";
        network.StopFailing();
        return network.ComeBack();
    }
    path += fmt::format(" (fault {} on line {}, {})", static_cast<int>(failure.fault), static_cast<int>(failure.line),
                        failure.times == 1 ? "once" : "lasting");
    network.Fail(failure);
  }

  // Signed in and connected, or signed out with a sentence. Who has signed out themselves needs none.
  bool isStateTrue() {
    const AccountProvider& accounts = AccountProvider::Find();
    if (accounts.State() == SignInState::Out)
      return LoginPrefs().RememberedUser.Get().empty() || LoginPrefs().StaysSignedOut.Get() ||
             Text("User") == L::LT("login.lost");
    boost::json::error_code unreadable;
    return accounts.State() == SignInState::In && PlatformProvider::Find().MaxRosterLimit() > 0 &&
           PlatformProvider::Find().Connected() && Text("User") == "Signed in as " + AccountProvider::Username() &&
           service.accounts.Bearer(boost::json::parse(AccountProvider::TokenString().Reveal(), unreadable));
  }

  fuzz::Damage dice{fuzz::Seed()};
  std::string path;
  int changes = 0;
};

TEST_F(Walk, EndsSignedInAndConnectedOrSignedOutWithASentence) {
  ASSERT_NO_FATAL_FAILURE(Arrive());
  for (int walks = 0; walks < 10; ++walks) {
    path = fmt::format("Seed {}, walk {}:", fuzz::Seed(), walks);
    impatient = true;
    for (std::size_t steps = 2 + dice.Roll(4); steps > 0; --steps) {
      befall();
      goSomewhere();
    }
    service.network.StopFailing();
    service.network.ComeBack();
    ASSERT_TRUE(GoHome()) << "There is no way back from " << Screen();
    const auto isSettled = [this] { return Screen() == "Landing" && isStateTrue(); };
    // A sentence that comes late stands in front until it has been read.
    while (runUntil([&] { return Screen() == "Message" || isSettled(); }, 200) && Screen() == "Message")
      ASSERT_TRUE(GoHome());
    ASSERT_TRUE(isSettled()) << "On " << Screen() << " in state " << static_cast<int>(AccountProvider::Find().State())
                             << ", connected: " << PlatformProvider::Find().Connected() << testing::PrintToString(told);
    ASSERT_NO_FATAL_FAILURE(Recover());
  }
}

}  // namespace
}  // namespace client::menus
