#pragma once

#include <list>
#include <memory>
#include <string>
#include <vector>

#include "foundation/foundation.h"
#include "runtime/wait.h"

namespace foundation {

// A task that takes longer than a frame: a login, a dialog that waits for an answer, the animation of a match event.
//
// A command runs only once. It is shared by the code that builds it, runs it or waits for it. Its body is a coroutine
// that yields what to wait for. If the body yields another command or other steps, these run to their end first.
//
// There are three ways to run a command. Execute() runs it side by side with others. Enqueue() runs it after all
// commands that were enqueued before. And a coroutine can yield it.
//
// An exception of a condition that the body waits for ends the command, and can be caught like an exception of the
// body. For this, Step() checks the condition itself, and Current() returns a wait for the next frame.
//
// When a command is destroyed before its end, the members of its subclass are destroyed before the coroutine frame of
// its body. So destructors of objects in that frame must not use these members.
class Command : public Routine, public std::enable_shared_from_this<Command> {
 public:
  ~Command() override;
  Command(const Command&) = delete;
  Command& operator=(const Command&) = delete;

  // Runs the next step, and returns whether the command goes on. Does nothing if the command has completed. If the body
  // throws, the command is completed and the exception is passed on.
  bool Step() override;
  const Wait& Current() const override;

  // True from the first step on.
  bool Started() const { return started; }
  // True once the body has ended or thrown, or MarkCompleted() was called.
  bool Completed() const { return completed; }

  // Ends the command without another step of its body. The body's objects are destroyed at once or, if a step of the
  // body makes this call, right after that step. Routines that the body has yielded keep running.
  void MarkCompleted();

  // The name of its class, and what it waits for.
  std::string ToString() const override;
  // Returns what the CommandQueue logs before the first step if CommandExecutor::LogExecutions is set.
  virtual std::string StartMessage() const;

 protected:
  Command();

  // The work of the command, as a coroutine. Called once, by the first Step().
  virtual Steps<Wait> execute() = 0;

 private:
  friend class CommandRegistry;

  Steps<Wait> body;
  bool started = false;
  bool completed = false;
  bool stepping = false;
  mutable bool misuseLogged = false;
  std::list<Command*>::iterator place;
};
using CommandPtr = std::shared_ptr<Command>;

// Returns the steps of a routine, so that a coroutine can run them as its own: `co_yield Each(StepsOf(command));`. If
// `routine` is nullptr, there are no steps. If `routine` is a command, and the returned steps are destroyed after their
// first step, the command is completed as well.
Steps<Wait> StepsOf(RoutinePtr routine);

// Lists the commands that exist and haven't completed, the newest first. This helps to find out which command hangs.
class CommandRegistry {
 public:
  static std::vector<CommandPtr> GetAllCommands();
  static std::vector<CommandPtr> GetPendingCommands();
  static std::vector<CommandPtr> GetRunningCommands();
};

}  // namespace foundation
