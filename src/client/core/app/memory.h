#pragma once

#include <cstdint>

#include "client/core/core.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::core {

// The service that answers the system's call for memory, with one cleanup at a time.
class MemoryWatchdog final : public Component {
 public:
  // In bytes. Both are 0 in a build for developers, whose figures would mislead.
  struct MemoryCleanupEvent {
    std::uint64_t MemoryBefore = 0;
    std::uint64_t MemoryAfter = 0;
  };

  bool forceMinSpec = false;

  // The time to let go of what can be made again.
  Event<> OnMemoryWarningResolution;
  Event<MemoryCleanupEvent> OnPostMemoryWarning;

  // Whether the device is among the weakest that the game runs on.
  bool IsMemoryMinSpecDevice() const;
  static bool IsCpuMinSpecDevice();

  RECORD(MemoryWatchdog);

 private:
  void onStart() override;
  void onDestroy() override { lowMemory.reset(); }
  Steps<Wait> cleanUp();

  Subscription lowMemory;
  RoutineHandle cleanup;
};

enum class FreeMemoryOptions { None, UnloadUnusedResources };

// Lets go of sounds and of remembered services. Unloading the content that nobody holds
// takes a frame: only then is freed what was destroyed in this one.
class FreeMemoryCommand final : public Command {
 public:
  explicit FreeMemoryCommand(FreeMemoryOptions options = FreeMemoryOptions::UnloadUnusedResources) : options(options) {}

 private:
  Steps<Wait> execute() override;

  const FreeMemoryOptions options;
};

}  // namespace client::core
