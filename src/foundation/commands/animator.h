#pragma once

#include <string>

#include "foundation/foundation.h"

namespace foundation {

// An animation state machine: a component whose parameters decide what it plays.
class IAnimator {
 public:
  virtual ~IAnimator() = default;
  virtual void SetBool(const std::string& parameter, bool value) = 0;
};

}  // namespace foundation
