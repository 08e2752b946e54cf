#include <gmock/gmock.h>

#include <filesystem>

#include "client/menus/news/news_provider.h"
#include "client/online/publications/system_messages.h"
#include "client/online/session/session_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "platform/device/local_formats.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/image.h"
#include "platform/ui/scroll_view.h"
#include "runtime/clock.h"
#include "support/menus/publishing_test.h"

namespace client::menus {
namespace {

namespace fs = std::filesystem;
using standin::Tile;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// The picture measures 8 by 8, so a test can tell by the size that it is shown and not a
// substitute from the assets.
constexpr char square[] = R"(<svg width="8" height="8"><rect width="8" height="8"/></svg>)";

class News : public PublishingTest {
 protected:
  // The body of a constructor runs after all members are initialized, so story can be used here
  // although it is declared further down.
  News() { Configure(standin::PublishNews(service.network, {story})); }

  void publish(const std::vector<Tile>& tiles) { standin::PublishNews(service.network, tiles); }
  // Starts the client, and waits for the feed.
  void launch() {
    LaunchToLanding();
    // The landing screen doesn't wait for the feed, so its loading is awaited separately. Loading
    // has also ended when it has failed, which lets tests with a broken feed use this method.
    const auto& news = Finder::FindOrThrow<OlvyBytesProvider>();
    ASSERT_TRUE(RunUntil([&] { return news.Loading().Ended(); }));
    Settle();
  }
  // Expecting false costs the full two seconds, since the news could open until then.
  bool opensByItself() {
    return RunUntil([&] { return Screen() == "News"; }, 2);
  }
  bool hasPip() { return At("Tools/News/Pip").ActiveInHierarchy(); }
  std::size_t requests(std::string_view about) { return service.network.Requests(about).size(); }

