/*
 * Points the analytics manager at a local HTTP server and checks the requests that reach it. A
 * test adds the manager to the services, logs messages or lets frames pass, then calls Collected,
 * which runs the main loop until enough requests are in. Bodies are compared by keys, endings or
 * fragments, as timestamps and ids differ between runs.
 */
#include "client/core/services_test.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/performance_metrics.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_file.h"
#include "support/servers/test_http_server.h"

namespace client::shell {
namespace {

class AnalyticsTest : public ServicesTest {
 protected:
  AnalyticsTest() {
    Restart({100, 100});
    RunFrame();
  }

  // Waits until the collector has `count` requests, and returns their bodies.
  std::vector<std::string> Collected(std::size_t count) {
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return collector.Requests().size() >= count; }, 20));
    std::vector<std::string> bodies;
    for (const TestRequest& request : collector.Requests()) bodies.push_back(request.body);
    // After a timeout the test goes on, so missing bodies become empty strings and can still be
    // indexed. Surplus ones are kept, so that an ElementsAre with fewer matchers fails.
    bodies.resize(std::max(count, bodies.size()));
    return bodies;
  }
  AnalyticsManager& AddManager() {
    AnalyticsManager& manager = services->Add<AnalyticsManager>();
    RunFrame();
    return manager;
  }
  // Keys come in the order in which the map yields them. The expected lists aren't alphabetical,
  // so they pin down the order of the fields too.
  static std::string KeysOf(const std::string& body) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : JSON::Parse<Value::Map>(body)) keys.push_back(key);
    return JoinString(keys, " ");
  }

  // It answers everything with 404.
  TestHttpServer collector;
  // Must stay below the collector, whose address it needs for its own initialization.
  Configuration configuration{"AnalyticsURL=" + collector.Address("/collect")};
};

TEST_F(AnalyticsTest, EventsWaitForTheirBundleOrTheEndAndLeaveInOrder) {
  // Three messages are fewer than nine, so the bundle doesn't fill and nothing leaves by itself.
  AddManager().analyticsToBundleCount = 9;
  AnalyticsManager::Log<AnalyticsApplicationStart>();
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Menus", "Playmat");
  AnalyticsManager::Log<AnalyticsFriendUpdate>("FriendAdded", AccountID::New(), AccountID::New());
  app->MainLoop().RunUntil([] { return false; }, 0.2);
  EXPECT_THAT(collector.Requests(), IsEmpty());

  // Losing the focus sends the three that wait, each in its own request, and then a fourth with
  // the session length.
  app->OnFocus.Raise(false);
  const std::vector<std::string> bodies = Collected(4);
  const std::string device = "device_id os memory_size device_type device_model language client_version";
  EXPECT_EQ(KeysOf(bodies[0]), "timestamp " + device + " eventName game");
  EXPECT_EQ(KeysOf(bodies[1]),
            "sceneTransitionInstanceId leavingSceneName enteringSceneName platform deviceId eventName game");
  EXPECT_THAT(bodies[1], testing::EndsWith(R"("eventName":"sceneChangeStart","game":"morrit"})"));
  EXPECT_EQ(KeysOf(bodies[2]), "eventName game clientOccured source_id environment target_id");
  EXPECT_EQ(KeysOf(bodies[3]), device + " session_length timestamp eventName game");
  EXPECT_EQ(collector.Requests()[0].method, "POST");
}

TEST_F(AnalyticsTest, NothingIsSentWhileItIsOffOrHasNoAddress) {
  AddManager();
  const auto log = [](const char* name) { AnalyticsManager::Log<ClientAnalyticsMessage>(name, Value::Map()); };
  configuration.SetWithoutSave("AnalyticsEnabled", "false");
  log("disabled");
  configuration.SetWithoutSave("AnalyticsEnabled", "true");
  Prefs().ForceAnalyticsOffline.Set(true);
  log("offline");
  Prefs().ForceAnalyticsOffline.Set(false);
  log("sent");
  // Had the two earlier messages been kept for later instead of dropped, the single matcher would
  // fail.
  EXPECT_THAT(Collected(1), ElementsAre(HasSubstr("sent")));

  configuration.SetWithoutSave("AnalyticsURL", "");
  EXPECT_FALSE(AnalyticsSingleton::GetManager().Enabled());
}

TEST_F(AnalyticsTest, TheLastLevelHasNoProgress) {
  const AnalyticsManager& manager = AddManager();
  EXPECT_THAT(AnalyticsChallengeComplete(1, "A", {{2, 1, 4}}).Body(manager),
              testing::EndsWith("%22rank_progress%22%3A0.25%7D"));
  // With a total of 0 there is nothing to divide by, so rank_progress is left out and the rank
  // comes last.
  EXPECT_THAT(AnalyticsChallengeComplete(1, "A", {{9, 0, 0}}).Body(manager),
              testing::EndsWith("%22player_rank%22%3A9%7D"));
}

