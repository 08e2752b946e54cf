#pragma once

#include <string>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "runtime/component.h"

namespace client::shell {

VORN_ENUM(MatchPattern, equals, greaterThan, lessThan, greaterThanOrEqual, lessThanThanOrEqual);

// Each time it is enabled, it shows or hides an object by a number in the preferences. One that isn't there is 0.
class ActivateWithIntPrefDefinition final : public Component {
 public:
  std::string prefKey;
  MatchPattern matchPattern = MatchPattern::equals;
  int matchValue = 0;
  Ref<SceneObject> activeTarget;

  RECORD(ActivateWithIntPrefDefinition);

 private:
  void onEnable() override;
  bool matches(int value) const;
};

}  // namespace client::shell
