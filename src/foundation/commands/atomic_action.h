#pragma once

#include <functional>

#include "foundation/commands/command.h"

namespace foundation {

// Does one thing, in its first step, and ends.
class AtomicAction : public Command {
 public:
  explicit AtomicAction(std::function<void()> action) : action(std::move(action)) {}
  // Names the function that the action was written in.
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override;

 private:
  std::function<void()> action;
};

}  // namespace foundation