  const Tile story{.id = "one", .title = "First", .description = "Short", .article = "Long", .link = "https://a.org/1"};
  // Base classes are constructed before members, so the home folder is already known here.
  const fs::path pictures = home.Path() / "data/Images";
};

TEST_F(News, AllSamplesOfTheStandInCanBeClickedThrough) {
  Configure(standin::PublishSamples(service.network));
  Launch();
  Prefs().ShowTutorialClient.Set(false);
  // Which of the two comes first depends on how fast the pictures are stored.
  const auto refuseUpdate = [this] {
    Await("Confirm Or Cancel");
    Click("Panel/Buttons/Deny");
  };
  ASSERT_TRUE(RunUntil([this] { return Screen() == "News" || Screen() == "Confirm Or Cancel"; }));
  // The prompt about the update is refused either before or after the news, and just once. This
  // remembers which of the two is still to be done at the end.
  const bool newsCameFirst = Screen() == "News";
  if (!newsCameFirst) refuseUpdate();
  Await("News");
  Picture("news");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  EXPECT_THAT(service.network.Requests("/news/get")[0].target, "/news/get?client=kavon&platform=Android");
  EXPECT_EQ(Text("Panel/Content/Tiles/Tile 1/Title"), "Maintenance");

  Click("Panel/Content/Tiles/Tile 1");
  Picture("news alert");
  EXPECT_TRUE(At("Panel/Content/Frame/Maintenance").ActiveInHierarchy());
  EXPECT_FALSE(At("Panel/Buttons/Link").ActiveInHierarchy());
  Stroke(Key::Escape);
  Click("Panel/Content/Tiles/Tile 3");
  Picture("news page");
  EXPECT_EQ(Text("Panel/Title"), "Holding the keep");
  EXPECT_THAT(Text("Panel/Content/Article"), HasSubstr("Until 1/1/2027"));
  Click("Panel/Buttons/Link");
  EXPECT_THAT(opened, ElementsAre("https://example.org/news/keep"));

  EXPECT_TRUE(At("Panel/Buttons/Featured/Pip").ActiveInHierarchy());
  Click("Panel/Buttons/Featured");
  Picture("news featured");
  EXPECT_EQ(Text("Panel/Content/Published"), "The winter market is open");
  Click("Panel/Content/Published/Panel/Visit");
  EXPECT_EQ(opened.back(), "https://example.org/market");
  // The first click closes the featured page and the second the news beneath it.
  Click("Panel/Buttons/Close");
  Click("Panel/Buttons/Close");
  if (newsCameFirst) refuseUpdate();
  Picture("landing with announcement");
  EXPECT_THAT(Text("Announcement/Box"), HasSubstr(" : Welcome to the stand-in."));
  EXPECT_FALSE(hasPip());
}

// A plain tile only marks the button, while an alert also opens the news by itself, once. Having
// had the list open is enough for a tile to count as seen: this one is never clicked, yet its sign
// is gone at the second opening and the pip after that.
TEST_F(News, ANewTileMarksTheButtonAndANewAlertOpensThemOnce) {
  launch();
  EXPECT_TRUE(hasPip());
  Picture("landing with pip");
  EXPECT_FALSE(opensByItself());
  Click("Tools/News");
  Picture("news of one");
  EXPECT_TRUE(At("Panel/Content/Tiles/Tile 1/New").ActiveSelf());
  Stroke(Key::Escape);
  Click("Tools/News");
  EXPECT_FALSE(At("Panel/Content/Tiles/Tile 1/New").ActiveSelf());
  Stroke(Key::Escape);
  EXPECT_FALSE(hasPip());

  // The story is published again, so only the alert is new at the next start.
  publish({story, {.id = "storm", .type = "alert", .alertName = "Unheard of"}});
  launch();
  ASSERT_TRUE(opensByItself());
  Settle();
  // The alert comes first although it was published second. It has no title and its alertName is
  // unknown, so a general heading stands in.
  EXPECT_EQ(Text("Panel/Content/Tiles/Tile 1/Title"), "Please Note");

  launch();
  EXPECT_FALSE(opensByItself());
  EXPECT_FALSE(hasPip());
}

TEST_F(News, AFullListHasItsFirstTileStandBesideTheOthers) {
  // The alert takes the first place, so each story stands one place after its number: Story 1 is
  // Tile 2, beside the others in Lead, and Story 8 is Tile 9.
  std::vector<Tile> many{{.id = "storm", .type = "alert", .alertName = "Unheard of"}};
  for (const char* number : {"1", "2", "3", "4", "5", "6", "7", "8", "9"})
    many.push_back({.id = number, .title = std::string("Story ") + number, .description = "What has happened"});
  publish(many);
  launch();
  ASSERT_TRUE(opensByItself());
  Settle();
  Picture("news full");
  EXPECT_EQ(Text("Panel/Content/Tiles/Lead/Tile 2/Title"), "Story 1");
  EXPECT_EQ(Text("Panel/Content/Tiles/Tile 9/Title"), "Story 8");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
}

TEST_F(News, ASignInOpensThemEveryTwelveHours) {
  const standin::Account& ada = service.accounts.Add("Ada");
  hurries = true;
  launch();
  // The last opening is set to this very moment, so signing in has no reason to open the news.
  KavonPrefs().LastOlvybytesPopupTimestamp.Set(MomentText(Clock::Main().UtcMilliseconds()));
  SignIn(ada);
  EXPECT_FALSE(opensByItself());

  // The limit itself is included: after 719 minutes the news stay closed, and after 720 they open.
  for (const int minutes : {12 * 60 - 1, 12 * 60}) {
    Launch();
    const std::string last = MomentText(Clock::Main().UtcMilliseconds() - minutes * 60'000);
    // The time is set between Launch and the landing screen, so that it is in place before the
    // news can open.
    KavonPrefs().LastOlvybytesPopupTimestamp.Set(last);
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }));
    const bool opens = RunUntil([&] { return Screen() == "News"; }, 5);
    EXPECT_EQ(opens, minutes == 12 * 60);
    Settle();
    // Only an opening may write a new time. If a start without one did so too, the twelve hours
    // would begin afresh each time and might never pass.
    EXPECT_EQ(KavonPrefs().LastOlvybytesPopupTimestamp.Get() != last, opens);
  }
}

