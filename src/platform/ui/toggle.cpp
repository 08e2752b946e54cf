/*
 * Switches toggles on and off; when one goes on, the others of its group go off. A group stores no
 * list of members, but searches all listed Selectables for toggles that refer to it. Clicks,
 * submits and SetAllOff() go through SetOn(), which applies the group's rule, while SetOnQuietly()
 * bypasses both the rule and the event.
 */
#include "platform/ui/toggle.h"

#include <algorithm>

namespace platform {

std::vector<Toggle*> ToggleGroup::Toggles() const {
  std::vector<Toggle*> members;
  for (Selectable* each : Listed<Selectable>::All())
    if (auto* toggle = dynamic_cast<Toggle*>(each); toggle && !toggle->Destroyed() && toggle->group.Get() == this)
      members.push_back(toggle);
  return members;
}

Toggle* ToggleGroup::Active() const {
  const std::vector<Toggle*> toggles = Toggles();
  const auto found = std::ranges::find_if(toggles, &Toggle::IsOn);
  return found == toggles.end() ? nullptr : *found;
}

void ToggleGroup::SetAllOff() {
  // Without this, SetOn(false) would refuse to turn off the last toggle that is on.
  const bool usual = std::exchange(allowSwitchOff, true);
  for (Toggle* toggle : Toggles()) toggle->SetOn(false);
  allowSwitchOff = usual;
}

void Toggle::SetOn(bool wanted) {
  if (wanted == on) return;
  // If one of three toggles is on and is clicked, it stays on and no event is raised.
  if (!wanted && group && !group->allowSwitchOff) {
    const std::vector<Toggle*> all = group->Toggles();
    if (std::ranges::none_of(all, [this](const Toggle* other) { return other != this && other->on; })) return;
  }
  // This comes before the others are turned off, because each of them may only go off if it finds
  // another one on.
  on = wanted;
  show();
  // The other toggles are turned off before OnChanged is raised for this one.
  if (on && group)
    for (Toggle* other : group->Toggles())
      if (other != this) other->SetOn(false);
  OnChanged.Raise(on);
}

void Toggle::SetOnQuietly(bool wanted) {
  on = wanted;
  show();
}

void Toggle::show() {
  if (mark) mark->SetActive(on);
}

void Toggle::onStart() { show(); }

void Toggle::Clicked(PointerData& pointer) {
  if (pointer.button == PointerData::Button::Left && IsInteractable()) SetOn(!on);
}

void Toggle::Submitted(EventData& data) {
  if (!IsInteractable()) return;
  data.used = true;
  showPress();
  SetOn(!on);
}

DESCRIBE_RECORD(ToggleGroup, void, MEMBER(allowSwitchOff, "allowSwitchOff"), OPERATION(SetAllOff, "SetAllOff"))
DESCRIBE_RECORD(Toggle, Selectable, MEMBER(mark, "mark"), MEMBER(group, "group"), PROPERTY(IsOn, SetOnQuietly, "isOn"),
                MEMBER(OnChanged, "onChanged"), OPERATION(SetOn, "SetOn"), OPERATION(Flip, "Flip"))

}  // namespace platform
