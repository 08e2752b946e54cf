#pragma once

#include <list>
#include <memory>
#include <string>
#include <vector>

#include "foundation/foundation.h"
#include "runtime/wait.h"

namespace foundation {

// Whatever takes longer than a frame: a login, a dialog that waits for an answer, the animation of a match event.
//
// A command is made once and runs once. Those who build it, run it or wait for it share it. Its body is a coroutine
// that hands out what to wait for; another command, or other steps, run to their end first. A command can be run by
// Execute(), which lets any number run side by side, by Enqueue(), which lets one run after the other, or inside the
// steps of another one.
//
// Who runs a command sees no conditions: the command looks at them itself, in its steps. So what a condition throws
// ends the command and reaches those who catch what it throws, like anything else that happens in it.
//
// A command that is dropped half-way loses its members before the frame of its body: what is destroyed with that frame
// must not use them.
class Command : public Routine, public std::enable_shared_from_this<Command> {
 public:
  ~Command() override;
  Command(const Command&) = delete;
  Command& operator=(const Command&) = delete;

  // A step of a completed command does nothing and answers false. What the body throws comes out of this call, and the
  // command is then completed.
  bool Step() override;
  const Wait& Current() const override;

  // True from the first step on.
  bool Started() const { return started; }
  // True once the body has ended or thrown, or the command was stopped from outside its body.
  bool Completed() const { return completed; }

  // Ends the command without another step of its body. What that holds is free at once, or right after the step that
  // makes this call. Routines that it has handed out to run run on.
  void MarkCompleted();

  // The name of its class, and what it waits for.
  std::string ToString() const override;
  // What the queue logs before the first step, if it is told to.
  virtual std::string StartMessage() const;

 protected:
  Command();

  // The body. It is called once, by the first step.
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

// The steps of another routine, or of none, as a part of those around them: `co_yield Each(StepsOf(command));`. When
// these are dropped half-way, the command has ended as well.
Steps<Wait> StepsOf(RoutinePtr routine);

// Every command that exists and has not completed, the newest first; for those who look for what hangs.
class CommandRegistry {
 public:
  static std::vector<CommandPtr> GetAllCommands();
  static std::vector<CommandPtr> GetPendingCommands();
  static std::vector<CommandPtr> GetRunningCommands();
};

}  // namespace foundation
