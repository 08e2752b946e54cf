#pragma once

#include <string>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

namespace foundation {

// A device that is registered for push notifications.
struct PushNotificationDeviceData {
  std::string endpointArn;  // where the notification service reaches the device
  AccountID accountID;
  std::string deviceType;
  std::string deviceID;

  RECORD(PushNotificationDeviceData);
};

}  // namespace foundation
