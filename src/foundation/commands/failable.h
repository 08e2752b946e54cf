#pragma once

#include "foundation/commands/command.h"
#include "foundation/commands/error_info.h"

namespace foundation {

// A command that tells how it ended.
class IFailable : public Command {
 public:
  // Means something once the command has completed.
  virtual ErrorInfo Status() const = 0;
};
using FailablePtr = std::shared_ptr<IFailable>;

// How other steps ended: what they tell, or success if they have no status.
inline ErrorInfo StatusOf(const RoutinePtr& steps) {
  const auto failable = std::dynamic_pointer_cast<IFailable>(steps);
  return failable ? failable->Status() : ErrorInfo::NONE;
}

}  // namespace foundation
