/*
 * Checks the analytics events of a match that starts, is reloaded and is then resigned. A recorder
 * stands in for the analytics manager during the test and keeps the body of each message as a
 * parsed map, which the test reads by position and key.
 */
#include "foundation/analytics/analytics.h"
#include "foundation/json/json.h"
#include "game/kavon_match_test.h"

namespace game {
namespace {

using enum Factions;

struct Recorder : IAnalyticsManager {
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override {
    events.push_back(*JSON::Parse<Value>(message->Body(*this)).As<Value::Map>());
  }
  bool Enabled() const override { return true; }
  std::string URL() const override { return ""; }
  std::string Game() const override { return ""; }

  std::vector<Value::Map> events;
};

class MatchAnalyticsTest : public KavonMatchTest {
 protected:
  // The recorder is made by its member initializer before this body runs, and it is in place
  // before any test calls Begin().
  MatchAnalyticsTest() { AnalyticsSingleton::SetAnalytics(recorder); }
  // The singleton outlives the test, so it must let go of the recorder.
  ~MatchAnalyticsTest() override { AnalyticsSingleton::SetAnalytics(nullptr); }

  std::string Told(std::size_t event, std::string_view key) {
    return *recorder->events.at(event).at(key).As<std::string>();
  }

  std::shared_ptr<Recorder> recorder = std::make_shared<Recorder>();
};

TEST_F(MatchAnalyticsTest, AGameStartsOnceAndKeepsItsIdentifier) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->gameID = GameID::New();
  settings->scenarioName = "StandardSolo";
  settings->options["matchType"] = "Solo";
  Begin(settings);
  Reload();
  match->HandleResignGame();

  // One start and one resignation: the reload in between must not report a second start.
  ASSERT_EQ(recorder->events.size(), 2u);
  EXPECT_EQ(Told(0, "eventName"), "GameStarted");
  EXPECT_EQ(Told(0, "scenario_id"), settings->gameID.ToString());
  EXPECT_NE(Told(0, "game_id"), settings->gameID.ToString()) << "All games of this scenario have that one";
  EXPECT_EQ(Told(1, "eventName"), "GameResigned");
  EXPECT_EQ(Told(1, "game_id"), Told(0, "game_id"));
}

}  // namespace
}  // namespace game
