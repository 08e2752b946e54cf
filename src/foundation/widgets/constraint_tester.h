#pragma once

#include <string>

#include "foundation/util/enum_names.h"
#include "foundation/widgets/constraint.h"
#include "runtime/component.h"

namespace foundation {

VORN_ENUM(ConstraintTestColor, Red, Blue, Green);

// An object for testing ConstraintRules. The solver may change its "id" and "color", but not its "index".
struct ConstraintSubjectTestData : IConstraintSubject {
  ConstraintSubjectTestData(int id, ConstraintTestColor color, int index) : id(id), color(color), index(index) {}

  int GetPropertyValue(const std::string& propertyName) const override;
  void SetPropertyValue(const std::string& propertyName, int newValue) override;
  std::vector<int> GetDomainForProperty(const std::string& propertyName) const override;

  int id;
  ConstraintTestColor color;
  int index;
};

// Helps people who write rules. When it starts, it checks the rules in `rulesJson` on four built-in test objects. It
// logs which rules fail. If the solver can satisfy all of them, it logs this, too.
class ConstraintTester : public runtime::Component {
 public:
  std::string rulesJson;

  RECORD(ConstraintTester);

 protected:
  void onStart() override;
};

}  // namespace foundation
