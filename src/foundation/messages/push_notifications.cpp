#include "foundation/messages/push_notifications.h"

#include "foundation/json/json.h"

namespace foundation {

// clang-format off
DESCRIBE_RECORD(PushNotificationDeviceData, void,
                MEMBER(endpointArn, "EndpointArn"),
                MEMBER(accountID, "accountID"),
                MEMBER(deviceType, "deviceType"),
                MEMBER(deviceID, "deviceID"))
// clang-format on

}  // namespace foundation
