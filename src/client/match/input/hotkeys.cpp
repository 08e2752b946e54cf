/*
 * Answers whether a hotkey counts now, from the input detector, the active input context and
 * whether the user types.
 */
#include "client/match/input/hotkeys.h"

#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"

namespace client::match {

bool HotkeysReachTable() {
  const auto* contexts = FindOnEventSystem<InputContextManager>();
  // Without a context manager, only typing blocks hotkeys.
  return !IsTyping() && !(contexts && contexts->ActiveContext().SuppressGlobalInput);
}

bool HotkeyWasPressed(const std::string& inputId) {
  const auto* detector = FindOnEventSystem<InputDetector>();
  return detector && detector->ButtonWasPressed(inputId) && HotkeysReachTable();
}

}  // namespace client::match
