/*
 * Frees memory when the platform reports a shortage, and judges whether the device is weak. The
 * subscription made in onStart() starts cleanUp(), which lets listeners let go of what they hold,
 * runs a FreeMemoryCommand and then raises an event with the memory use before and after.
 */
#include "client/core/app/memory.h"

#include <memory>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/sound/audio_toolkit.h"
#include "runtime/log.h"

namespace client::core {
namespace {

std::uint64_t reportableMemoryUse() { return DebugBuild ? 0 : ReadMemoryUse().used; }

// If `figure` is 0, the system doesn't report it. This then returns false, so that an unknown device isn't treated as a
// weak one.
bool knownToBeBelow(int figure, int limit) { return figure > 0 && figure < limit; }

}  // namespace

bool MemoryWatchdog::IsMemoryMinSpecDevice() const {
  return forceMinSpec || knownToBeBelow(Device::Main().facts.memoryMB, 1200);
}

bool MemoryWatchdog::IsCpuMinSpecDevice() {
  const DeviceFacts& facts = Device::Main().facts;
  return knownToBeBelow(facts.processorMHz, 1500) && facts.processorCount <= 2;
}

void MemoryWatchdog::onStart() {
  lowMemory = Platform::Main().OnLowMemory.Listen([this] {
    // A warning that arrives during a cleanup is dropped, not queued.
    if (cleanup.Ended()) cleanup = Start(cleanUp());
  });
}

Steps<Wait> MemoryWatchdog::cleanUp() {
  const std::uint64_t before = reportableMemoryUse();
  // An exception from a listener is logged here, so that the command below still runs.
  CatchAndLog([&] { OnMemoryWarningResolution.Raise(); }, this);
  // Comes after the listeners, so that content they have just let go of can count as unused.
  co_yield std::make_shared<FreeMemoryCommand>();
  OnPostMemoryWarning.Raise({before, reportableMemoryUse()});
}

Steps<Wait> FreeMemoryCommand::execute() {
  if (AudioToolkit* audio = AudioToolkit::Find()) audio->UnloadClips();
  Finder::ClearCache();
  if (options == FreeMemoryOptions::UnloadUnusedResources) {
    co_yield NextFrame{};
    Content::Main().UnloadUnused();
  }
}

DESCRIBE_RECORD(MemoryWatchdog, void, MEMBER(forceMinSpec, "forceMinSpec"))

}  // namespace client::core
