/*
 * Combines the facts stored in the Device with graphics facts that the Window is asked for on each
 * call. A Device must exist, or Device::Main() throws.
 */
#include "platform/device/report.h"

#include "platform/device/device.h"
#include "platform/window/window.h"

namespace platform {

DeviceInformation ReadDeviceInformation() {
  const DeviceFacts& facts = Device::Main().facts;
  const GraphicsFacts graphics = Window::Main().Graphics();
  // This follows the platform setting, so a computer that runs as a phone reports Handheld.
  return {.deviceType = EnumUtil::ToString(facts.type),
          .deviceModel = facts.model,
          .operatingSystem = facts.operatingSystem,
          .graphicsDeviceName = graphics.name,
          .graphicsDeviceVersion = graphics.version,
          .graphicsMemorySize = graphics.memoryMB,
          .graphicsShaderLevel = graphics.shaderLevel,
          .processorType = facts.processor,
          .processorFrequency = facts.processorMHz,
          .processorCount = facts.processorCount,
          .systemMemorySize = facts.memoryMB};
}

}  // namespace platform
