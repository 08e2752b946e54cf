#include "foundation/commands/command.h"

#include <mutex>

#include "runtime/log.h"
#include "runtime/type_name.h"

namespace foundation {
namespace {

// The list needs a lock: commands are created and listed on the main thread, but the last pointer to a command may be
// released on another.
struct Registry {
  std::mutex lock;
  std::list<Command*> commands;
};

Registry& registry() {
  static Registry& registry = *new Registry;
  return registry;
}

}  // namespace

Command::Command() {
  const std::lock_guard guard(registry().lock);
  place = registry().commands.insert(registry().commands.begin(), this);
}

Command::~Command() {
  const std::lock_guard guard(registry().lock);
  registry().commands.erase(place);
}

bool Command::Step() {
  if (completed) return false;
  stepping = true;
  // MarkCompleted() may be called during the step. The coroutine can't be destroyed while it is running, so it is
  // destroyed after the step.
  struct Afterwards {
    Command& command;
    ~Afterwards() {
      command.stepping = false;
      if (command.completed) command.body = {};
    }
  } const afterwards{*this};
  try {
    if (!std::exchange(started, true))
      body = execute();
    else if (!body.Current().ConditionHolds())
      return !completed;
    if (!body.Step()) completed = true;
    return !completed;
  } catch (...) {
    completed = true;
    throw;
  }
}

void Command::MarkCompleted() {
  completed = true;
  if (!stepping) body = {};
}

Steps<Wait> StepsOf(RoutinePtr routine) {
  const CommandPtr command = std::dynamic_pointer_cast<Command>(routine);
  const Subscription end(command.get(), [](Command* each) {
    if (each) each->MarkCompleted();
  });
  while (routine && routine->Step()) co_yield routine->Current();
}

const Wait& Command::Current() const {
  static const Wait none;
  if (body.HasCurrent()) return body.Current().Conditional() ? none : body.Current();
  if (!started && !misuseLogged) {
    misuseLogged = true;
    LogError("Current was called before MoveNext!");
  }
  return none;
}

std::string Command::ToString() const {
  const std::string name = TypeName(typeid(*this));
  const std::string waiting = body.HasCurrent() ? body.Current().ToString() : "";
  return waiting.empty() ? name : name + " " + waiting;
}

std::string Command::StartMessage() const { return "Executing: " + FullTypeName(typeid(*this)) + "."; }

std::vector<CommandPtr> CommandRegistry::GetAllCommands() {
  std::vector<CommandPtr> all;
  {
    const std::lock_guard guard(registry().lock);
    for (Command* command : registry().commands)
      if (CommandPtr alive = command->weak_from_this().lock()) all.push_back(std::move(alive));
  }
  // Outside the lock, because this may release the last pointer to a command, whose destructor needs the lock.
  std::erase_if(all, [](const CommandPtr& command) { return command->Completed(); });
  return all;
}

std::vector<CommandPtr> CommandRegistry::GetPendingCommands() {
  std::vector<CommandPtr> commands = GetAllCommands();
  std::erase_if(commands, [](const CommandPtr& command) { return command->Started(); });
  return commands;
}

std::vector<CommandPtr> CommandRegistry::GetRunningCommands() {
  std::vector<CommandPtr> commands = GetAllCommands();
  std::erase_if(commands, [](const CommandPtr& command) { return !command->Started(); });
  return commands;
}

}  // namespace foundation
