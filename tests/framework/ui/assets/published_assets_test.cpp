#include <fmt/format.h>

#include "client/core/database/core_db.h"
#include "client/core/localization/text_localization.h"
#include "client/core/services_test.h"
#include "client/core/settings/configuration.h"
#include "framework/ui/assets/loader.h"
#include "framework/ui/assets/published_picture.h"
#include "platform/ui/image.h"
#include "support/service/publications.h"
#include "support/service/service.h"

namespace framework::ui {
namespace {

using standin::PublishedBundle;

std::string drawing(int width) { return standin::PngOf(fmt::format(R"(<svg width="{}" height="10"></svg>)", width)); }

// Pictures are told apart by their width.
class PublishedAssetsTest : public ServicesTest {
 protected:
  PublishedAssetsTest() {
    Write("own.png", drawing(1));
    Write("none.png", drawing(2));
  }

  void Publish(const std::vector<PublishedBundle>& bundles) {
    // Drops the old configuration before PublishBundles runs. Emplace alone would destroy it only
    // after its argument had been computed.
    configuration.reset();
    configuration.emplace(standin::PublishBundles(service.network, bundles));
  }
  void Launch() {
    // After the restart the service has to join the loop again, and the strategies and the assets
    // pointer are set afresh. A failed ASSERT below leaves only this method, not the test that
    // called it.
    Restart();
    service.JoinLoop();
    services->Add<Loader>().loaderStrategies = {
        {.lookupName = "Published",
         .isDefault = true,
         .orderedAssetLoaders = {{.mode = LoaderMode::Asynchronous}, {.mode = LoaderMode::Synchronous}}},
        {.lookupName = "Wild", .orderedAssetLoaders = {{.assetNameFormatter = "wild/{0}"}}}};
    assets = &services->Add<AssetManager>();
    ASSERT_TRUE(RunUntil([&] { return assets->Settled(); }));
  }
  bool RunUntil(std::function<bool()> condition) { return app->MainLoop().RunUntil(std::move(condition), 60); }

  // Returns the width of the picture that is shown in the end.
  int Shown(const std::string& asset) {
    SceneObject& object = Create("Picture");
    const Image& image = object.Add<Image>();
    shown = &object.Add<PublishedPicture>();
    shown->defaultAsset = "none";
    const auto load = Loader::LoadAsyncWith<Picture>(asset, "Default", "none");
    shown->Show(asset);
    // Hands the picture the same load that is awaited below, so its completion is the sign to go
    // on. The three frames after it let the result reach the Image before its width is read.
    shown->Start(load);
    RunUntil([&] { return load->Completed(); });
    RunFrames(3);
    return image.Shown() ? static_cast<int>(image.Shown()->Size().x) : 0;
  }
  // Counts requests for bundle archives, including those that fail, so repeated attempts show up
  // here.
  std::size_t Downloads() const { return service.network.Requests(".engine3d").size(); }

  standin::Service service;
  std::optional<Configuration> configuration;
  AssetManager* assets = nullptr;
  PublishedPicture* shown = nullptr;
};

TEST_F(PublishedAssetsTest, ArePreferredToTheProgramsOwn) {
  Publish({{"season", {{"own.png", drawing(11)}}, /*isAlwaysLoaded=*/true}, {"cards", {{"fox.png", drawing(12)}}}});
  Launch();
  EXPECT_EQ(Shown("own"), 11);
  EXPECT_EQ(Loader::LoadWith<Picture>("own", "Default")->Size().x, 11) << "It is always loaded";
  // The asset is published as "fox": names are matched without regard to letter case.
  EXPECT_EQ(Shown("Fox"), 12);
  EXPECT_EQ(Loader::LoadWith<Picture>("fox", "Default"), nullptr) << "Its bundle closes when nobody needs it";
  // No bundle or folder has a wolf, so the fallback of width 2 appears. Data stays empty, because
  // an asset that nobody lists isn't reported as a failure.
  EXPECT_EQ(Shown("wolf"), 2);
  EXPECT_EQ(shown->Data(), "");
}

TEST_F(PublishedAssetsTest, MayHaveTheNameOfWhatIsBroadcast) {
  Publish({{"assets", {{"fox.png", drawing(12)}}}});
  Launch();
  Write("broadcast/panel.png", drawing(3));
  // Stays open until the test ends, under the same name as the published bundle but holding only a
  // panel. The search for the fox must still reach the published one.
  const Bundle broadcast("assets", folder / "broadcast");
  EXPECT_EQ(Shown("fox"), 12);
}

TEST_F(PublishedAssetsTest, LeaveNoWordOfAFailureThatIsOver) {
  Publish({{"cards", {{"fox.png", drawing(12)}}}});
  // The refusal hits the download of the cards, and a later attempt brings them. The complaint
  // remains in the log, while the picture's own Data must be empty again once it has succeeded.
  service.network.Fail({.fault = standin::Fault::Refuse, .about = "cards.engine3d"});
  Launch();
  EXPECT_EQ(Shown("fox"), 12);
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("didn't come")));
  EXPECT_EQ(shown->Data(), "");
}

