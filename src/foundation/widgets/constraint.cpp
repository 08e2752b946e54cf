/*
 * Evaluates rules as trees: a rule gets the values of its two operands, and an operand may in turn
 * evaluate a nested rule, for the current subject or for each subject in a count. The solver
 * builds on this evaluation. It finds a rule that fails, writes trial values into the shared
 * subjects and evaluates again, so the subjects themselves are the working state and keep a change
 * that satisfied a rule.
 */
#include "foundation/widgets/constraint.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace foundation {
namespace {

// Works for a std::optional as well as a std::shared_ptr, because both can be tested and
// dereferenced. The result refers into `part`, which must outlive it.
template <class Part>
const auto& required(const Part& part) {
  if (!part) throw std::logic_error("A constraint lacks an operand or a rule");
  return *part;
}

void addAll(OrderedSet<std::string>& names, const OrderedSet<std::string>& more) {
  for (const std::string& name : more) names.insert(name);
}

// Calls GetMutableProperties() for nested rules, which calls this function again, so names are
// gathered from the whole tree. A constant contributes none.
OrderedSet<std::string> propertiesOf(const ConstraintOperand& operand) {
  switch (operand.operandType) {
    case OperandType::Variable:
      return {operand.variableName};
    case OperandType::Child:
      return required(operand.childRule).GetMutableProperties();
    case OperandType::Count:
      return required(operand.countPredicate).GetMutableProperties();
    case OperandType::Constant:
      break;
  }
  return {};
}

}  // namespace

// The quoted names are the keys of the data. They differ from the members for `l`, `op` and `r`,
// so renaming a member is possible as long as its key stays.
DESCRIBE_RECORD(ConstraintOperand, void, MEMBER(operandType, "operandType"), MEMBER(variableName, "variableName"),
                MEMBER(childRule, "childRule"), MEMBER(constantValue, "constantValue"),
                MEMBER(countPredicate, "countPredicate"))
DESCRIBE_RECORD(ConstraintRule, void, MEMBER(l, "leftOperand"), MEMBER(op, "operator"), MEMBER(r, "rightOperand"),
                MEMBER(failedMessage, "failedMessage"))

int ConstraintOperand::GetValue(const ConstraintSubjects& allSubjects, const IConstraintSubject& currentSubject) const {
  switch (operandType) {
    case OperandType::Variable:
      return currentSubject.GetPropertyValue(variableName);
    case OperandType::Child:
      return required(childRule).Evaluate(allSubjects, currentSubject);
    case OperandType::Constant:
      return constantValue;
    case OperandType::Count:
      // The predicate sees the counted subject as its current one, not `currentSubject`. If 2 of 4
      // subjects fulfill it, the value is 2.
      return static_cast<int>(std::ranges::count_if(
          allSubjects, [&](const auto& subject) { return required(countPredicate).Evaluate(allSubjects, *subject); }));
  }
  return 0;
}

std::string ConstraintOperand::ToString() const {
  switch (operandType) {
    case OperandType::Variable:
      return variableName;
    case OperandType::Child:
      return "(" + required(childRule).ToString() + ")";
    case OperandType::Constant:
      return std::to_string(constantValue);
    case OperandType::Count:
      return "Count of (" + required(countPredicate).ToString() + ")";
  }
  return "";
}

bool ConstraintRule::Evaluate(const ConstraintSubjects& allSubjects, const IConstraintSubject& currentSubject) const {
  const int left = required(l).GetValue(allSubjects, currentSubject);
  // Evaluated on demand, so And, Or and Implies can be decided by the left side alone. For
  // example, And with 0 on the left doesn't touch the right operand, and doesn't throw if that is
  // missing.
  const auto right = [&] { return required(r).GetValue(allSubjects, currentSubject); };
  switch (op) {
    case ConstraintOperator::Equals:
      return left == right();
    case ConstraintOperator::NotEquals:
      return left != right();
    case ConstraintOperator::LessThan:
      return left < right();
    case ConstraintOperator::LessThanOrEqual:
      return left <= right();
    case ConstraintOperator::GreaterThan:
      return left > right();
    case ConstraintOperator::GreaterThanOrEqual:
      return left >= right();
    // For And, Or and the right side of Implies, only 1 is true, so a count of 2 is false. On the left side of Implies,
    // any value but 0 is true.
    case ConstraintOperator::And:
      return left == 1 && right() == 1;
    case ConstraintOperator::Or:
      return left == 1 || right() == 1;
    case ConstraintOperator::Implies:
      return left == 0 || right() == 1;
  }
  return false;
}

OrderedSet<std::string> ConstraintRule::GetMutableProperties() const {
  OrderedSet<std::string> names = propertiesOf(required(l));
  addAll(names, propertiesOf(required(r)));
  return names;
}

bool ConstraintRule::AttemptSolve(const ConstraintSubjects& allSubjects) const {
  // Collected before the first trial, while the subjects are unchanged. The pointers are shared,
  // so trials change the caller's subjects.
  ConstraintSubjects failing;
  std::ranges::copy_if(allSubjects, std::back_inserter(failing),
                       [&](const auto& subject) { return !Evaluate(allSubjects, *subject); });
  const OrderedSet<std::string> properties = GetMutableProperties();
  for (const auto& subject : failing) {
    for (const std::string& property : properties) {
      const int before = subject->GetPropertyValue(property);
      for (int value : subject->GetDomainForProperty(property)) {
        if (value == before) continue;
        subject->SetPropertyValue(property, value);
        // Checked with all subjects, because a count may depend on the changed property. With the
        // domain {0, 1, 2} and the value 1, this tries 0, then 2. Restoring the old value after a
        // failed trial ensures that at most one property ends up changed.
        if (Evaluate(allSubjects, *subject)) return true;
        subject->SetPropertyValue(property, before);
      }
    }
  }
  return false;
}

std::string ConstraintRule::ToString() const {
  return required(l).ToString() + " " + LowerCase(EnumUtil::ToString(op)) + " " + required(r).ToString();
}

// The pointers refer to elements of `rules`, so that vector must outlive the result unchanged. A
// rule is listed once, however many subjects break it. Without subjects, no rule fails.
std::vector<const ConstraintRule*> ConstraintSolver::GetFailingRules(const ConstraintSubjects& subjects,
                                                                     const ConstraintRules& rules) {
  std::vector<const ConstraintRule*> failing;
  for (const ConstraintRule& rule : rules) {
    const auto holds = [&](const auto& subject) { return rule.Evaluate(subjects, *subject); };
    if (!std::ranges::all_of(subjects, holds)) failing.push_back(&rule);
  }
  return failing;
}

bool ConstraintSolver::IsSolved(const ConstraintSubjects& subjects, const ConstraintRules& rules) {
  return GetFailingRules(subjects, rules).empty();
}

bool ConstraintSolver::Solve(const ConstraintSubjects& subjects, const ConstraintRules& rules) {
  for (const ConstraintRule& rule : rules) {
    for (const auto& subject : subjects) {
      // Evaluated anew for each subject, because an earlier repair may have changed the outcome.
      // If two subjects break a rule, the first pass may repair one and the next pass the other.
      // AttemptSolve() chooses the subject itself, so it may repair another one than `subject`.
      if (rule.Evaluate(subjects, *subject)) continue;
      if (rule.AttemptSolve(subjects) && IsSolved(subjects, rules)) return true;
    }
  }
  return false;
}

}  // namespace foundation
