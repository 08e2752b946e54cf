/*
 * Builds a text snapshot of the input from the components on the event system, without changing
 * any of them. It gives up early if the context manager, the global dispatcher or a composite
 * input module is missing.
 */
#include "client/ui/console/input_report.h"

#include <fmt/format.h>

#include <vector>

#include "client/core/scene/scene_objects.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "foundation/util/text.h"

namespace client::ui {
namespace {

std::string listOf(const std::vector<std::string>& items) { return items.empty() ? "none" : JoinString(items, ", "); }

// Asks for each button and axis that the detector knows whether `actions` has a match for this
// type of module. Without a detector the result is "none".
std::string actionsIn(const InputActions& actions, const std::string& moduleType) {
  std::vector<std::string> live;
  if (const auto* detector = FindOnEventSystem<InputDetector>())
    for (const auto* ids : {&detector->Buttons, &detector->Axes})
      for (const std::string& id : *ids)
        if (actions.Best(id, moduleType)) live.push_back(id);
  return listOf(live);
}

}  // namespace

std::string DescribeInput() {
  const auto* contexts = FindOnEventSystem<InputContextManager>();
  const auto* global = FindOnEventSystem<GlobalInputDispatcher>();
  // The event system is used only if a context manager was found on it. The cast gives null for
  // any other kind of module.
  const auto* module =
      contexts ? dynamic_cast<const CompositeInputModule*>(EventSystem::Current()->CurrentModule()) : nullptr;
  if (!module || !global) return "No input module is at work.";

  const InputContext& context = contexts->ActiveContext();
  std::vector<std::string> controls;
  for (const Selectable* control : context.AvailableSelectables()) controls.push_back(ToPath(control->Object()));
  const PointerData* mouse = module->PointerForIndex(PointerData::LeftButton);
  // Global actions are listed only if the active context lets them through.
  return fmt::format(
      "Input module: {}\nMouse over: {}\nSelectable: {}\nActions here: {}\nActions everywhere: {}",
      module->TypeIdentifier(), mouse && mouse->entered ? ToPath(*mouse->entered) : "nothing", listOf(controls),
      actionsIn(context.Actions, module->TypeIdentifier()),
      context.SuppressGlobalInput ? "suppressed" : actionsIn(global->Actions(), module->TypeIdentifier()));
}

}  // namespace client::ui