TEST_F(PublishedAssetsTest, AreLookedForByStrategies) {
  Write("wild/boar.png", drawing(3));
  Publish({});
  Launch();
  EXPECT_EQ(Loader::LoadWith<Picture>("boar", "Default"), nullptr);
  EXPECT_EQ(Loader::LoadWith<Picture>("boar", "Wild")->Size().x, 3);
  // The boar lies only under wild/, which the strategy marked isDefault doesn't search. Asking for
  // "Default" follows this setting, so the same call that gave nothing above now finds it.
  configuration->SetWithoutSave("DefaultLoaderStrategy", "Wild");
  EXPECT_EQ(Loader::LoadWith<Picture>("boar", "Default")->Size().x, 3);
  EXPECT_EQ(Loader::LoadWith<Picture>("boar", "Elsewhere"), nullptr);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Couldn't find a loader strategy named Elsewhere")));

  Publish({{"season", {{"own.png", drawing(11)}}, /*isAlwaysLoaded=*/true}});
  // An unknown name set before the launch is complained of once, and the strategy marked isDefault
  // stays in force.
  configuration->SetWithoutSave("DefaultLoaderStrategy", "Elsewhere");
  Launch();
  EXPECT_EQ(Shown("own"), 11) << "The usual default stays";
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("No loader strategy named Elsewhere")));
}

TEST_F(PublishedAssetsTest, StayWhenTheServerIsGone) {
  Publish({{"season", {{"own.png", drawing(11)}}, true}, {"cards", {{"fox.png", drawing(12)}}}});
  Launch();
  EXPECT_EQ(Shown("own"), 11);
  // The season bundle was fetched by the first launch and outlasts the server. The cards were
  // listed but never fetched, so the fox falls back to width 2 and Data tells why.
  service.network.GoAway();
  Launch();
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("(3700010)")));
  EXPECT_EQ(Shown("own"), 11);
  EXPECT_EQ(Shown("fox"), 2);
  EXPECT_THAT(shown->Data(), HasSubstr("(3700030)"));
  TakeComplaints();

  service.network.ComeBack();
  const std::size_t before = Downloads();
  Launch();
  EXPECT_EQ(Shown("own"), 11);
  EXPECT_EQ(Downloads(), before) << "It was fetched before";
  // The kept list serves this launch too, so the manifest isn't fetched a second time.
  EXPECT_EQ(service.network.Requests("manifest.json").size(), 1u);
  Publish({{"season", {{"own.png", drawing(21)}}, true}});
  Launch();
  EXPECT_EQ(Shown("own"), 21);
}

TEST_F(PublishedAssetsTest, AreListedByEachServerForItself) {
  // Publishes a list whose bundle "season" comes with the program. Another bundle has the same picture for another
  // language.
  const auto publishAt = [this](const std::string& path, int copy) {
    // The copy number is folder suffix, alt_version and width at once: copy 11 lies in
    // en_US_season_11 and is 11 wide. The width shown therefore tells whose list was followed.
    Write(fmt::format("framework/bundles/en_US/en_US_season_{}/own.png", copy), drawing(copy));
    // Both addresses serve version 0, so the version can't tell their lists apart and the address
    // has to count as well.
    service.network.Serve(path + "version.txt", "0");
    service.network.Serve(
        path + "manifest.json",
        fmt::format(
            R"({{"version":0,"forceloadBundles":["season"],"bundles":[)"
            R"({{"name":"season","assets":[{{"name":"own"}}],"precached":[{{"alt_locale":"en_US","alt_version":{0}}}],)"
            R"("versionings":[{{"locale":"en_US","version":1,"alt_version":{0}}}]}},)"
            R"({{"name":"saison","assets":[{{"name":"own"}}],"versionings":[{{"locale":"fr_FR"}}]}}]}})",
            copy));
    configuration.reset();
    configuration.emplace("AssetBundleURL=" + service.network.Address(path));
  };
  publishAt("/bundles/", 11);
  for (const char* launch : {"first", "second"}) {
    Launch();
    EXPECT_EQ(Shown("own"), 11) << "at the " << launch << " launch";
  }
  EXPECT_EQ(service.network.Requests("manifest.json").size(), 1u);

  publishAt("/others/", 12);
  // The new server can't be reached at first, so the list kept from the other address still gives
  // 11. Once it answers, its own list is taken in spite of the equal version.
  service.network.GoAway();
  Launch();
  TakeComplaints();
  EXPECT_EQ(Shown("own"), 11) << "until there is another list";
  service.network.ComeBack();
  Launch();
  EXPECT_EQ(Shown("own"), 12);
}

