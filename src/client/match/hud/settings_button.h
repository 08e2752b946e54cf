#pragma once

#include "client/match/match.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

class SettingsButton final : public Component {
 public:
  // An input that does the same as a click; none unless set.
  std::string hotkey;

  // Has the menus show the settings, unless they do.
  void Event_Show();

  RECORD(SettingsButton);

 private:
  void onUpdate() override;

  RoutineHandle showing;
};

}  // namespace client::match
