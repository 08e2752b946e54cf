#pragma once

#include <string>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "runtime/component.h"

namespace client::shell {

VORN_ENUM(MatchPattern, equals, greaterThan, lessThan, greaterThanOrEqual, lessThanThanOrEqual);

// Shows or hides `activeTarget` each time this component is enabled, depending on a number in the preferences. A
// missing preference counts as 0.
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
