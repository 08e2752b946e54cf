#pragma once

#include "foundation/analytics/device_information.h"
#include "platform/platform.h"

namespace platform {

// Returns what the device and the window know about the machine, for reports.
DeviceInformation ReadDeviceInformation();

}  // namespace platform
