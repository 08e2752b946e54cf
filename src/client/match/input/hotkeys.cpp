#include "client/match/input/hotkeys.h"

#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"

namespace client::match {

bool HotkeyWasPressed(const std::string& inputId) {
  const auto* detector = BesideEventSystem<InputDetector>();
  const auto* contexts = BesideEventSystem<InputContextManager>();
  return detector && detector->ButtonWasPressed(inputId) && !IsTyping() && !InputIsBlocked() &&
         !(contexts && contexts->ActiveContext().SuppressGlobalInput);
}

}  // namespace client::match
