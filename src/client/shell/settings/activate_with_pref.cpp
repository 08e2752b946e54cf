/*
 * Compares a stored whole number with a fixed one and switches a scene object on or off by the
 * result. The preference is read only when the component is enabled, so a later change shows at
 * the next enabling.
 */
#include "client/shell/settings/activate_with_pref.h"

#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::shell {

void ActivateWithIntPrefDefinition::onEnable() {
  if (activeTarget) activeTarget->SetActive(matches(Device::Main().preferences.Get<int>(prefKey).value_or(0)));
}

bool ActivateWithIntPrefDefinition::matches(int value) const {
  // A pattern that matches none of the cases ends in false, which switches the target off.
  switch (matchPattern) {
    case MatchPattern::equals:
      return value == matchValue;
    case MatchPattern::greaterThan:
      return value > matchValue;
    case MatchPattern::lessThan:
      return value < matchValue;
    case MatchPattern::greaterThanOrEqual:
      return value >= matchValue;
    case MatchPattern::lessThanThanOrEqual:
      return value <= matchValue;
  }
  return false;
}

DESCRIBE_RECORD(ActivateWithIntPrefDefinition, void, MEMBER(prefKey, "prefKey"), MEMBER(matchPattern, "matchPattern"),
                MEMBER(matchValue, "matchValue"), MEMBER(activeTarget, "activeTarget"))

}  // namespace client::shell
