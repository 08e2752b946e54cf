#include "foundation/commands/execute_enumerator.h"

#include <stdexcept>

namespace foundation {

ExecuteEnumerator::ExecuteEnumerator(RoutinePtr context) : context(std::move(context)) {
  if (!this->context) throw std::invalid_argument("There are no steps to make a command of");
}

std::string ExecuteEnumerator::ToString() const {
  return "ExecuteEnumerator for: " + (context ? context->ToString() : "");
}

Steps<Wait> ExecuteEnumerator::execute() {
  while (context->Step()) co_yield context->Current();
  context = nullptr;
}

CommandPtr AsCommand(RoutinePtr routine) {
  if (CommandPtr command = std::dynamic_pointer_cast<Command>(routine)) return command;
  return std::make_shared<ExecuteEnumerator>(std::move(routine));
}

}  // namespace foundation
