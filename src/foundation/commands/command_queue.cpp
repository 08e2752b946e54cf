#include "foundation/commands/command_queue.h"

#include <algorithm>

#include "foundation/commands/finder.h"
#include "runtime/log.h"

namespace foundation {

bool CommandQueue::Active() const { return !queue.empty() || (currentCommand && !currentCommand->Completed()); }

void CommandQueue::Enqueue(CommandPtr command) {
  if (Active() || getIsDequeuePaused()) {
    queue.push_back(std::move(command));
    return;
  }
  // `currentCommand` is set before the first step, because the step may enqueue other commands. These must wait until
  // this command has ended.
  currentCommand = std::move(command);
  waitIsOwed = step();
  if (!waitIsOwed) currentCommand = nullptr;
}

bool CommandQueue::Contains(const CommandPtr& command) const {
  if (!command) return false;
  return (command == currentCommand && !command->Completed()) || std::ranges::find(queue, command) != queue.end();
}

void CommandQueue::onStart() { Start(run()); }

Steps<Wait> CommandQueue::run() {
  while (true) {
    if (!currentCommand || currentCommand->Completed()) {
      currentCommand = nullptr;
      waitIsOwed = false;
      if (queue.empty() || getIsDequeuePaused()) {
        co_yield NextFrame{};
        continue;
      }
      currentCommand = queue.front();
      queue.pop_front();
    }
    if (std::exchange(waitIsOwed, false) || step()) co_yield currentCommand->Current();
  }
}

// Runs a step of the current command. Returns false once the command has ended or thrown.
bool CommandQueue::step() {
  const CommandPtr command = currentCommand;
  if (!command->Started())
    if (const CommandExecutor* executor = Finder::TryFind<CommandExecutor>(); executor && executor->LogExecutions)
      LogInfo(command->StartMessage());
  bool goesOn = false;
  CatchAndLog([&] { goesOn = command->Step(); }, this);
  return goesOn;
}

}  // namespace foundation
