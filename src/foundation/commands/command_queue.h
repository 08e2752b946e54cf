#pragma once

#include <deque>

#include "foundation/commands/command_executor.h"
#include "runtime/component.h"

namespace foundation {

// Runs commands one after the other.
class ICommandQueue {
 public:
  virtual ~ICommandQueue() = default;

  // True while a command runs or waits.
  virtual bool Active() const = 0;
  virtual void Enqueue(CommandPtr command) = 0;
  // Returns whether this command is running, or waiting for its turn.
  virtual bool Contains(const CommandPtr& command) const = 0;
  // Drops the waiting commands. The running one continues.
  virtual void Clear() = 0;
};

// The service that runs commands strictly one after the other.
//
// In an idle queue the first step of a new command happens inside Enqueue(); otherwise a command begins in the frame in
// which its predecessor ends. A command that throws is logged, and the next one has its turn.
class CommandQueue : public Component, public ICommandQueue {
 public:
  bool Active() const override;
  void Enqueue(CommandPtr command) override;
  bool Contains(const CommandPtr& command) const override;
  void Clear() override { queue.clear(); }

  // The running command, or nullptr.
  const CommandPtr& CurrentCommand() const { return currentCommand; }
  // The waiting commands, in order.
  const std::deque<CommandPtr>& Queue() const { return queue; }

 protected:
  // While this returns true, the next command doesn't begin. It is called again each frame.
  virtual bool getIsDequeuePaused() const { return false; }

  void onStart() override;

 private:
  Steps<Wait> run();
  bool step();

  std::deque<CommandPtr> queue;
  CommandPtr currentCommand;
  // True if Enqueue() has run the first step of the current command, and run() still has to wait for what this step has
  // yielded before it runs the second one.
  bool waitIsOwed = false;
};

}  // namespace foundation
