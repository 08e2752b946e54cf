#include "client/match/hud/settings_button.h"

#include "client/match/host/exit_match.h"
#include "client/match/input/hotkeys.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::match {

// The player may leave the match from the settings, which destroys this component. So the settings run independently of
// it.
void SettingsButton::Event_Show() {
  auto* menus = Finder::TryFind<IMenuFlows>();
  if (menus && showing.Ended()) showing = Execute(menus->RunSettingsFlow());
}

void SettingsButton::onUpdate() {
  if (!hotkey.empty() && HotkeyWasPressed(hotkey)) Event_Show();
}

DESCRIBE_RECORD(SettingsButton, void, MEMBER(hotkey, "hotkey"), OPERATION(Event_Show, "Event_Show"))

}  // namespace client::match
