#include "client/match/input/hotkeys.h"

#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "platform/scene/scene_json.h"

namespace client::match {

bool HotkeyWasPressed(const std::string& inputId, const Disabler& disabler) {
  const auto* detector = BesideEventSystem<InputDetector>();
  return detector && detector->ButtonWasPressed(inputId) && !disabler.IsDisabled() && !IsTyping() && !InputIsBlocked();
}

void InputDisabler::Event_UpdateHotkeysEnabled(bool enabled) {
  if (Disabler* disabler = target()) disabler->Set(Object(), !enabled);
}

DESCRIBE_RECORD(InputDisabler, void, MEMBER(disableKeysOnEnable, "disableKeysOnEnable"),
                OPERATION(Event_UpdateHotkeysEnabled, "Event_UpdateHotkeysEnabled"))

}  // namespace client::match
