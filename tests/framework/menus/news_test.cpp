#include <gmock/gmock.h>

#include <algorithm>

#include "client/match/host/exit_match.h"
#include "client/match/magnifier/beside.h"
#include "client/match/nodes/selection.h"
#include "client/menus/news/news_button.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "framework/menus/news/tiles_prompt.h"
#include "framework/menus/start/program.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "support/gameserver/game_server.h"
#include "support/menus/online_test.h"
#include "support/service/plain.h"
#include "support/service/publications.h"

namespace framework::menus {
namespace {

using standin::PublishCatalogue;
using testing::ElementsAre;
using testing::IsEmpty;

class PublishedNews : public OnlineTest {
 protected:
  PublishedNews() { program = OwnProgram; }

  // Calling this again within a test starts the program anew, which is how a newly published
  // catalogue gets noticed.
  void Open() {
    Launch();
    Await("Home");
    Settle();
  }
  // This asks for the whole hierarchy, so the pip counts only while the home dialog around it is
  // showing too.
  bool HomeHasPip() { return At("Dialogs/Home/Look/Buttons/News/Pip").ActiveInHierarchy(); }
  void Visit() {
    Click("Dialogs/Home/Look/Buttons/News");
    Settle();
  }
  // What each game is marked with.
  std::vector<std::string> Marks() {
    // The result has one entry for each row, in the order of the rows. A row with both marks would
    // count as new, because that mark is asked for first.
    std::vector<std::string> marks;
    for (const auto& row : At("Dialogs/News/Look/Games/Viewport/Content").Children())
      marks.push_back(FindChild(*row, "New")->ActiveSelf()       ? "new"
                      : FindChild(*row, "Updated")->ActiveSelf() ? "updated"
                                                                 : "");
    return marks;
  }
};

TEST_F(PublishedNews, GamesAreMarkedUntilTheyWereSeen) {
  Configure(PublishCatalogue(service.network, {{"keep", "1"}, {"vasko", "1"}, {"pirates", "1"}}));
  Open();
  EXPECT_TRUE(HomeHasPip());
  Visit();
  // Three games were published but two rows show, while the preference below holds all three. So
  // what counts as seen can't be worked out from the visible rows.
  EXPECT_THAT(Marks(), ElementsAre("new", "new"));
  EXPECT_EQ(Prefs().SeenCatalogTitles.Get(), "keep:1,vasko:1,pirates:1");

  // One game keeps its version and the other goes from 1 to 2. Compared with the stored "keep:1"
  // and "pirates:1", the first row is unmarked and the second is updated.
  PublishCatalogue(service.network, {{"keep", "1"}, {"pirates", "2"}});
  Open();
  EXPECT_TRUE(HomeHasPip());
  Visit();
  EXPECT_THAT(Marks(), ElementsAre("", "updated"));
  Click("Dialogs/News/Look/Games/Viewport/Content/Entry");
  Click("Dialogs/News/Look/Buttons/Back");
  EXPECT_FALSE(HomeHasPip());
}

TEST_F(PublishedNews, HaveNoMoreGamesThanStories) {
  std::string endless;
  while (endless.size() < 500) endless += "another and ";
  std::vector<std::pair<std::string, std::string>> games;
  // Each name has at least 505 characters: 42 times the 12 of "another and ", and then its number.
  // Nine new names at each of three starts would make a list of more than 13,000 characters, which
  // is past the limit that is checked after the loop.
  for (int number = 0; number < 100; ++number) games.emplace_back(endless + std::to_string(number), "1");
  Configure(PublishCatalogue(service.network, games));
  for (int start = 0; start < 3; ++start) {
    Open();
    Visit();
    EXPECT_EQ(Marks().size(), 9u);
    // This moves the nine games at the front to the back, so that the next start finds nine others
    // in their place.
    std::rotate(games.begin(), games.begin() + 9, games.end());
    PublishCatalogue(service.network, games);
  }
  EXPECT_LE(Prefs().SeenCatalogTitles.Get().size(), 10'000u) << "though each start brought new ones";

  // A list that is longer than any real one isn't even read.
  for (int number = 0; number < 1000; ++number) games.emplace_back(endless + std::to_string(number), "1");
  // The hundred games from before are still in the list, so 1,100 are published now.
  PublishCatalogue(service.network, games);
  Open();
  Visit();
  EXPECT_THAT(Marks(), IsEmpty());
  TakeComplaints();
}

TEST_F(PublishedNews, CanBeReadAtTheTable) {
  // The collecting has to begin before the program starts, because the report of the clicked tile
  // is counted near the end.
  CollectAnalytics();
  Configure(standin::PublishNews(
      service.network, {{.id = "one", .title = "First", .sceneLink = "Tutorials"}, {.id = "two", .title = "Second"}}));
  Open();
  Click("Dialogs/Home/Look/Buttons/Alone");
  Click("Dialogs/Alone/Look/Buttons/Computer");
  Aim("Messages/Answers/Look/Panel/Buttons/Answers/1");
  // The result is null until the button exists and is visible, so the same function serves as a
  // condition to wait for and as the way to the button afterwards.
  const auto button = [] {
    const auto* found = Scenes::Main().Find<OlvyBytesTilesButton>();
    return found && found->button->ActiveInHierarchy() ? found->button.Get() : nullptr;
  };
  ASSERT_TRUE(RunUntil([&] { return Whereabouts::Now() == Place::Match && button(); }, 600));
  RunUntil([] { return false; }, 3);
  Picture("framework-table-news");
  // The click goes to the middle of the area that the button covers on the screen, so it also
  // proves that the button can be hit there while the match is on.
  Platform::Main().Script().Click(client::match::ScreenAreaOf(*button()).Center());
  Settle();
  Await("Tiles");
  Picture("framework-tiles");
  EXPECT_EQ(At("Panel/Content/Tiles").Children().size(), 2u);
  // Whether a choice is waiting depends on how far the match has come by now, so the two sides are
  // compared with each other and not with a fixed value.
  EXPECT_EQ(At("Panel/Content/Turn").ActiveSelf(), Finder::FindOrThrow<match::Selection>().CurrentChoice() != nullptr);
  Click("Panel/Content/Tiles/Tile");
  EXPECT_FALSE(At("Panel/Buttons/Link").ActiveSelf()) << "it leads into the menus, which would lie over the match";
  EXPECT_EQ(Reported("olvyByteTile").size(), 1u);
  Stroke(Key::Escape);
  Click("Panel/Buttons/Close");
  EXPECT_NE(Screen(), "Tiles");

  Execute(client::match::KavonExitMatch(/*resign=*/false));
  Await("Home");
  Stroke(Key::Escape);
  // The pip must stay away for the whole time, since one that came late would be just as wrong.
  EXPECT_FALSE(RunUntil([this] { return At("Dialogs/Home/Look/Buttons/News/Tidings Pip").ActiveInHierarchy(); }, 5))
      << "nothing of it is new any more";
}

TEST_F(PublishedNews, TheGamesOwnStoriesAreBesideThem) {
  Configure(standin::PublishNews(service.network, {{.id = "one", .title = "First"}}) +
            PublishCatalogue(service.network, {{"keep", "1"}}));
  Open();
  Visit();
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  Click("Dialogs/News/Look/Buttons/Tidings");
  EXPECT_EQ(Text("Panel/Content/Tiles/Tile 1/Title"), "First");
  // The first Escape leaves the stories, and the second leaves the news dialog behind them.
  Stroke(Key::Escape);
  Stroke(Key::Escape);
  EXPECT_TRUE(At("Dialogs/Home/Look").ActiveInHierarchy());
  // Here the pip's own state is asked for, so a hidden parent can't make the check pass.
  EXPECT_FALSE(At("Dialogs/Home/Look/Buttons/News/Tidings Pip").ActiveSelf()) << "they have been read";
}

TEST_F(PublishedNews, OpenByThemselvesOnlyOverTheFirstDialog) {
  Configure(standin::PublishNews(service.network, {{.id = "one", .title = "First"}}));
  Open();
  Click("Dialogs/Home/Look/Buttons/Alone");
  // The routine is started by hand while another dialog is open. It has to hold back until Escape
  // leads to the first dialog, and then open the news without being asked again.
  Execute(LoginOpenOlvybytesPromptRoutine());
  EXPECT_FALSE(RunUntil([this] { return Screen() != "Home"; }, 5)) << "while somebody chooses a match";
  Stroke(Key::Escape);
  Await("News");
}

TEST_F(PublishedNews, AnAlertOpensForWhoeverHasLeftTheFirstDialogAtOnceAndComesBack) {
  Configure(standin::PublishNews(service.network, {{.id = "one", .type = "alert", .title = "First"}}));
  Launch();
  Await("Home");
  // There is no settling before this click: the dialog is left as soon as it appears, before the
  // alert has had time to open.
  Click("Dialogs/Home/Look/Buttons/Alone");
  EXPECT_FALSE(RunUntil([this] { return Screen() != "Home"; }, 5));
  Stroke(Key::Escape);
  Await("News");
}

TEST_F(PublishedNews, AllSamplesOfTheStandInShow) {
  Configure(standin::PublishSamples(service.network));
  Open();
  // The offer of an update comes first. Then the alert opens the news by itself.
  Await("Confirm Or Cancel");
  Click("Panel/Buttons/Deny");
  Await("News");
  Settle();
  Picture("framework-news");
}

TEST_F(PublishedNews, OffersAndAnAlertHaveDialogsWhileThereAreSome) {
  const std::string offers = "Dialogs/News/Look/Buttons/Offers";
  CollectAnalytics();
  // Of the three shop entries, the one with neither a link nor a product gets no tile, so two
  // offers are expected below.
  Configure(standin::PublishNews(
      service.network,
      {{.id = "1", .title = "Story"},
       {.id = "2", .type = "shop", .title = "Empty shelf"},
       {.id = "3", .type = "shop", .title = "A Lamp", .link = "https://example.org/lamp", .product = "lamp"},
       {.id = "4",
        .type = "shop",
        .title = "A Tent",
        .description = "Only seen on its page",
        .product = "tent",
        .isLarge = true},
       {.id = "5", .type = "alert", .alertName = "Maintenance"}}));
  Open();
  // A new alert opens the news by itself.
  Await("News");
  Stroke(Key::Escape);
  Visit();
  ASSERT_TRUE(RunUntil([&] { return At(offers).Find<platform::Button>()->Interactable(); }));
  Click(offers);
  Picture("framework-offers");
  const auto& tiles = At("Dialogs/Offers/Look/Tiles").Children();
  ASSERT_EQ(tiles.size(), 2u);
  EXPECT_EQ(FindChild(*tiles[0], "Title")->Find<Label>()->Text(), "A Lamp");
  EXPECT_FALSE(FindChild(*tiles[1], "Text")->ActiveSelf());
  Click("Dialogs/Offers/Look/Tiles/Tile");
  Picture("framework-offer");
  std::string opened;
  // The opener notes the address in place of opening it, and reports success if there was one.
  Device::Main().addressOpener = [&](const std::string& address) { return !(opened = address).empty(); };
  Click("Panel/Buttons/Link");
  EXPECT_EQ(opened, "https://example.org/lamp");
  std::vector<std::string> clicks;
  for (const TestRequest& request : service.network.Requests("/events"))
    if (request.body.find("OlvyByteTileClicked") != std::string::npos) clicks.push_back(request.body);
  // The lamp is the first tile in its own dialog but is reported at position 1, because the story
  // is counted ahead of it.
  EXPECT_THAT(clicks, ElementsAre(testing::HasSubstr(R"("tilePosition":1)"))) << "the story comes first, here too";
  Click("Dialogs/Offers/Look/Buttons/Back");
  EXPECT_TRUE(At("Dialogs/Offers/Look/Tiles").Children().empty());

  Click("Dialogs/News/Look/Buttons/Alert");
  Picture("framework-alert");
  // This alert has no title, so its alert name is shown in that place.
  EXPECT_EQ(Text("Dialogs/Alert/Look/Tiles/Tile/Title"), "Maintenance");
  EXPECT_GT(RectOf(At("Dialogs/Alert/Look/Tiles/Tile")).Size().x, 800);
}

TEST_F(PublishedNews, ComeFromTheGameServerWhereThereIsNoOtherService) {
  standin::GameServer gameServer(service.accounts);
  gameServer.On("GetOlvyBytes", [](const standin::Account&, const standin::json::value& question) {
    EXPECT_NE(standin::TextIn(question, "platform"), "");
    // The two literals join into a single message. A comma between them would make it two broken
    // ones.
    return std::vector<std::string>{
        R"({"name":"OlvyBytesFound","value":{"tiles":[{"id":"1","properties":{"internalName":"a","tileType":)"
        R"({"typeName":"shop","predicates":{"productIds":["lamp"]}}}}]}})"};
  });
  Configure(gameServer.Configuration());
  // Open() can't be used here, because the server has to join the loop between the launch and the
  // wait for the home screen.
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  SignInAtOnce(service.accounts.Add("Ada"));
  Visit();
  EXPECT_TRUE(
      RunUntil([&] { return At("Dialogs/News/Look/Buttons/Offers").Find<platform::Button>()->Interactable(); }));
}

TEST_F(PublishedNews, SaysThatThereIsNothing) {
  Open();
  EXPECT_FALSE(HomeHasPip());
  Visit();
  Picture("framework-news-none");
  EXPECT_THAT(Marks(), IsEmpty());
}

}  // namespace
}  // namespace framework::menus
