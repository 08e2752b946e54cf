#pragma once

#include "client/match/match.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

class SettingsButton final : public Component {
 public:
  // The id of an input that does the same as a click. May be empty.
  std::string hotkey;

  // Opens the settings, unless they are open.
  void Event_Show();

  RECORD(SettingsButton);

 private:
  void onUpdate() override;

  RoutineHandle showing;
};

}  // namespace client::match
