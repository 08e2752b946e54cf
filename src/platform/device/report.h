#pragma once

#include "foundation/analytics/device_information.h"
#include "platform/platform.h"

namespace platform {

// What the device and the window know of the machine.
DeviceInformation ReadDeviceInformation();

}  // namespace platform