// The earlier version knew one bundle of each asset, and not whose list it had.
TEST_F(PublishedAssetsTest, StayWithTheListThatAnEarlierVersionHasKept) {
  Publish({{"season", {{"own.png", drawing(11)}}, /*isAlwaysLoaded=*/true}});
  Launch();
  EXPECT_EQ(Shown("own"), 11);
  {
    // Refills the kept database with only a version, the forced bundle and one bundle for the
    // asset. The enclosing block ends the life of the database object before Launch needs the same
    // file.
    const StringPairTable facts("ManifestFacts"), assets("BundleAssets");
    CoreDB database({.SchemaVersion = 1, .DbPath = DataFile("Bundles.db")}, {facts, assets});
    database.Clear(facts);
    database.Clear(assets);
    database.Insert(facts, {{"version", "7"}, {"forceloadBundles", "season"}});
    database.Insert(assets, {{"own", "season"}});
  }
  service.network.GoAway();
  Launch();
  TakeComplaints();
  EXPECT_EQ(Shown("own"), 11);
  service.network.ComeBack();
  Launch();
  EXPECT_EQ(service.network.Requests("manifest.json").size(), 2u) << "it may lack something";
}

TEST_F(PublishedAssetsTest, AreNotTakenFromAListWithoutEnd) {
  Publish({{"season", {{"own.png", drawing(11)}}, /*isAlwaysLoaded=*/true}});
  Launch();
  // Repeats one entry in a JSON array. A count of 0 would still give one entry, as the first is
  // written before the loop.
  const auto listOf = [](std::size_t count, const std::string& entry) {
    std::string list = "[" + entry;
    for (std::size_t number = 1; number < count; ++number) list += "," + entry;
    return list + "]";
  };
  // Each text goes one past a limit: the first has too many bundles, the second too many assets in
  // a single bundle. Such a list is refused as a whole, not cut to size.
  const std::string endless[] = {
      listOf(AssetBundleManifestV3::MostListed + 1, R"({"name":"a","versionings":[{"locale":"en_US"}]})"),
      fmt::format(R"([{{"name":"a","assets":{}}}])", listOf(AssetBundleManifestV3::MostParts + 1, R"({"name":"b"})"))};
  for (const std::string& bundles : endless) {
    // The refused list isn't kept, so the second round fetches version 7 again and complains
    // again.
    service.network.Serve("/bundles/version.txt", "7");
    service.network.Serve("/bundles/manifest.json", fmt::format(R"({{"version":7,"bundles":{}}})", bundles));
    Launch();
    EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("can't be read")));
    EXPECT_EQ(Shown("own"), 11) << "the list before it counts";
  }
}

TEST_F(PublishedAssetsTest, GiveWayToTheDefaultOneWhenTheyAreDamaged) {
  // The text under fox.png can't be read as a picture. The damage stays with that asset: its
  // neighbour in the same bundle still shows at width 11.
  Publish({{"season", {{"own.png", drawing(11)}, {"fox.png", "no drawing"}}, /*isAlwaysLoaded=*/true}});
  Launch();
  EXPECT_EQ(Shown("own"), 11);
  EXPECT_EQ(Shown("fox"), 2);
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("The published bundles/published/season/fox is damaged")));
}

TEST_F(PublishedAssetsTest, FollowTheLanguage) {
  Publish({{"season", {{"own.png", drawing(11)}}, true}});
  Launch();
  // The result can be dereferenced because the program's folder has an own.png as well. The width
  // is 1 while the bundle is closed and 11 once it is open.
  const auto atHand = [] { return Loader::LoadWith<Picture>("own", "Default")->Size().x; };
  ASSERT_TRUE(RunUntil([&] { return atHand() == 11; }));
  TextLocalization::CurrentLocale = Locale::fr_FR;
  RunFrame();
  EXPECT_EQ(atHand(), 1) << "All are opened anew";
  EXPECT_TRUE(RunUntil([&] { return atHand() == 11; })) << "English ones stand in";
  // The locale belongs to the class and not to this test, so it has to be put back for the tests
  // that follow.
  TextLocalization::CurrentLocale = Locale::en_US;
}

