#include <gmock/gmock.h>

#include <algorithm>

#include "client/core/settings/pref_definition.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/settings/prefs.h"
#include "framework/menus/start/program.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"
#include "support/gameserver/game_server.h"
#include "support/menus/online_test.h"

namespace framework::menus {
namespace {

class Rankings : public OnlineTest {
 protected:
  Rankings() {
    program = OwnProgram;
    // Members are initialized before the constructor's body runs, so the server already exists
    // when its configuration is asked for.
    Configure(gameServer.Configuration());
  }

  const std::string Server = "Dialogs/Rankings/Look/Buttons/Server";
  standin::GameServer gameServer{service.accounts};
};

TEST_F(Rankings, OfTheGameServerShowTheUserAmongOthers) {
  const standin::Account &ada = service.accounts.Add("Ada"), &bob = service.accounts.Add("Bob");
  service.social.Befriend(ada, bob);
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  Click("Dialogs/Home/Look/Tools/Rankings");
  Picture("framework-rankings");
  EXPECT_FALSE(At(Server).Find<platform::Button>()->Interactable());
  SignInAtOnce(ada);
  PlatformProvider::Find().Connect(Prefs().SocialService.Get() + "Kavon", "kavon");
  // Both are needed before the board is opened: the server for the ranks, and the friends for the
  // second list.
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) && !PlatformProvider::Find().Friends.All().empty(); }));
  Settle();

  const std::string everybody = "Dialogs/Board/Look/Everybody/Viewport/Content";
  // Each row becomes one text of rank, name and score, such as "26 Bob 1527", so that whole lists
  // can be compared.
  const auto rows = [&](const std::string& list) {
    std::vector<std::string> texts;
    for (const auto& row : At(list).Children())
      texts.push_back(FindChild(*row, "Rank")->Find<Label>()->Text() + ' ' +
                      FindChild(*row, "Name")->Find<Label>()->Text() + ' ' +
                      FindChild(*row, "Score")->Find<Label>()->Text());
    return texts;
  };
  Click(Server);
  ASSERT_TRUE(RunUntil([&] { return At("Dialogs/Board/Look").ActiveInHierarchy(); }));
  Settle();
  Picture("framework-rankings-server");
  EXPECT_THAT(rows(everybody), testing::AllOf(testing::SizeIs(21), testing::Contains("25 " + ada.Name() + " 1537.5")));
  EXPECT_THAT(rows("Dialogs/Board/Look/Friends/Viewport/Content"),
              testing::ElementsAre("25 " + ada.Name() + " 1537.5", "26 " + bob.Name() + " 1527"));

  // The points that were won since the last visit are shown.
  const std::string toast = "Dialogs/Board/Look/Toast";
  EXPECT_EQ(At(toast).Find<platform::CanvasGroup>()->alpha, 0);
  // Pretends that the last visit ended at 1500 points. The account now has 1537.5, so 37.5 were
  // won, and the notice shows 37.
  PrefDefinition<int>("RankedPointsSeen", -1, PerAccount).Set(1500);
  Click("Dialogs/Board/Look/Buttons/Back");
  Click(Server);
  ASSERT_TRUE(RunUntil([&] { return At(toast).Find<platform::CanvasGroup>()->alpha == 1; }, 10));
  EXPECT_EQ(Text(toast + "/Points"), "37");
  Picture("framework-rankings-won");

  // Whenever Escape is pressed while the rankings are fetched, one dialog is visible afterwards.
  for (int frames = 0; At("Dialogs/Board/Look").ActiveInHierarchy(); ++frames) {
    Click("Dialogs/Board/Look/Buttons/Back");
    Aim(Server);
    Platform::Main().Script().Wait(frames).Stroke(Key::Escape);
    Settle();
    const auto dialogs = Scenes::Main().FindAll<DialogRenderer>();
    ASSERT_EQ(std::ranges::count_if(dialogs, &DialogRenderer::Visible), 1) << "after " << frames << " frames";
  }
  // The loop ended with the board closed, and the next step needs it open to go back from it.
  Click(Server);

  // A server that doesn't answer isn't asked again and again.
  for (const char* question : {"GetLeaderBoardRankings", "GetUserRankingView", "GetFriendRanks"})
    gameServer.On(question, [](const auto&, const auto&) { return std::vector<std::string>(); });
  Click("Dialogs/Board/Look/Buttons/Back");
  const double before = Clock::Main().RealTime();
  Click(Server);
  // The long limit only keeps the test from hanging. The next line holds the real bound, which
  // repeated questions would exceed.
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Home" && At("Dialogs/Board/Look").ActiveInHierarchy(); }, 100));
  EXPECT_LT(Clock::Main().RealTime() - before, 40);
  EXPECT_THAT(Text("Dialogs/Board/Look/Empty"), testing::HasSubstr("Come back in a moment"));
  Settle();
  Picture("framework-rankings-silent");
}

}  // namespace
}  // namespace framework::menus
