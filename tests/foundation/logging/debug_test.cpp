/*
 * Checks that each function of Debug produces one log line with the right kind, text and context.
 * The fixture's log collects the entries, and `expectOnly` takes them out after each call, so
 * every check sees just what was logged since the last.
 */
#include "foundation/logging/debug.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "runtime/loop_test.h"

namespace foundation {
namespace {

class DebugTest : public LoopTest {
 protected:
  void expectOnly(LogKind kind, const std::string& text, const std::string& context = "") {
    const std::vector<LogEntry> entries = log.TakeAll();
    // The assertion leaves this function when the count is wrong, so the entries below are never
    // read out of range.
    ASSERT_EQ(entries.size(), 1u) << text;
    EXPECT_EQ(entries[0].Kind, kind);
    EXPECT_EQ(entries[0].Text, text);
    EXPECT_EQ(entries[0].Context, context);
  }
};

TEST_F(DebugTest, EachLevelHasItsKind) {
  const SceneObject& object = NewObject("Board");
  const auto thrown = std::make_exception_ptr(std::runtime_error("lost"));
  // Without arguments the text isn't treated as a format, and its braces stay.
  Debug::LogDebug("a {} text");
  expectOnly(LogKind::Log, "a {} text");
  Debug::Log("b", &object);
  expectOnly(LogKind::Log, "b", "Board");
  Debug::LogWarning("c");
  expectOnly(LogKind::Warning, "c");
  Debug::LogError("d", &object);
  expectOnly(LogKind::Error, "d", "Board");
  Debug::LogException(thrown);
  // An exception without an object is logged as an error. With an object, as below, it has a kind
  // of its own.
  expectOnly(LogKind::Error, "std::runtime_error: lost");
  Debug::LogException(thrown, &object);
  expectOnly(LogKind::Exception, "std::runtime_error: lost", "Board");
}

TEST_F(DebugTest, TimedLinesShowTheTimeOfDay) {
  // 9 hours, 5 minutes and 3 seconds are 32,703 seconds, so the clock stands at 32,703,042
  // milliseconds. The 120 passed along doesn't shift the hour shown.
  loop.Time().SetWallClock(((9 * 60 + 5) * 60 + 3) * 1000LL + 42, 120);
  Debug::LogWithTime("now");
  expectOnly(LogKind::Log, "[09:05:03.042]: now");
}

TEST_F(DebugTest, ComputerPlayersAreOnlyHeardWhenAsked) {
  Debug::LogAI("{}", "quiet");
  EXPECT_TRUE(log.Entries().empty());
  Debug::EnableLoggingForAI(true);
  Debug::LogAI("moves {}", 3);
  // The switch is shared by all callers, so it is set back before the test ends.
  Debug::EnableLoggingForAI(false);
  expectOnly(LogKind::Log, "AI:moves 3");
}

TEST_F(DebugTest, AnotherLogTakesAllLines) {
  struct Recorder : ILog {
    void Write(Level level, const std::string& text, const Destroyable*) override {
      lines.push_back(std::to_string(static_cast<int>(level)) + text);
    }
    void Write(const std::exception_ptr&, const Destroyable*) override { lines.push_back("exception"); }
    std::vector<std::string> lines;
  };
  const auto recorder = std::make_shared<Recorder>();
  Debug::InitializeLoggerWithOverride(recorder);
  Debug::LogError("x");
  Debug::LogException(nullptr);
  // Null brings back the usual log. Without it, later tests would write to the recorder.
  Debug::InitializeLoggerWithOverride(nullptr);
  EXPECT_EQ(recorder->lines, (std::vector<std::string>{"3x", "exception"}));
  EXPECT_TRUE(log.Entries().empty());
}

}  // namespace
}  // namespace foundation
