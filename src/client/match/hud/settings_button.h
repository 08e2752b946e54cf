#pragma once

#include "client/match/input/hotkeys.h"
#include "foundation/commands/command_util.h"

namespace client::match {

class SettingsButton final : public Component {
 public:
  // An input that does the same as a click; none unless set.
  std::string hotkey;
  static inline Disabler HotkeyDisabler;

  // Has the menus show the settings, unless they do.
  void Event_Show();

  RECORD(SettingsButton);

 private:
  void onUpdate() override;

  RoutineHandle showing;
};

class SettingsHotkeyDisabler final : public InputDisabler {
 public:
  RECORD(SettingsHotkeyDisabler);

 private:
  Disabler* target() const override { return &SettingsButton::HotkeyDisabler; }
};

}  // namespace client::match
