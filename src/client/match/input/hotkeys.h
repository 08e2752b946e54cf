#pragma once

#include <string>

#include "client/match/input/disabler.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

// Whether a key or a gamepad's button with this meaning (content/ui/input.json) asks for something of the table,
// whatever is selected. Not while that is disabled, somebody types, or input is blocked.
bool HotkeyWasPressed(const std::string& inputId, const Disabler& disabler);

// Has something be disabled: while this is enabled, or as an event says.
class InputDisabler : public Component {
 public:
  bool disableKeysOnEnable = false;

  void Event_UpdateHotkeysEnabled(bool enabled);

  RECORD(InputDisabler);

 private:
  // None outside of a match.
  virtual Disabler* target() const = 0;
  void onEnable() override { Event_UpdateHotkeysEnabled(!disableKeysOnEnable); }
  void onDisable() override { Event_UpdateHotkeysEnabled(true); }
};

}  // namespace client::match
