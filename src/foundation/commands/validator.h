#pragma once

#include <functional>

#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"

namespace foundation {

// Runs steps, and gets its status from a function, which is called each time the status is read. T is any kind of
// routine.
template <class T>
class Validator : public IFailable {
 public:
  using Validate = std::function<ErrorInfo(const std::shared_ptr<T>&)>;

  Validator(std::shared_ptr<T> command, Validate validate)
      : command(Required(std::move(command))), validate(std::move(validate)) {}
  ErrorInfo Status() const override { return validate(command); }

 protected:
  Steps<Wait> execute() override { return StepsOf(command); }

 private:
  std::shared_ptr<T> command;
  Validate validate;
};

}  // namespace foundation