TEST_F(News, APictureIsRefusedForTheSizeThatItClaimsBeforeItIsUnpacked) {
  using namespace std::string_literals;
  // The suffix s keeps the full length of each literal. Without it, the string would end at the
  // first zero byte.
  const std::pair<std::string, std::string> files[] = {
      {"wide.png", "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x75\x30\0\0\0\x08\x01\0\0\0\0"s},
      {"high.jpg", "\xff\xd8\xff\xe0\0\x04JF\xff\xc0\0\x11\x08\x75\x30\0\x08\x03"s},
      {"both.png", "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x75\x30\0\0\x75\x30\x08\x01\0\0\0\0"s}};
  std::vector<Tile> tiles;
  for (const auto& [name, bytes] : files) {
    service.network.Serve("/news/pictures/kavon/" + name, bytes);
    tiles.push_back({.id = name, .picture = name});
  }
  publish(tiles);
  launch();
  // There is one complaint for each file, and it names the size. A complaint about contents that
  // can't be read would mean that unpacking had been tried first.
  EXPECT_THAT(TakeComplaints(), testing::AllOf(SizeIs(3), testing::Each(HasSubstr("too large"))));
}

TEST_F(News, PicturesAreFetchedOnceAndKeptWhileTheyAreShown) {
  service.network.Serve("/news/pictures/kavon/a/b.png", standin::PngOf(square));
  service.network.Serve("/news/pictures/kavon/broken.png", "No picture");
  // Two tiles share a picture, the third has a file that isn't one, and the fourth has a name that
  // can't be a file.
  publish({{.id = "1", .picture = "a/b.png"},
           {.id = "2", .picture = "a/b.png"},
           {.id = "3", .picture = "broken.png"},
           {.id = "4", .picture = ".."}});
  for (int launches = 0; launches < 2; ++launches) {
    launch();
    // The broken file is complained about at each start, because it isn't kept. The name of the
    // fourth tile brings no complaint.
    EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken.png")));
  }
  EXPECT_EQ(requests("a/b.png"), 1);
  // One request is for the shared picture and two are for the broken one, at either start. That
  // makes three, so the fourth tile never asked for anything.
  EXPECT_EQ(requests("/pictures/"), 3);
  // The slash in the name becomes a dash, so pictures from subfolders lie side by side in one
  // folder.
  EXPECT_THAT(files::Read(pictures / "a-b.png"), testing::StartsWith("\x89PNG"));
  Click("Tools/News");
  EXPECT_EQ(At("Panel/Content/Tiles/Tile 2/Frame/Picture").Find<Image>()->Shown()->Size(), vec2(8));
  // A tile whose picture can't be used falls back to one from the assets.
  EXPECT_EQ(At("Panel/Content/Tiles/Tile 3/Frame/Picture").Find<Image>()->Shown()->Path(), "art/news/Tidings");

  publish({});
  launch();
  // Pictures that no published tile uses are deleted at the next start, and the preference that
  // lists them is cleared too.
  EXPECT_TRUE(fs::is_empty(pictures));
  EXPECT_EQ(Prefs().CurrentDownloadedOlvyByteImages.Get(), "");
  Click("Tools/News");
  EXPECT_THAT(Text("Panel/Content/Status"), HasSubstr("nothing new"));
}

TEST_F(News, AnAlertWithAPictureOfItsOwnHasItsSignToo) {
  service.network.Serve("/news/pictures/kavon/a.png", standin::PngOf(square));
  publish({{.id = "1", .type = "alert", .picture = "a.png", .alertName = "Maintenance"}});
  launch();
  ASSERT_TRUE(opensByItself());
  Settle();
  Picture("news alert with picture");
  // The size proves that the published picture is shown. The sign of the alert has to lie over it
  // and must not be replaced by it.
  EXPECT_EQ(At("Panel/Content/Tiles/Tile 1/Frame/Picture").Find<Image>()->Shown()->Size(), vec2(8));
  EXPECT_TRUE(At("Panel/Content/Tiles/Tile 1/Frame/Maintenance").ActiveInHierarchy());
}

