#pragma once

#include "foundation/analytics/device_information.h"
#include "platform/platform.h"

namespace platform {

// What the device and the window know of the machine. The memory and the versions of the graphics device aren't among
// it.
DeviceInformation ReadDeviceInformation();

}  // namespace platform
