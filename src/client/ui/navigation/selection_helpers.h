#pragma once

#include <string>

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Its functions select a control on or below its object, if IsSelectionAllowed() returns true for it.
class SelectInHierarchy final : public Component {
 public:
  // Makes Event_SelectInHierarchy() select the control that was selected last.
  bool reuseLastSelected = false;
  SceneEvent<> onSelectionSucceeded, onSelectionFailed;

  void Event_SelectInHierarchy();
  // Selects the control with this index among those that can be used.
  void Event_SelectIndexInHierarchy(int index);
  void Event_ResetLastSelected() { lastSelected = nullptr; }

  RECORD(SelectInHierarchy);

 private:
  void onUpdate() override;
  void select(Selectable* control);

  Ref<Selectable> lastSelected;
};

// When this component is enabled, selects the control on its object as soon as that can be used. While the person uses
// a pointer, this works only for text fields.
class SetSelectedOnEnable final : public Component {
 public:
  RECORD(SetSelectedOnEnable);

 private:
  void onEnable() override { selecting = Start(select()); }
  void onDisable() override { selecting.Stop(); }
  Steps<Wait> select();

  RoutineHandle selecting;
};

// For a scroll view on the same object: when one of its controls is selected, it scrolls up or down until the control
// is visible.
class ScrollToSelection final : public Component {
 public:
  // How much stays visible above and below the control.
  float margin = 16;

  RECORD(ScrollToSelection);

 private:
  void onLateUpdate() override;

  Ref<SceneObject> lastSelected;
};

// While the control on its object is selected, Tab selects the next control in `desiredDirection`. Shift+Tab selects
// the next control in the opposite direction. Controls that can't be used are skipped.
class TabNavigation final : public Component {
 public:
  MoveDirection desiredDirection = MoveDirection::Down;

  RECORD(TabNavigation);

 private:
  void onLateUpdate() override;

  // Whether the control was selected in the previous frame. Without this check, one press of Tab would lead through all
  // fields at once.
  bool wasSelected = false;
};

// Raises events when its object is selected and deselected.
class EventsForSelectionState final : public Component, public SelectHandler, public DeselectHandler {
 public:
  SceneEvent<> onSelect, onDeselect;

  void Selected(EventData&) override { onSelect.Raise(); }
  void Deselected(EventData&) override { onDeselect.Raise(); }

  RECORD(EventsForSelectionState);
};

// Raises an event when an input is pressed and released, whatever input module and context are active. While a person
// types, it counts as released.
class EventsForButtonPressInput final : public Component {
 public:
  std::string inputID = "Submit";
  // If this is true, the input only counts as pressed while the object with this component is selected.
  bool mustBeSelected = false;
  SceneEvent<bool> onInputPressedChange;

  RECORD(EventsForButtonPressInput);

 private:
  void onUpdate() override;

  bool pressed = false;
};

// Raises an event when Return is pressed in the text field on its object, and then empties the field.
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
