#pragma once

#include <vector>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "platform/ui/event_handlers.h"
#include "platform/ui/text_input.h"
#include "runtime/component.h"

namespace client::menus {

// Part of the button that shows a seat's title. With a mouse or by touch, a click on the button moves the focus to the
// text field for the player's name. With keys or a gamepad, the user first selects the button. Then pressing it changes
// the seat to the next type of player, for example from a person to a computer. Page Up and Page Down, or the gamepad's
// shoulder buttons, change to the previous or the next type.
class PlayerSlotTypeOrNameButtonEvents final : public Component, public SelectHandler, public DeselectHandler {
 public:
  // Objects that react to Page Up, Page Down and the shoulder buttons. While a gamepad is in use, they also show which
  // of its buttons to press. Active while the button is selected and the type can be changed.
  std::vector<Ref<SceneObject>> cues;
  Ref<TextInput> nameField;

  void Selected(EventData&) override;
  void Deselected(EventData&) override { showCues(false); }
  void Event_Clicked();
  void Event_ChangeType(float direction);

  RECORD(PlayerSlotTypeOrNameButtonEvents);

 private:
  void onDisable() override { showCues(false); }
  void showCues(bool on) const;
  bool mayChangeType() const;
};

}  // namespace client::menus
