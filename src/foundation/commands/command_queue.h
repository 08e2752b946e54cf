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
  // Whether this command runs or waits.
  virtual bool Contains(const CommandPtr& command) const = 0;
  // Drops those who wait. The one that runs goes on.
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

  // The command that runs, or none.
  const CommandPtr& CurrentCommand() const { return currentCommand; }
  // Those who wait, in order.
  const std::deque<CommandPtr>& Queue() const { return queue; }

 protected:
  // While this is true, the next command is held back. It is asked anew each frame.
  virtual bool getIsDequeuePaused() const { return false; }

  void onStart() override;

 private:
  Steps<Wait> run();
  bool step();

  std::deque<CommandPtr> queue;
  CommandPtr currentCommand;
  // The first step of the current command happened in Enqueue(), and nobody has waited yet for what it asked for.
  bool waitIsOwed = false;
};

}  // namespace foundation
