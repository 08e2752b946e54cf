#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"

// Rules over the properties of some subjects, as data: they are read from JSON, checked, and repaired by changing one
// property at a time.
namespace foundation {

// What the rules look at: something with properties that are numbers.
class IConstraintSubject {
 public:
  virtual ~IConstraintSubject() = default;
  virtual int GetPropertyValue(const std::string& propertyName) const = 0;
  virtual void SetPropertyValue(const std::string& propertyName, int newValue) = 0;
  // The values that a repair may give to a property; none when it must stay as it is.
  virtual std::vector<int> GetDomainForProperty(const std::string& propertyName) const = 0;
};
using ConstraintSubjects = std::vector<std::shared_ptr<IConstraintSubject>>;

struct ConstraintRule;

VORN_ENUM(OperandType, Variable, Child, Constant, Count);
VORN_ENUM(ConstraintOperator, Equals, NotEquals, LessThan, LessThanOrEqual, GreaterThan, GreaterThanOrEqual, And, Or,
          Implies);

struct ConstraintOperand {
  OperandType operandType = OperandType::Variable;
  std::string variableName;                        // Variable: a property of the current subject
  std::shared_ptr<ConstraintRule> childRule;       // Child: 1 when the rule holds, else 0
  int constantValue = 0;                           // Constant
  std::shared_ptr<ConstraintRule> countPredicate;  // Count: how many of all subjects the rule holds for

  int GetValue(const ConstraintSubjects& allSubjects, const IConstraintSubject& currentSubject) const;
  std::string ToString() const;
  RECORD(ConstraintOperand);
};

// Two operands, which must be there, and how they have to stand to each other. What a rule needs and doesn't have
// throws std::logic_error when it is evaluated.
struct ConstraintRule {
  std::optional<ConstraintOperand> l;
  ConstraintOperator op = ConstraintOperator::Equals;
  std::optional<ConstraintOperand> r;
  std::string failedMessage;

  bool Evaluate(const ConstraintSubjects& allSubjects, const IConstraintSubject& currentSubject) const;
  // The names of all properties that the rule reads.
  OrderedSet<std::string> GetMutableProperties() const;
  // Makes the rule hold for one more subject: the first for which the change of a single property does it. Answers
  // whether there was one. The change may break the rule for others, or other rules.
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
  // Repairs what fails, in one pass that takes nothing back. Answers whether a repair has led to a solution: false,
  // too, when there was nothing to repair.
  static bool Solve(const ConstraintSubjects& subjects, const ConstraintRules& rules);
};

}  // namespace foundation
