/*
 * Drives commands through a queue that runs one at a time, and reads from the notes which steps
 * ran in which frame. Enqueue takes the first step inside the call when the queue is idle and not
 * held; otherwise the command waits for its turn. Frames then carry the queue on. TakeNotes
 * empties the notes, so a check sees just what was added since the last one. Exceptions that end a
 * command arrive in the log, where the test has to expect them.
 */
#include "foundation/commands/command_queue.h"

#include <gmock/gmock.h>

#include "foundation/commands/atomic_action.h"
#include "foundation/commands/command_test_fixture.h"

namespace foundation {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct HeldQueue : CommandQueue {
  bool Held = false;
  bool getIsDequeuePaused() const override { return Held; }
};

class CommandQueueTest : public CommandTest {
 protected:
  // Members are initialised before this body runs, although the queue is declared below it, so the
  // queue is already there in this frame.
  CommandQueueTest() { Frame(); }
  HeldQueue& queue = services.Add<HeldQueue>();
};

TEST_F(CommandQueueTest, CommandsRunOneAfterTheOtherWithoutLosingFrames) {
  const CommandPtr first = AsCommand(Noting("a", 1));
  const CommandPtr second = AsCommand(Noting("b", 0));
  const CommandPtr third = AsCommand(Noting("c", 1));
  Enqueue(first);
  EXPECT_THAT(TakeNotes(), ElementsAre("a0")) << "inside Enqueue";
  Enqueue(second);
  Enqueue(third);
  EXPECT_THAT(TakeNotes(), IsEmpty());
  EXPECT_EQ(queue.CurrentCommand(), first);
  EXPECT_THAT(queue.Queue(), ElementsAre(second, third));
  EXPECT_TRUE(queue.Contains(first) && queue.Contains(third));

  Frame();  // the first command is still waiting
  Frame();
  // The a1 ends the first command, the second ends within its first step, and the third still
  // starts in the same frame. Its c1 has to wait for the next one.
  EXPECT_THAT(TakeNotes(), ElementsAre("a1", "b0", "c0"));
  EXPECT_FALSE(queue.Contains(first) || queue.Contains(second));
  Frame();
  EXPECT_THAT(TakeNotes(), ElementsAre("c1"));
  EXPECT_FALSE(queue.Active());
  EXPECT_FALSE(queue.Contains(nullptr));
}

TEST_F(CommandQueueTest, ACommandThatEndsAtOnceLeavesTheQueueIdle) {
  Enqueue(Noting("a", 0));
  EXPECT_FALSE(queue.Active());
  EXPECT_EQ(queue.CurrentCommand(), nullptr);
  Enqueue(Noting("b", 0));
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "b0"));
}

TEST_F(CommandQueueTest, TheWaitOfTheFirstStepIsHonoured) {
  const auto waiting = [this]() -> Steps<Wait> {
    co_yield Seconds{1};
    notes.push_back("waited");
  };
  Enqueue(waiting());
  // Ten frames of 0.1 s don't get past the wait of 1 s yet; the two frames below do.
  Frames(10, 0.1);
  EXPECT_THAT(TakeNotes(), IsEmpty());
  Frames(2, 0.1);
  EXPECT_THAT(TakeNotes(), ElementsAre("waited"));
}

TEST_F(CommandQueueTest, WhatAFirstStepEnqueuesComesAfterIt) {
  // Both go on for some frames: neither may get lost, and they must not run together.
  const auto enqueuing = [this]() -> Steps<Wait> {
    // The outer Enqueue is still on the stack here, so the queue must already count as busy, or b
    // would start at once.
    Enqueue(Noting("b", 1));
    notes.push_back("a0");
    co_yield NextFrame{};
    notes.push_back("a1");
  };
  Enqueue(enqueuing());
  Frames(4);
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "a1", "b0", "b1"));
}

TEST_F(CommandQueueTest, AFailingCommandDoesNotHoldTheOthers) {
  // With 0 the exception comes inside Enqueue, while the queue is still empty behind it; with 2 it
  // comes from a later frame, when the next command is already waiting.
  for (const int frames : {0, 2}) {
    Enqueue(Throwing(frames));
    Enqueue(Noting("next", 0));
    Frames(4);
    EXPECT_THAT(TakeNotes(), ElementsAre("next0"));
    EXPECT_FALSE(queue.Active());
    log.Expect(LogKind::Exception, "broken");
  }
}

TEST_F(CommandQueueTest, AFailingConditionDoesNotHoldThemEither) {
  const auto waiting = []() -> Steps<Wait> {
    co_yield Until{[]() -> bool { throw std::runtime_error("bad condition"); }};
  };
  Enqueue(waiting());
  Enqueue(Noting("next", 0));
  Frames(4);
  EXPECT_THAT(TakeNotes(), ElementsAre("next0"));
  log.Expect(LogKind::Exception, "bad condition");
}

TEST_F(CommandQueueTest, TheNextCommandCanBeHeldBack) {
  Enqueue(Noting("a", 3));
  Enqueue(Noting("b", 0));
  // Set after a has begun: the hold doesn't stop a running command, it just keeps b from following
  // it.
  queue.Held = true;
  Frames(10);
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "a1", "a2", "a3"));
  EXPECT_EQ(queue.CurrentCommand(), nullptr);
  queue.Held = false;
  Frame();
  EXPECT_THAT(TakeNotes(), ElementsAre("b0"));

  queue.Held = true;
  Enqueue(Noting("c", 0));
  EXPECT_THAT(TakeNotes(), IsEmpty()) << "an idle queue holds back, too";
}

TEST_F(CommandQueueTest, ClearingLetsTheCurrentCommandFinish) {
  Enqueue(Noting("a", 1));
  Enqueue(Noting("b", 1));
  queue.Clear();
  Frames(5);
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "a1"));
}

TEST_F(CommandQueueTest, EachBeginIsLoggedOnce) {
  executor.LogExecutions = true;
  // Takes several steps but must give one line.
  Enqueue(Noting("a", 2));
  Enqueue(std::make_shared<AtomicAction>([] {}));
  Frames(5);
  std::vector<std::string> lines;
  for (const LogEntry& entry : log.TakeAll()) lines.push_back(entry.Text);
  EXPECT_THAT(lines, ElementsAre("Executing: foundation::ExecuteEnumerator.", "Executing: foundation::AtomicAction."));
}

}  // namespace
}  // namespace foundation
