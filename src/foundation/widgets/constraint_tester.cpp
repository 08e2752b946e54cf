/*
 * Feeds the rule solver with a few fixed subjects and logs the outcome. The subjects translate
 * property names into their fields, which lets rules and solver work with plain numbers.
 */
#include "foundation/widgets/constraint_tester.h"

#include "foundation/json/json.h"
#include "runtime/log.h"

namespace foundation {

int ConstraintSubjectTestData::GetPropertyValue(const std::string& propertyName) const {
  if (propertyName == "id") return id;
  if (propertyName == "color") return static_cast<int>(color);
  if (propertyName == "index") return index;
  LogError("Unrecognized property {}", propertyName);
  return 0;
}

// Other names are ignored. This agrees with GetDomainForProperty(), which offers no values for
// them.
void ConstraintSubjectTestData::SetPropertyValue(const std::string& propertyName, int newValue) {
  if (propertyName == "id") id = newValue;
  if (propertyName == "color") color = static_cast<ConstraintTestColor>(newValue);
}

std::vector<int> ConstraintSubjectTestData::GetDomainForProperty(const std::string& propertyName) const {
  // A subject may start with an id outside of this list, such as 6. The solver can still restore
  // it after a failed trial, since SetPropertyValue() doesn't check the domain.
  if (propertyName == "id") return {1234, 3333, 6886, 9999};
  if (propertyName == "color") return {0, 1, 2};
  return {};
}

void ConstraintTester::onStart() {
  const ConstraintSubjects subjects{
      std::make_shared<ConstraintSubjectTestData>(6, ConstraintTestColor::Blue, 0),
      std::make_shared<ConstraintSubjectTestData>(6886, ConstraintTestColor::Red, 1),
      std::make_shared<ConstraintSubjectTestData>(6886, ConstraintTestColor::Green, 2),
      std::make_shared<ConstraintSubjectTestData>(9999, ConstraintTestColor::Green, 3),
  };
  const auto rules = JSON::Parse<ConstraintRules>(rulesJson);
  // Must come before Solve(), which changes the subjects. If no rule fails here, Solve() returns
  // false and no success is logged.
  for (const ConstraintRule* rule : ConstraintSolver::GetFailingRules(subjects, rules)) {
    LogInfo(rule->failedMessage);
    LogInfo("Rule failed: {}", rule->ToString());
  }
  if (ConstraintSolver::Solve(subjects, rules)) LogInfo("Solver has succeeded in solving, yay!");
}

DESCRIBE_RECORD(ConstraintTester, void, MEMBER(rulesJson, "rulesJson"))

}  // namespace foundation
