/*
 * Hands an address from a scene file to the system, through an operation that is registered by
 * name.
 */
#include "client/shell/service/open_url_button.h"

#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::shell {

void OpenURLButton::OpenMoreInfoUrl(std::string url) {
  if (!url.empty()) Device::Main().OpenAddress(url);
}

DESCRIBE_RECORD(OpenURLButton, void, OPERATION(OpenMoreInfoUrl, "OpenMoreInfoUrl"))

}  // namespace client::shell
