/*
 * Checks the text that an analytics message builds for its manager, the state of the default
 * manager, and the Base64 encoder.
 */
#include "foundation/analytics/analytics.h"

#include <gtest/gtest.h>

namespace foundation {
namespace {

// Counts as switched on but drops what it is given, so nothing leaves the test.
struct Manager : IAnalyticsManager {
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage>) override {}
  bool Enabled() const override { return true; }
  std::string URL() const override { return "https://events"; }
  std::string Game() const override { return "vorn"; }
};

TEST(Analytics, ABodyNamesTheEventAndTheGame) {
  BaseAnalyticsMessage message("Start", Value::Map{{"players", 2}});
  EXPECT_EQ(message.Body(Manager()), R"({"players":2,"eventName":"Start","game":"vorn"})");
  EXPECT_EQ(message.URL(Manager()), "https://events");
  // The body keeps the name of the game that the first manager gave it.
  EXPECT_EQ(message.Body(AnalyticsSingleton::GetManager()), R"({"players":2,"eventName":"Start","game":"vorn"})");
  // A parameter called "game" wins over the name from the manager and keeps its place; without
  // parameters the body is empty.
  EXPECT_EQ(BaseAnalyticsMessage("Start", Value::Map{{"game", "other"}}).Body(Manager()),
            R"({"game":"other","eventName":"Start"})");
  EXPECT_EQ(BaseAnalyticsMessage("Start", std::nullopt).Body(Manager()), "");
}

// Holds as long as no test in the same program has set a manager before.
TEST(Analytics, NothingIsSentUntilAManagerIsSet) { EXPECT_FALSE(AnalyticsSingleton::GetManager().Enabled()); }

TEST(Analytics, EncodesTextsInBase64) {
  struct Encoder : BaseAnalyticsMessage {
    using BaseAnalyticsMessage::EncodeTo64;
  };
  EXPECT_EQ(Encoder::EncodeTo64(""), "");
  EXPECT_EQ(Encoder::EncodeTo64("f"), "Zg==");
  EXPECT_EQ(Encoder::EncodeTo64("fo"), "Zm8=");
  // Bytes above 127 must count as unsigned: FF FE FF splits into 63, 63, 59, 63, which is "//7/".
  EXPECT_EQ(Encoder::EncodeTo64("foo\xFF\xFE\xFF"), "Zm9v//7/");
}

}  // namespace
}  // namespace foundation
