/*
 * Decides once, on awaking, whether enough services have an address. With both lists empty the
 * component is valid, since all_of() holds for an empty range, while any_of() doesn't.
 */
#include "client/shell/service/service_validator.h"

#include <algorithm>

#include "client/core/settings/configuration.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace client::shell {

void ServiceValidator::onAwake() {
  const auto isSetUp = [](const std::string& key) {
    return !PrefsManager::GetConfig<ConfigDefinition<std::string>>(key).Get().empty();
  };
  Valid = std::ranges::all_of(services, isSetUp) || std::ranges::any_of(instead, isSetUp);
}

std::string ServiceValidator::DisabledTooltip() const { return L::LT("why.service"); }

DESCRIBE_RECORD(ServiceValidator, void, MEMBER(services, "services"), MEMBER(instead, "instead"))

}  // namespace client::shell