TEST_F(PublishedAssetsTest, AreGivenUpInALanguageThatLacksThem) {
  Publish({});
  service.network.Serve("/bundles/version.txt", "7");
  // Lists the season in French alone and serves no archive for it.
  service.network.Serve(
      "/bundles/manifest.json",
      R"({"version":7,"bundles":[{"name":"season","versionings":[{"locale":"fr_FR","version":1}]}]})");
  Launch();
  TextLocalization::CurrentLocale = Locale::fr_FR;
  RunFrame();
  const auto request = assets->Get("season", RequestPriority::Low);
  // The language must change while the French download is under way, hence the wait for its first
  // request. With no English version to turn to, the request has to complete with an error instead
  // of staying open.
  ASSERT_TRUE(RunUntil([&] { return Downloads() == 1; }));
  TextLocalization::CurrentLocale = Locale::en_US;
  EXPECT_TRUE(RunUntil([&] { return request->Completed(); }));
  EXPECT_THAT(request->Error(), HasSubstr("(1900404)"));
  TakeComplaints();
}

TEST_F(PublishedAssetsTest, NeedNoDownloadWhereTheProgramHasACopy) {
  // The folder name carries language and version. As it matches shippedVersion 7, this picture of
  // width 31 is used and the published one of width 32 is never downloaded.
  Write("framework/bundles/en_US/en_US_season_7/own.png", drawing(31));
  Publish({{.name = "season", .files = {{"own.png", drawing(32)}}, .shippedVersion = 7}});
  Launch();
  EXPECT_EQ(Shown("own"), 31);
  EXPECT_EQ(Downloads(), 0u);

  // With the list of its copies, the program has them before it has ever reached a server.
  std::filesystem::rename(DataFile("Bundles.db"), folder / "framework/bundles/Bundles.db");
  // The database has just been moved beside the bundles, so with the server away the list can come
  // only from there.
  service.network.GoAway();
  Launch();
  TakeComplaints();
  EXPECT_EQ(Shown("own"), 31);
  service.network.ComeBack();
  // The program has no folder for version 8, so this time the published picture is downloaded.
  Publish({{.name = "season", .files = {{"own.png", drawing(32)}}, .shippedVersion = 8}});
  Launch();
  EXPECT_EQ(Shown("own"), 32);
}

TEST_F(PublishedAssetsTest, AreGivenUpWhenNobodyWaits) {
  // The cards are listed but their archive is lost, so attempts could go on for as long as the
  // picture wants the fox.
  Publish({{"cards", {{"fox.png", drawing(12)}}, false, /*isLost=*/true}});
  Launch();
  SceneObject& object = Create("Picture");
  object.Add<Image>();
  auto& picture = object.Add<PublishedPicture>();
  picture.Show("fox");
  ASSERT_TRUE(RunUntil([&] { return Downloads() == 1; }));
  // Turning to another asset ends the interest in the cards. No second request may follow in the
  // next 30 frames.
  picture.Show("own");
  RunFrames(30);
  EXPECT_LE(Downloads(), 1u);
  TakeComplaints();
}

TEST_F(PublishedAssetsTest, AreWantedAgainByWhatWasHiddenMeanwhile) {
  Publish({{"cards", {{"fox.png", drawing(12)}}}});
  Launch();
  SceneObject& object = Create("Picture");
  const Image& image = object.Add<Image>();
  object.Add<PublishedPicture>().Show("fox");
  // Hides the object before a frame has run since Show. Becoming active again must be enough to
  // bring the fox, without another call of Show.
  object.SetActive(false);
  RunFrames(3);
  object.SetActive(true);
  EXPECT_TRUE(RunUntil([&] { return image.Shown() && image.Shown()->Size().x == 12; }));
}

TEST_F(PublishedAssetsTest, AreTriedForAFewTimesAndNotForEver) {
  // The second bundle publishes a fallback of its own, so the lost fox gives width 13 and not the
  // 2 of the program's "none".
  Publish({{"cards", {{"fox.png", drawing(12)}}, false, /*isLost=*/true}, {"others", {{"none.png", drawing(13)}}}});
  Launch();
  EXPECT_EQ(Shown("fox"), 13);
  EXPECT_THAT(shown->Data(), HasSubstr("(1900404)"));
  TakeComplaints();

  const std::size_t before = Downloads();
  const auto request = assets->Get("cards", RequestPriority::Low);
  EXPECT_TRUE(RunUntil([&] { return request->Completed(); }));
  EXPECT_THAT(request->Error(), HasSubstr("(1900404)"));
  // One request makes six attempts before it completes with its error. Those made for the picture
  // above are already in the count taken before.
  EXPECT_EQ(Downloads(), before + 6);
  TakeComplaints();
}

}  // namespace
}  // namespace framework::ui
