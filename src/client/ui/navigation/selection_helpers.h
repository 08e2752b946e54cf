#pragma once

#include <string>

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Selects one of the controls on its object or below it, where that is allowed.
class SelectInHierarchy final : public Component {
 public:
  // Coming back selects the one that was selected there last.
  bool reuseLastSelected = false;
  SceneEvent<> onSelectionSucceeded, onSelectionFailed;

  void Event_SelectInHierarchy();
  // Only those count that can be used.
  void Event_SelectIndexInHierarchy(int index);
  void Event_ResetLastSelected() { lastSelected = nullptr; }

  RECORD(SelectInHierarchy);

 private:
  void onUpdate() override;
  void select(Selectable* control);

  Ref<Selectable> lastSelected;
};

// Beside a control that comes into view while keys or gamepads steer: it is selected, once it can be used.
class SetSelectedOnEnable final : public Component {
 public:
  RECORD(SetSelectedOnEnable);

 private:
  void onEnable() override { selecting = Start(select()); }
  void onDisable() override { selecting.Stop(); }
  Steps<Wait> select();

  RoutineHandle selecting;
};

// Beside a scroll view: when one of its controls is selected, it scrolls up or down until that can be seen.
class ScrollToSelection final : public Component {
 public:
  // So much is to show above and below the control.
  float margin = 16;

  RECORD(ScrollToSelection);

 private:
  void onLateUpdate() override;

  Ref<SceneObject> lastSelected;
};

// Beside a control: Tab leads from it to the next one that can be used in a direction, and with Shift the other way.
class TabNavigation final : public Component {
 public:
  MoveDirection desiredDirection = MoveDirection::Down;

  RECORD(TabNavigation);

 private:
  void onLateUpdate() override;

  // As of the frame before, or one key would lead through all fields at once.
  bool wasSelected = false;
};

// Tells when its object becomes the selected one, and when it no longer is.
class EventsForSelectionState final : public Component, public SelectHandler, public DeselectHandler {
 public:
  SceneEvent<> onSelect, onDeselect;

  void Selected(EventData&) override { onSelect.Raise(); }
  void Deselected(EventData&) override { onDeselect.Raise(); }

  RECORD(EventsForSelectionState);
};

// Tells when an input goes down and up, whatever the kind of input and the active context are. Not while somebody
// types.
class EventsForButtonPressInput final : public Component {
 public:
  std::string inputID = "Submit";
  // Only while its object is selected; losing the selection lets go.
  bool mustBeSelected = false;
  SceneEvent<bool> onInputPressedChange;

  RECORD(EventsForButtonPressInput);

 private:
  void onUpdate() override;

  bool pressed = false;
};

// Beside a text field: tells when Return ends the typing, and then empties the field.
class SubmitOnEnter final : public Component {
 public:
  SceneEvent<> SubmitAction;
  bool clearText = true;

  RECORD(SubmitOnEnter);

 private:
  void onEnable() override;
  void onDisable() override { listening.reset(); }

  Subscription listening;
};

}  // namespace client::ui
