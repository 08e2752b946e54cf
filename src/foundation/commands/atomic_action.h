#pragma once

#include <functional>

#include "foundation/commands/command.h"

namespace foundation {

// Calls a function in its first step, and ends.
class AtomicAction : public Command {
 public:
  explicit AtomicAction(std::function<void()> action) : action(std::move(action)) {}
  // Returns a text for logs. For a lambda, it names the function that contains the lambda.
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override;

 private:
  std::function<void()> action;
};

}  // namespace foundation
