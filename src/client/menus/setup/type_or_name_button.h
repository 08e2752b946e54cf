#pragma once

#include <vector>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "platform/ui/event_handlers.h"
#include "platform/ui/text_input.h"
#include "runtime/component.h"

namespace client::menus {

// On the button that bears a seat's title. A click leads to the person's name. While keys or a gamepad have selected
// it, it goes on to the next kind of player instead, and the inputs for pages go both ways.
class PlayerSlotTypeOrNameButtonEvents final : public Component, public SelectHandler, public DeselectHandler {
 public:
  // With the actions of those inputs, and what tells of them.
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
