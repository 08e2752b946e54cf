#pragma once

#include <exception>
#include <functional>

#include "foundation/commands/command.h"

namespace foundation {

// Runs steps, and all that they hand out, and catches what any of them throws: that ends the whole. Then it calls
// `callback`, once, with the exception or with none.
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
