#include "platform/device/report.h"

#include "platform/device/device.h"
#include "platform/window.h"

namespace platform {

DeviceInformation ReadDeviceInformation() {
  const DeviceFacts& facts = Device::Main().facts;
  return {.deviceType = EnumUtil::ToString(facts.type),
          .deviceModel = facts.model,
          .operatingSystem = facts.operatingSystem,
          .graphicsDeviceName = Window::Main().Graphics().name,
          .processorType = facts.processor,
          .processorFrequency = facts.processorMHz,
          .processorCount = facts.processorCount,
          .systemMemorySize = facts.memoryMB};
}

}  // namespace platform
