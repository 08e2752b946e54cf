#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"

// Rules about the properties of objects, which are called subjects. The rules are read from JSON. If subjects break a
// rule, the solver tries to repair this by changing one property at a time.
namespace foundation {

// An object that is checked by ConstraintRules. Its properties are numbers.
class IConstraintSubject {
 public:
  virtual ~IConstraintSubject() = default;
  virtual int GetPropertyValue(const std::string& propertyName) const = 0;
  virtual void SetPropertyValue(const std::string& propertyName, int newValue) = 0;
  // Returns the values that the solver may give to a property; empty if it must not change.
  virtual std::vector<int> GetDomainForProperty(const std::string& propertyName) const = 0;
};
using ConstraintSubjects = std::vector<std::shared_ptr<IConstraintSubject>>;

struct ConstraintRule;

VORN_ENUM(OperandType, Variable, Child, Constant, Count);
VORN_ENUM(ConstraintOperator, Equals, NotEquals, LessThan, LessThanOrEqual, GreaterThan, GreaterThanOrEqual, And, Or,
          Implies);

// One side of a rule. `operandType` says which of the other members determines the value.
struct ConstraintOperand {
  OperandType operandType = OperandType::Variable;
  std::string variableName;                        // for OperandType::Variable: a property of the current subject
  std::shared_ptr<ConstraintRule> childRule;       // for Child: the value is 1 if this rule holds, else 0
  int constantValue = 0;                           // for Constant
  std::shared_ptr<ConstraintRule> countPredicate;  // for Count: the value is how many subjects fulfill this rule

  int GetValue(const ConstraintSubjects& allSubjects, const IConstraintSubject& currentSubject) const;
  std::string ToString() const;
  RECORD(ConstraintOperand);
};

// A condition that compares or combines two operands. Evaluate() throws std::logic_error if it needs an operand that is
// missing, or a `childRule` or `countPredicate` that isn't set.
struct ConstraintRule {
  std::optional<ConstraintOperand> l;
  ConstraintOperator op = ConstraintOperator::Equals;
  std::optional<ConstraintOperand> r;
  std::string failedMessage;

  bool Evaluate(const ConstraintSubjects& allSubjects, const IConstraintSubject& currentSubject) const;
  // The names of all properties that the rule reads.
  OrderedSet<std::string> GetMutableProperties() const;
  // Changes one property of a subject that breaks the rule, so that the subject fulfills it. Takes the first subject
  // for which this is possible, and returns whether there was one. The change may break the rule for other subjects, or
  // break other rules.
  bool AttemptSolve(const ConstraintSubjects& allSubjects) const;
  std::string ToString() const;
  RECORD(ConstraintRule);
};
using ConstraintRules = std::vector<ConstraintRule>;

struct ConstraintSolver {
  // Whether all rules hold for all subjects.
  static bool IsSolved(const ConstraintSubjects& subjects, const ConstraintRules& rules);
  // The rules that don't hold for some subject.
  static std::vector<const ConstraintRule*> GetFailingRules(const ConstraintSubjects& subjects,
                                                            const ConstraintRules& rules);
  // Goes through the rules once, and tries to satisfy each one that fails. Returns true as soon as a change has made
  // all rules hold. Otherwise returns false, even if no rule had failed; changes that satisfy a rule stay.
  static bool Solve(const ConstraintSubjects& subjects, const ConstraintRules& rules);
};

}  // namespace foundation
