#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/util/seeded_random.h"
#include "runtime/log.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

// A live match begins, wherever its player is in the menus.
class MatchBegins : public HostedMatchTest {
 protected:
  // The names of what stands over the table, or would come back there.
  std::vector<std::string> OverTheTable() {
    RunUntil([] { return false; }, 2);
    std::vector<std::string> open;
    for (const KavonModalScope scope : {KavonModalScope::Menus, KavonModalScope::MenusModals, KavonModalScope::Settings,
                                        KavonModalScope::Application})
      if (KavonGenericPrompter::For(scope)->IsPrompting()) open.push_back(EnumUtil::ToString(scope) + ": " + Screen());
    return open;
  }

  // Other moments come with --gtest_shuffle --gtest_random_seed=N.
  SeededRandom dice{7 + testing::UnitTest::GetInstance()->random_seed()};
};

TEST_F(MatchBegins, NothingOfTheMenusStandsOverTheTableAndNobodyLosesTheirSeat) {
  const std::string more = "Panel/Content/Pages/General/Rows/More/", confirm = "Panel/Buttons/Confirm";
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
    // In the last dialog, or on the way there.
    const std::size_t leftOut = dice.Next(3) == 0 ? 1 : 0;
    const double pause = dice.Next(100) / 100.0;
    SCOPED_TRACE(fmt::format("{}, {} clicks less, after {} s", way.back(), leftOut, pause));
    for (std::size_t click = 0; click + leftOut < way.size(); ++click) {
      Click(way[click]);
      ASSERT_TRUE(RunUntil([this] { return !Screen().empty() && Screen() != "Waiting For Server"; }, 15));
      Settle();
    }
    standin::HostedGame& game = Host();
    const RoutineHandle entering = Execute(std::make_shared<KavonPlayTurnCommand>(GameID(game.plan.id)));
    // Whoever is called goes on clicking, until the curtain is down.
    RunUntil([&] { return entering.Ended(); }, pause);
    if (leftOut && Whereabouts::Now() == Place::EnteringMatch) {
      try {
        Aim(way.back());
      } catch (const std::runtime_error&) {
      }
    }
    ASSERT_TRUE(RunToQuestion());
    EXPECT_THAT(OverTheTable(), testing::IsEmpty());
    EXPECT_EQ(AccountProvider::LocalAccountID(), ada.id);
    EXPECT_TRUE(AccountProvider::Find().Remembers());
    EXPECT_TRUE(game.Seats(ada) && game.IsPresent(ada));

    Execute(KavonExitMatch(/*resign=*/true));
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing" && Whereabouts::InMenus(); }));
    Settle();
  }
}

}  // namespace
}  // namespace client::menus
