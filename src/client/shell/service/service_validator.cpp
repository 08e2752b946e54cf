#include "client/shell/service/service_validator.h"

#include <algorithm>

#include "client/core/settings/configuration.h"
#include "platform/scene/scene_json.h"

namespace client::shell {

void ServiceValidator::onAwake() {
  Valid = std::ranges::none_of(services, [](const std::string& key) {
    return PrefsManager::GetConfig<ConfigDefinition<std::string>>(key).Get().empty();
  });
}

DESCRIBE_RECORD(ServiceValidator, void, MEMBER(services, "services"))

}  // namespace client::shell
