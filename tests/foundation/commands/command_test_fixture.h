#pragma once

#include "foundation/commands/command_executor.h"
#include "foundation/commands/command_queue.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/failable.h"
#include "foundation/commands/finder.h"
#include "runtime/loop_test.h"

namespace foundation {

// A command that takes one frame, and then ends with `status`.
class Ending : public IFailable {
 public:
  explicit Ending(ErrorInfo status) : status(std::move(status)) {}
  ErrorInfo Status() const override { return Completed() ? status : ErrorInfo(99); }

 private:
  Steps<Wait> execute() override { co_yield NextFrame{}; }
  ErrorInfo status;
};

// A test with the services that run commands.
class CommandTest : public LoopTest {
 protected:
  CommandTest() { services.SetTag(Finder::Tag); }

  // Adds "name0" to the notes at the first step, then "name1" and so on, one in each frame.
  Steps<Wait> Noting(std::string name, int frames) {
    for (int frame = 0; frame <= frames; ++frame) {
      if (frame > 0) co_yield NextFrame{};
      notes.push_back(name + std::to_string(frame));
    }
  }
  // Throws after this many frames.
  static Steps<Wait> Throwing(int frames, std::string message = "broken") {
    for (int frame = 0; frame < frames; ++frame) co_yield NextFrame{};
    throw std::runtime_error(message);
  }
  std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }

  std::vector<std::string> notes;
  SceneObject& services = NewObject("Services");
  CommandExecutor& executor = services.Add<CommandExecutor>();
};

}  // namespace foundation
