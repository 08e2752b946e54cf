/*
 * Lets coroutines serve as routines, and answers questions about a Wait. A Steps<Wait> is wrapped
 * in a StepsRoutine, so a Wait holds a nested coroutine like any other routine. The queries look
 * at which alternative the variant holds, and Describe supplies its text for logs.
 */
#include "runtime/wait.h"

#include <fmt/format.h>

namespace runtime {
namespace {

class StepsRoutine : public Routine {
 public:
  explicit StepsRoutine(Steps<Wait> steps) : steps(std::move(steps)) {}

  bool Step() override { return steps.Step(); }
  // May be called only after a step has yielded, as there is no value before that.
  const Wait& Current() const override { return steps.Current(); }
  std::string ToString() const override { return "Steps"; }

 private:
  Steps<Wait> steps;
};

struct Describe {
  std::string operator()(const NextFrame&) const { return ""; }
  std::string operator()(const EndOfFrame&) const { return "EndOfFrame"; }
  std::string operator()(const Seconds& wait) const { return fmt::format("Seconds({})", wait.duration); }
  std::string operator()(const RealSeconds& wait) const { return fmt::format("RealSeconds({})", wait.duration); }
  std::string operator()(const Until&) const { return "Until"; }
  std::string operator()(const While&) const { return "While"; }
  std::string operator()(const RoutinePtr& nested) const { return nested ? nested->ToString() : ""; }
  std::string operator()(const RoutineHandle&) const { return "RoutineHandle"; }
};

}  // namespace

RoutinePtr AsRoutine(Steps<Wait> steps) { return std::make_shared<StepsRoutine>(std::move(steps)); }

Wait::Wait(Steps<Wait> nested) : kind(AsRoutine(std::move(nested))) {}

bool Wait::Conditional() const { return std::holds_alternative<Until>(kind) || std::holds_alternative<While>(kind); }

// True means that the routine may go on, so the result of While is negated: it holds the routine
// back as long as its condition is true. The condition is evaluated anew on each call.
bool Wait::ConditionHolds() const {
  if (const auto* until = std::get_if<Until>(&kind)) return until->condition();
  if (const auto* during = std::get_if<While>(&kind)) return !during->condition();
  return true;
}

std::string Wait::ToString() const { return std::visit(Describe{}, kind); }

}  // namespace runtime