TEST_F(News, AFeedThatFailsIsToldAndAskedForAgain) {
  hurries = true;
  service.network.Fail({.fault = standin::Fault::Corrupt, .about = "/news/get"});
  launch();
  EXPECT_THAT(TakeComplaints(), SizeIs(1));
  // This value is put in by hand, so that the check after the failure can tell whether a missing
  // feed has overwritten what was seen.
  KavonPrefs().SeenOlvybytesTiles.Set("17|");

  service.network.Fail({.fault = standin::Fault::Ignore, .about = "/news/get", .times = standin::Failure::Always});
  // After a failed feed, opening the news asks for it again, and the status shows that this is
  // going on.
  Click("Tools/News");
  EXPECT_THAT(Text("Panel/Content/Status"), HasSubstr("Fetching"));
  // No answer ever comes, so the status changes only when the client gives up, which it has to do
  // within 31 seconds.
  EXPECT_TRUE(RunUntil([&] { return Text("Panel/Content/Status").find("could not") != std::string::npos; }, 31));
  Picture("news failure");
  EXPECT_EQ(KavonPrefs().SeenOlvybytesTiles.Get(), "17|");
  Stroke(Key::Escape);

  service.network.StopFailing();
  // Opening the news once more is enough to recover. The client isn't restarted in between.
  Click("Tools/News");
  Settle();
  EXPECT_EQ(Text("Panel/Content/Tiles/Tile 1/Title"), "First");
}

TEST_F(News, LongTextsAndBadLinksDoNoHarm) {
  // The text grows by 19 characters at a time until it has at least 3000, which takes 158
  // sentences and gives 3002.
  std::string endless;
  while (endless.size() < 3000) endless += "On and on it goes. ";
  Configure(standin::PublishMessageOfTheDay(service.network, endless, /*severe=*/true));
  publish({{.id = "1", .title = endless, .description = endless, .link = "file:///etc/passwd"}});
  launch();
  Picture("landing with long announcement");
  EXPECT_TRUE(At("Announcement/Box/Severe").ActiveInHierarchy());
  Click("Tools/News");
  Click("Panel/Content/Tiles/Tile 1");
  Picture("news long page");
  Click("Panel/Buttons/Link");
  // An address of a local file isn't handed on. The button can be clicked, but the click ends in a
  // complaint.
  EXPECT_THAT(opened, IsEmpty());
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("no address to open")));
}

TEST_F(News, ALongStoryIsReadWithoutAWheel) {
  std::string article;
  for (int line = 0; line < 100; ++line) article += "<p>On and on it goes.</p>\n";
  publish({{.id = "1", .title = "Long", .article = article}});
  launch();
  Click("Tools/News");
  Click("Panel/Content/Tiles/Tile 1");
  ScrollView& view = *At("Panel/Content/Article").Find<ScrollView>();
  // What is hidden is the part of the text that is taller than the view, in other words how far it
  // can be scrolled.
  const float height = RectOf(*view.viewport).Size().y, hidden = RectOf(*view.content).Size().y - height;
  // The normalized position is 1 at the top and 0 at the end. With 1000 hidden and a position of
  // 0.75, 250 have been scrolled past.
  const auto isRead = [&] { return (1 - view.NormalizedPosition().y) * hidden; };
  Stroke(Key::PageDown);  // right after the click
  EXPECT_GT(isRead(), 0);
  Stroke(Key::PageUp);
  // The position is a fraction turned back into a length, so the test allows for rounding and
  // doesn't ask for exactly 0.
  EXPECT_LT(isRead(), 1);
  Press(GamepadButton::Down);  // shows what is selected
  Press(GamepadButton::Down);
  const float once = isRead();
  EXPECT_GT(once, 0);
  // A step as high as the view or higher would skip lines that were never visible.
  EXPECT_LT(once, height) << "no line is passed over";
  Stroke(Key::PageDown);
  EXPECT_GT(isRead(), once);
  while (isRead() < hidden - 1) Stroke(Key::Down);
  // At the end of the text, another Down goes on to the buttons, and Return leads back to the
  // list.
  for (const Key key : {Key::Down, Key::Return}) Stroke(key);
  EXPECT_EQ(Screen(), "News");
  Click("Panel/Content/Tiles/Tile 1");
  // Here the text is still near its top. Left takes the selection out of it, so Return works
  // without scrolling to the end.
  for (const Key key : {Key::Down, Key::Left, Key::Return}) Stroke(key);
  EXPECT_EQ(Screen(), "News") << "nobody has to read it all";
}

