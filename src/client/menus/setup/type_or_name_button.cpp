/*
 * Decides what pressing a seat's title does, and shows the cues for changing the type while that
 * is possible. Selecting the button turns the cues on if the type isn't locked; deselecting or
 * disabling it turns them off. Changes of type go through the ConfigureGamePlayerSlot above it in
 * the scene.
 */
#include "client/menus/setup/type_or_name_button.h"

#include "client/core/scene/or_throw.h"
#include "client/menus/setup/setup_widgets.h"
#include "client/ui/navigation/input_context.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

void PlayerSlotTypeOrNameButtonEvents::Selected(EventData&) { showCues(mayChangeType()); }

bool PlayerSlotTypeOrNameButtonEvents::mayChangeType() const {
  const auto& slot = OrThrow(Object().FindAbove<ConfigureGamePlayerSlot>());
  return slot.Model() && !slot.Model()->Seats().at(slot.seat).playerTypeLocked;
}

void PlayerSlotTypeOrNameButtonEvents::showCues(bool on) const {
  for (const Ref<SceneObject>& cue : cues)
    if (cue) cue->SetActive(on);
}

void PlayerSlotTypeOrNameButtonEvents::Event_Clicked() {
  const Selectable* const selected = SelectedControl();
  const bool isSelected = selected && &selected->Object() == &Object();
  // A selected button whose type is locked falls through to the name field, if that is visible.
  if (isSelected && mayChangeType()) {
    Event_ChangeType(1);
  } else if (nameField->Object().ActiveInHierarchy()) {
    nameField->Focus();
  }
}

void PlayerSlotTypeOrNameButtonEvents::Event_ChangeType(float direction) {
  // Reduces the input to one step, whatever its strength. Zero counts as backwards.
  OrThrow(Object().FindAbove<ConfigureGamePlayerSlot>()).Event_ChangePlayerType(direction > 0 ? 1 : -1);
}

DESCRIBE_RECORD(PlayerSlotTypeOrNameButtonEvents, void, MEMBER(cues, "cues"), MEMBER(nameField, "nameField"),
                OPERATION(Event_Clicked, "Event_Clicked"), OPERATION(Event_ChangeType, "Event_ChangeType"))

}  // namespace client::menus
