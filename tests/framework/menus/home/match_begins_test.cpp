/*
 * Opens a prompt over the home screen in three different ways, lets a hosted match begin on top of
 * it, and checks that no prompt is left over the table and that the signed-in account still has
 * its seat. One launch and one sign-in serve all three rounds, so each round must leave its match
 * and wait for the home screen before the next starts.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "framework/menus/start/program.h"
#include "support/menus/hosted_match_test.h"

namespace framework::menus {
namespace {

class HomeAsAMatchBegins : public client::menus::HostedMatchTest {
 protected:
  HomeAsAMatchBegins() { program = OwnProgram; }
};

TEST_F(HomeAsAMatchBegins, NothingOfItStandsOverTheTableAndNobodyLosesTheirSeat) {
  const std::string home = "Dialogs/Home/Look/", options = "Dialogs/Options/Look/Buttons/";
  // Each way is a chain of clicks that ends inside a prompt, and its last path names the round in
  // a failure's trace.
  const std::vector<std::string> ways[] = {
      {home + "Account/Sign In", "Panel/Content/Logout"},
      {home + "Tools/Friends", "Panel/Buttons/Add"},
      {home + "Buttons/Options", options + "Settings", "Panel/Buttons/Rules"},
  };
  Launch();
  Await("Home");
  SignInAtOnce(ada);
  Settle();
  for (const auto& way : ways) {
    SCOPED_TRACE(way.back());
    for (const std::string& path : way) {
      Click(path);
      Settle();
    }
    const standin::HostedGame& game = Host();
    ASSERT_TRUE(Enter(game).Succeeded());
    ASSERT_TRUE(RunToQuestion());
    // This condition never holds, so the call only lets time pass, in which a late prompt could
    // still appear.
    RunUntil([] { return false; }, 2);
    for (const KavonModalScope scope : {KavonModalScope::Menus, KavonModalScope::MenusModals, KavonModalScope::Settings,
                                        KavonModalScope::Application})
      EXPECT_FALSE(KavonGenericPrompter::For(scope)->IsPrompting()) << Screen();
    EXPECT_EQ(AccountProvider::LocalAccountID(), ada.id);
    EXPECT_TRUE(game.IsPresent(ada));

    Execute(client::match::KavonExitMatch(/*resign=*/true));
    Await("Home");
  }
}

}  // namespace
}  // namespace framework::menus
