#pragma once

#include "client/core/core.h"
#include "foundation/commands/command.h"

// Interfaces for components that need to know when the program ends. ExitApplicationControl finds them on all active
// objects, so they needn't be registered.

namespace client::core {

class IApplicationQuitHandler {
 public:
  virtual ~IApplicationQuitHandler() = default;
  // Called in the last frame of the program.
  virtual void HandleApplicationQuit() = 0;
};

class IBlockingApplicationQuitHandler {
 public:
  virtual ~IBlockingApplicationQuitHandler() = default;
  // Returns a command that must complete before the program ends, or nullptr.
  virtual CommandPtr HandleBlockingApplicationQuit() = 0;
};

}  // namespace client::core
