#pragma once

#include "client/match/match.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

class SettingsButton final : public Component {
 public:
  // Has the menus show the settings, unless they do.
  void Event_Show();

  RECORD(SettingsButton);

 private:
  RoutineHandle showing;
};

}  // namespace client::match
