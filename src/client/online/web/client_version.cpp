/*
 * Keeps one instance for the whole process, created on first use, whose current fields go into the
 * headers at each call.
 */
#include "client/online/web/client_version.h"

#include "platform/device/device.h"

namespace client::online {

ClientVersion& ClientVersion::Main() {
  static ClientVersion version;
  return version;
}

HttpHeaders ClientVersion::DefaultHeaders() const {
  return {{"X-Client-Platform", EnumUtil::ToString(Device::Main().facts.platform)},
          {"X-Client-Version", Version},
          {"X-Client", Client}};
}

}  // namespace client::online
