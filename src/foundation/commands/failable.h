#pragma once

#include "foundation/commands/command.h"
#include "foundation/commands/error_info.h"

namespace foundation {

// A command with a status, which says whether it succeeded.
class IFailable : public Command {
 public:
  // The status is only valid once the command has completed.
  virtual ErrorInfo Status() const = 0;
};
using FailablePtr = std::shared_ptr<IFailable>;

// Returns the status of any steps, or success if they have none.
inline ErrorInfo StatusOf(const RoutinePtr& steps) {
  const auto failable = std::dynamic_pointer_cast<IFailable>(steps);
  return failable ? failable->Status() : ErrorInfo::NONE;
}

}  // namespace foundation
