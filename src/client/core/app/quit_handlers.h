#pragma once

#include "client/core/core.h"
#include "foundation/commands/command.h"

// For components that have to know when the program ends. Those on active objects are found by the
// ExitApplicationControl; they needn't sign up.

namespace client::core {

class IApplicationQuitHandler {
 public:
  virtual ~IApplicationQuitHandler() = default;
  // The program ends after this frame.
  virtual void HandleApplicationQuit() = 0;
};

class IBlockingApplicationQuitHandler {
 public:
  virtual ~IBlockingApplicationQuitHandler() = default;
  // What has to be done first, or none: the program runs on until that has completed.
  virtual CommandPtr HandleBlockingApplicationQuit() = 0;
};

}  // namespace client::core
