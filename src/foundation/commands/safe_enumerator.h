#pragma once

#include <exception>
#include <functional>

#include "foundation/commands/command.h"

namespace foundation {

// Runs steps, and all routines that they yield. An exception in any of them is caught and ends them all. At the end,
// calls `callback` once, with the exception or nullptr.
class SafeEnumerator : public Command {
 public:
  using Callback = std::function<void(const std::exception_ptr&)>;

  SafeEnumerator(RoutinePtr context, Callback callback) : context(std::move(context)), callback(std::move(callback)) {}

 protected:
  Steps<Wait> execute() override;

 private:
  RoutinePtr context;
  Callback callback;
};

}  // namespace foundation
