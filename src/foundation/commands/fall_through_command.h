#pragma once

#include "foundation/commands/failable.h"

namespace foundation {

// Ends at once, with the status that it was given.
class FallThroughCommand : public IFailable {
 public:
  explicit FallThroughCommand(ErrorInfo status) : status(std::move(status)) {}
  ErrorInfo Status() const override { return status; }

 protected:
  Steps<Wait> execute() override { co_return; }

 private:
  ErrorInfo status;
};

}  // namespace foundation