TEST_F(News, ATileThatIsPushedCanLeadToAScreenOfTheGame) {
  launch();
  // This tile comes as a message of the session after the feed has been loaded. Its sceneLink
  // names a screen instead of an address, so the link button stays within the client.
  SessionProvider::Find().DispatchOfflineMessage(JSON::Deserialize<NetworkMessageEvent>(
      R"({"name":"OlvyBytesFound","value":{"tiles":[{"id":"a","properties":{"internalName":"a","tileType":)"
      R"({"typeName":"news","sceneLink":"Challenges"}}}]}})"));
  Settle();
  Click("Tools/News");
  Click("Panel/Content/Tiles/Tile 1");
  Click("Panel/Buttons/Link");
  EXPECT_EQ(Screen(), "Challenges");
}

TEST_F(News, TilesAreReportedAsTheyAreShownOpenedAndFollowed) {
  // Collecting starts before the launch, because the first report is already due when the news
  // open by themselves.
  CollectAnalytics();
  publish({{.id = "storm", .type = "alert"}, {.id = "poll", .type = "poll"}, story});
  launch();
  ASSERT_TRUE(opensByItself());
  Click("Panel/Content/Tiles/Tile 3");
  Click("Panel/Buttons/Link");
  // The reports need time to be sent before the requests are read.
  Settle();

  std::vector<std::string> reports, positions;
  for (const TestRequest& request : service.network.Requests("/events")) {
    if (request.body.find("MOTDTile") != std::string::npos) reports.push_back(request.body);
    if (request.body.find("OlvyByteTileClicked") != std::string::npos) positions.push_back(request.body);
  }
  // The story is Tile 3 on the screen but is reported at position 1, so the two numbers must not
  // be taken for the same.
  EXPECT_THAT(positions, ElementsAre(HasSubstr(R"("tilePosition":1)")));
  EXPECT_THAT(reports,
              ElementsAre(HasSubstr("MOTDTileShown"), HasSubstr("MOTDTileClicked"), HasSubstr("MOTDTileLinkClicked")));
  // Three tiles were shown, yet all three reports carry the story's link. The alert and the poll
  // are not among them.
  EXPECT_THAT(reports, testing::Each(HasSubstr(story.link)));
}

TEST_F(News, BroadcastTextsComeFromTheCacheUntilTheyChange) {
  Configure(standin::PublishBroadcast(service.network, {}, {{"en_us.txt", "news.title=Tidings"}}));
  for (int launches = 0; launches < 2; ++launches) {
    launch();
    EXPECT_EQ(Text("Tools/News"), "Tidings");
    // The second start is in German and still has to show the English text, since that is all
    // there is.
    Prefs().SavedLocale.Set(Locale::de_DE);  // in which nothing is published
  }
  // Two starts make one request, so the second start took the texts from the cache.
  EXPECT_EQ(requests("localization.tar"), 1);

  standin::PublishBroadcast(service.network, {}, {{"en_us.txt", "news.title=Gossip"}});
  launch();
  EXPECT_EQ(Text("Tools/News"), "Gossip");

  // If the bundle of texts doesn't come, the texts among the assets are used.
  standin::PublishBroadcast(service.network, {{"en_us.txt", "news.title=Rumors"}}, {{"en_us.txt", "news.title=Lost"}});
  service.network.Fail(
      {.fault = standin::Fault::Refuse, .about = "localization.tar", .times = standin::Failure::Always});
  launch();
  // Rumors comes from the assets, and Lost is in the bundle that was refused. The cached Gossip
  // isn't used either, because it is out of date by now.
  EXPECT_EQ(Text("Tools/News"), "Rumors");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("localization didn't come")));
  service.network.StopFailing();

  hurries = true;
  // Without the manifest the client can't know what is published. It must still reach the landing
  // screen within eight seconds, and it then uses its built-in text.
  service.network.Fail({.fault = standin::Fault::Ignore, .about = "manifest.tar"});
  Launch();
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }, 8));
  EXPECT_EQ(L::LT("news.title"), "News");
}

