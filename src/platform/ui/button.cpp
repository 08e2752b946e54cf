/*
 * Raises OnClick for a left click, a submit event or a call of Click(), provided that the button
 * is interactable at that moment.
 */
#include "platform/ui/button.h"

namespace platform {

void Button::Clicked(PointerData& pointer) {
  if (pointer.button == PointerData::Button::Left && IsInteractable()) OnClick.Raise();
}

void Button::Submitted(EventData& data) {
  if (!IsInteractable()) return;
  data.used = true;
  showPress();
  OnClick.Raise();
}

void Button::Click() {
  if (IsLive(*this) && IsInteractable()) OnClick.Raise();
}

DESCRIBE_RECORD(Button, Selectable, MEMBER(OnClick, "onClick"), OPERATION(Click, "Click"))

}  // namespace platform
