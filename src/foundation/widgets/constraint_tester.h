#pragma once

#include <string>

#include "foundation/util/enum_names.h"
#include "foundation/widgets/constraint.h"
#include "runtime/component.h"

namespace foundation {

VORN_ENUM(ConstraintTestColor, Red, Blue, Green);

// A subject to try rules on: its "id" and "color" may be repaired, its "index" may not.
struct ConstraintSubjectTestData : IConstraintSubject {
  ConstraintSubjectTestData(int id, ConstraintTestColor color, int index) : id(id), color(color), index(index) {}

  int GetPropertyValue(const std::string& propertyName) const override;
  void SetPropertyValue(const std::string& propertyName, int newValue) override;
  std::vector<int> GetDomainForProperty(const std::string& propertyName) const override;

  int id;
  ConstraintTestColor color;
  int index;
};

// For whoever writes rules: when it starts, it tries them on four subjects, and logs which of them fail and whether
// they can be repaired.
class ConstraintTester : public runtime::Component {
 public:
  std::string rulesJson;

  RECORD(ConstraintTester);

 protected:
  void onStart() override;
};

}  // namespace foundation