TEST_F(News, BroadcastTextsThatComeLateShowFromThenOn) {
  Configure(standin::PublishBroadcast(service.network, {}, {{"en_us.txt", "news.title=Tidings"}}));
  // Six seconds are meant to be longer than the way to the landing screen, so the texts have to
  // take effect in a client that is already running.
  service.network.Fail({.fault = standin::Fault::Delay, .about = "localization.tar", .seconds = 6});
  Launch();
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }, 20));  // before the texts
  EXPECT_TRUE(RunUntil([] { return L::LT("news.title") == "Tidings"; }, 20));

  // Nothing is published any more, so the texts that the first start received must not come back
  // from the cache.
  standin::PublishBroadcast(service.network, {}, {});
  Launch();
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }, 20));
  EXPECT_EQ(L::LT("news.title"), "News") << "They were withdrawn";
}

TEST_F(News, BroadcastTextsThatDontComeAreAmongTheAssets) {
  Configure(standin::PublishBroadcast(service.network, {{"en_us.txt", "news.title=Tidings"}},
                                      {{"en_us.txt", "news.title=Gossip"}}));
  // Unlike the test of the cache, this is a first start: no earlier bundle exists, and the assets
  // have to fill in at once.
  service.network.Fail({.fault = standin::Fault::Refuse, .about = "localization.tar"});
  launch();
  EXPECT_EQ(Text("Tools/News"), "Tidings");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("localization didn't come")));
}

TEST_F(News, AMessageOfTheDayCanBePutAwayUnlessItIsSevere) {
  Configure(standin::PublishMessageOfTheDay(service.network, "The market is open."));
  // The wait is up to one second, since the box may come a little after the landing screen.
  // Expecting false takes that whole second.
  const auto shows = [&](const char* part) { return RunUntil([&] { return At(part).ActiveInHierarchy(); }, 1); };
  launch();
  ASSERT_TRUE(shows("Announcement/Box"));
  Picture("announcement");
  Click("Announcement/Box/Put Away");
  EXPECT_FALSE(shows("Announcement/Box"));
  launch();
  // That the message was put away is remembered over the restart, as long as the same message is
  // published.
  EXPECT_FALSE(shows("Announcement/Box"));

  standin::PublishMessageOfTheDay(service.network, "The market burns.", /*severe=*/true);
  launch();
  // Having put away the earlier message doesn't hide this one. A severe message has no button to
  // put it away.
  EXPECT_TRUE(shows("Announcement/Box"));
  EXPECT_FALSE(shows("Announcement/Box/Put Away"));
}

TEST_F(News, AMessageOfTheDayHasTheSameDateEverywhere) {
  Configure(standin::PublishMessageOfTheDay(service.network, "The market is open."));
  // This replaces the file that was just published with one that has a fixed moment: midnight UTC
  // at New Year. Five hours west of UTC it is still 19:00 on the last day of the old year, and
  // thirteen hours east it is 13:00 on the first of the new.
  service.network.Serve("/versions/motd/motd.json",
                        R"({"MessageMap":{"en_US":"Happy new year!"},"Date":1767225600000})");
  for (const int minutesFromUtc : {-5 * 60, 13 * 60}) {
    Launch();
    // The moment stays the same and only the offset changes, so a different text could come only
    // from the time zone.
    Clock::Main().SetWallClock(Clock::Main().UtcMilliseconds(), minutesFromUtc);
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing" && At("Announcement/Box").ActiveInHierarchy(); }));
    EXPECT_EQ(Text("Announcement/Box"), "1/1/2026 : Happy new year!");
  }
}

TEST_F(News, PushedMessagesAreShownInTurn) {
  hurries = true;
  LaunchSignedIn("Ada");
  Click("Buttons/Online");
  Await("Online Games");
  // The first message carries a key that is looked up among the client's texts, and the second
  // brings its own text for each language. Both arrive at once, so the second has to wait until
  // the first has been taken.
  for (const char* text : {R"({"name":"SystemMessage","value":{"message":"news.none"}})",
                           R"({"name":"SystemMessageULB","value":{"message":{"bundle":{"en_US":"Back at Six."}}}})"})
    service.network.Inject(standin::Line::Lobby, text);
  EXPECT_EQ(TakeMessage(), "There is nothing new at the moment.");
  EXPECT_EQ(TakeMessage(), "Back at Six.");
}

}  // namespace
}  // namespace client::menus
