/*
 * Looks up the stored identifier first, and otherwise picks one and stores it for later calls.
 */
#include "client/core/app/device_identifier.h"

#include "foundation/ids/guid.h"
#include "platform/device/device.h"

namespace client::core {

std::string DeviceUniqueIdentifier::ID() {
  constexpr std::string_view key = "DeviceID";
  Device& device = Device::Main();
  std::string id = device.preferences.Get<std::string>(key).value_or("");
  if (!id.empty()) return id;

  const PlatformKind kind = device.facts.platform;
  // On Android and Switch, `id` stays empty here, so a new GUID is used instead.
  if (kind != PlatformKind::Android && kind != PlatformKind::Switch) id = device.facts.identifier;
  if (id.empty()) id = Guid::New().ToString();
  device.preferences.Set(key, id);
  device.preferences.Save();
  return id;
}

}  // namespace client::core