TEST_F(AnalyticsTest, EachSceneReportsItsOwnFrameRates) {
  AddManager();
  PerformanceMetrics& metrics = services->Add<PerformanceMetrics>();
  const auto leave = [&] {
    metrics.UpdateScenePreUnloadMemory();
    metrics.UpdateScenePostUnloadMemory();
    metrics.SendSceneChangeAnalytics("Menus", "Playmat", nullptr);
  };
  // 1 / 0.0167 is 59.9 and 1 / 0.0998 is 10.02, cut to 59 and 10, with a mean cut to 34. The frame
  // of length zero has no rate and must not count, or it would spoil the average.
  for (const double seconds : {0.0167, 0.0, 0.0998}) Pass(seconds);
  leave();
  // One frame at 1 / 0.5 = 2 gives all three figures, provided that leaving cleared the earlier
  // ones.
  Pass(0.5);
  leave();
  EXPECT_THAT(Collected(2), ElementsAre(HasSubstr(R"("lowFrameRate":10,"highFrameRate":59,"averageFrameRate":34,)"),
                                        HasSubstr(R"("lowFrameRate":2,"highFrameRate":2,"averageFrameRate":2,)")));
}

TEST_F(AnalyticsTest, AChangeOfSceneReportsItsStartAndTheSceneThatItLeft) {
  for (const char* name : {"scenes/Menus.json", "scenes/Playmat.json"}) Write(name, R"({"objects": []})");
  Restart({100, 100});
  Scenes::Main().Persist(*services);
  // Loaded before the manager and the metrics exist, so the first report is about the change to
  // Playmat.
  LoadScene("Menus");
  AddManager();
  services->Add<PerformanceMetrics>();
  services->Add<SceneChangeModel>();
  services->Add<SceneChangeEndorser>();

  Execute(KavonChangeScene("Playmat"));
  const std::vector<std::string> bodies = Collected(2);
  EXPECT_THAT(bodies[0], HasSubstr(R"("leavingSceneName":"Menus","enteringSceneName":"Playmat","platform":"Tablet")"));
  EXPECT_THAT(bodies[1], HasSubstr(R"("LeavingScene":"Menus","EnteringScene":"Playmat")"));
  EXPECT_EQ(JSON::Parse<Value::Map>(bodies[1])["sceneChangeId"],
            JSON::Parse<Value::Map>(bodies[0])["sceneTransitionInstanceId"]);
}

TEST_F(AnalyticsTest, MatchesOnThisDeviceAreReportedAsForms) {
  AddManager();
  AnalyticsManager::Log<AnalyticsOfflineGameStarted>(2);
  // The form has four places: the two free ones get NoPlayer and -1, while Cy's real -2 is kept.
  // The ampersand in the first name must be encoded, or it would begin a new field.
  AnalyticsManager::Log<AnalyticsOfflineGameResults>(
      AnalyticsOfflineGameResults::NameScoreList{{"Ann & Bo", 30}, {"Cy", -2}}, 1);
  const std::vector<std::string> bodies = Collected(2);
  EXPECT_EQ(collector.Requests()[0].target, "/collectofflineGameStarted");
  EXPECT_THAT(bodies[0], testing::ContainsRegex("^device_id=[^&]+&num_players=2&timestamp=[0-9]+$"));
  EXPECT_THAT(bodies[1], HasSubstr("&num_players=2&winning_player=1&p1_name=Ann%20%26%20Bo&p1_score=30&p2_name=Cy"
                                   "&p2_score=-2&p3_name=NoPlayer&p3_score=-1&p4_name=NoPlayer&p4_score=-1&"));
}

TEST_F(AnalyticsTest, TheFrameRateIsReportedNowAndThen) {
  AddManager();
  auto& metrics = services->Add<PerformanceMetrics>();
  metrics.sendOnSeconds = 0;
  metrics.periodsToReport = 5;
  // The test logs nothing itself; the report comes from frames that run while Collected waits.
  const std::string report = Collected(1)[0];
  EXPECT_EQ(
      KeysOf(report),
      "deviceGeneration qualitySetting platform lowFrameRate highFrameRate averageFrameRate screenWidth "
      "screenHeight screenDpi screenDiagonalInches currentScene lowMemory highMemory timeScale deviceId eventName "
      "game");
}

}  // namespace
}  // namespace client::shell
