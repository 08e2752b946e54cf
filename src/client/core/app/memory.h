#pragma once

#include <cstdint>

#include "client/core/core.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::core {

// The service that frees memory when the system runs low on it. Only one cleanup runs at a time.
class MemoryWatchdog final : public Component {
 public:
  // The memory in use, in bytes. Both values are 0 in debug builds, whose figures would be misleading.
  struct MemoryCleanupEvent {
    std::uint64_t MemoryBefore = 0;
    std::uint64_t MemoryAfter = 0;
  };

  bool forceMinSpec = false;

  // Raised when listeners should free whatever they can load or create again.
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

// Unloads sounds and clears the Finder's cache. With UnloadUnusedResources, it also unloads unused content, one frame
// later: objects that were destroyed in this frame use their content until then.
class FreeMemoryCommand final : public Command {
 public:
  explicit FreeMemoryCommand(FreeMemoryOptions options = FreeMemoryOptions::UnloadUnusedResources) : options(options) {}

 private:
  Steps<Wait> execute() override;

  const FreeMemoryOptions options;
};

}  // namespace client::core
