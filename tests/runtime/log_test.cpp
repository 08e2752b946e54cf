/*
 * Checks what a log entry holds, that floods of errors stay cheap, how listeners are called, and
 * how type names are shortened. Most log tests create a LogWatch, which collects the entries and
 * fails the test for errors left in it, so they take them out with TakeAll(). The death test
 * listens by itself, because its output has to reach stderr.
 */
#include "runtime/log.h"

#include <gtest/gtest.h>

#include <chrono>
#include <ctime>
#include <stdexcept>
#include <thread>

#include "runtime/log_watch.h"
#include "runtime/loop_test.h"
#include "runtime/type_name.h"
#include "runtime/unhandled.h"

namespace runtime {
namespace {

TEST(Log, EntriesArriveAsTheyWereWritten) {
  LogWatch log;
  LogInfo("braces {} stay without arguments");
  LogWarning("{1} before {0}", "b", "a");
  // Joining at once keeps the order of the entries fixed.
  std::thread([] { LogError("{}", "from another thread"); }).join();
  LogException(std::make_exception_ptr(std::out_of_range("too far")));

  const std::vector<LogEntry> entries = log.TakeAll();
  ASSERT_EQ(entries.size(), 4u);
  // The last value tells whether the entry has a stack trace, which only the error and the
  // exception do here.
  const std::tuple<LogKind, std::string, bool> expected[] = {
      {LogKind::Log, "braces {} stay without arguments", false},
      {LogKind::Warning, "a before b", false},
      {LogKind::Error, "from another thread", true},
      {LogKind::Exception, "std::out_of_range: too far", true},
  };
  for (std::size_t at = 0; at < entries.size(); ++at)
    EXPECT_EQ(std::tuple(entries[at].Kind, entries[at].Text, !entries[at].StackTrace.empty()), expected[at]);
}

// A stack trace takes some hundred microseconds, so not every error may get one of its own.
TEST(Log, AFloodOfComplaintsTakesLittleTime) {
  LogWatch log;
  for (const bool areAlike : {true, false}) {
    const std::clock_t start = std::clock();
    // The first round writes the same text 30,000 times, the second a new text each time, so
    // remembering earlier texts can't be the only saving.
    for (int times = 0; times < 30'000; ++times) LogError("No {} here", areAlike ? 0 : times);
    // std::clock() measures processor time, so waiting for other programs doesn't count.
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 2) << areAlike;
    const std::vector<LogEntry> entries = log.TakeAll();
    EXPECT_EQ(entries.size(), 30'000u);
    if (areAlike) EXPECT_EQ(entries.back().StackTrace, entries.front().StackTrace);
  }
  // Errors get no stack trace until this second is over, and another test may need one.
  const std::time_t now = std::time(nullptr);
  while (std::time(nullptr) == now) std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

TEST(Log, AListenerMayLogAndLeave) {
  LogWatch log;
  Subscription listening;
  int heard = 0;
  listening = ListenToLog([&](const LogEntry&) {
    ++heard;
    // The listener leaves before it logs, and its own text reaches neither it nor the LogWatch.
    // Only "first" and "third" are recorded.
    listening = nullptr;
    LogInfo("second");
  });
  LogInfo("first");
  LogInfo("third");
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(log.Entries().size(), 2u) << "what a listener writes comes back to none";
}

template <class T>
struct Holder {
  struct Inner {};
};

TEST(TypeName, LeavesOutWhatSurroundsIt) {
  EXPECT_EQ(FullTypeName(typeid(std::out_of_range)), "std::out_of_range");
  EXPECT_EQ(TypeName(typeid(std::out_of_range)), "out_of_range");
  // Template arguments and enclosing types both go, even where the arguments are templates
  // themselves.
  EXPECT_EQ(TypeName(typeid(Holder<Holder<int>>)), "Holder");
  EXPECT_EQ(TypeName(typeid(Holder<std::string>::Inner)), "Inner");
}

TEST(LogDeathTest, ListenersHearOfWhatNobodyCaught) {
  const auto crash = [] {
    LogUnhandledExceptions();
    const Subscription listening = ListenToLog([](const LogEntry& entry) { std::cerr << "heard " << entry.Text; });
    // An exception that leaves a thread's function ends the whole process. EXPECT_DEATH therefore
    // runs this in a child process and matches what that wrote to stderr.
    std::thread([] { throw std::runtime_error("lost"); }).join();
  };
  EXPECT_DEATH(crash(), "heard std::runtime_error: lost");
}

}  // namespace
}  // namespace runtime
