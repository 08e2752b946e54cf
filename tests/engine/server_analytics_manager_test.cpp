/*
 * Sends the same analytics message twice through a manager whose posting function comes from the
 * test and fails the second time, and checks that the failure ends up in the log and doesn't reach
 * the caller.
 */
#include "engine/match/server_analytics_manager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "runtime/log_watch.h"

namespace engine {
namespace {

TEST(ServerAnalyticsManager, PostsEventsAndLogsWhatFails) {
  LogWatch log;
  std::vector<std::string> posted;
  ServerAnalyticsManager manager("https://example.org/events", "Kavon",
                                 [&](const std::string& url, const std::string&, const std::string& body) {
                                   // Recorded before the throw, so the failed post counts too: the
                                   // size is 1 at the first call and 2 at the second.
                                   posted.push_back(url + " " + body);
                                   if (posted.size() > 1) throw std::runtime_error("no route");
                                 });
  const auto message = std::make_shared<BaseAnalyticsMessage>("start", Value::Map{{"seats", 2}});
  manager.LogAnalyticsMessage(message);
  EXPECT_THAT(log.Entries(), testing::IsEmpty());
  manager.LogAnalyticsMessage(message);
  log.Expect(LogKind::Error, "We caught an exception when attempting to write out ServerAnalyticsManager ");
  ASSERT_EQ(posted.size(), 2u);
  EXPECT_EQ(posted[0], "https://example.org/events " + message->Body(manager));
}

}  // namespace
}  // namespace engine
