/*
 * Moves the selection between controls and reacts when it changes. Most of the work is polled:
 * components compare the event system's selection with what they remembered from an earlier frame,
 * and act on the difference. Requests to select a control go through SelectIfAllowed(), which can
 * refuse them. The rest turns button presses and submitted text into scene events.
 */
#include "client/ui/navigation/selection_helpers.h"

#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/input_detector.h"
#include "platform/app.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"

namespace client::ui {
namespace {

bool isSelected(const Component& component) {
  const EventSystem* events = EventSystem::Current();
  return events && events->Selected() == &component.Object();
}

// The table is indexed by the enumerator's number, so it fits only the order Left, Up, Right,
// Down, None.
MoveDirection oppositeOf(MoveDirection direction) {
  using enum MoveDirection;
  constexpr MoveDirection opposites[] = {Right, Down, Left, Up, None};
  return opposites[static_cast<int>(direction)];
}

// Explicit targets come first, in their listed order. If none is usable, the automatic neighbor is
// taken only where the override permits it; otherwise the search ends here.
Selectable* tabNeighbour(const Selectable& control, MoveDirection direction) {
  if (const auto* advanced = control.Object().Find<AdvancedSelectableNavigation>()) {
    const auto& overrides = advanced->GetNavDataByDirection(direction);
    for (const Ref<Selectable>& target : overrides.TargetSelectables)
      if (IsUsable(target.Get())) return target.Get();
    if (!overrides.FallbackToAutomaticSearchBehaviour) return nullptr;
  }
  return control.Neighbour(direction);
}

// Returns the next usable neighbor in a direction. Returns nullptr if there is none, even if the neighbors form a ring.
Selectable* nextUsable(Selectable* control, MoveDirection direction) {
  // Holds the starting control too, so a ring such as A, B, A with B unusable ends with nullptr
  // instead of looping or returning A.
  std::vector<const Selectable*> visited;
  do {
    visited.push_back(control);
    control = tabNeighbour(*control, direction);
    if (!control || std::ranges::count(visited, control) > 0) return nullptr;
  } while (!IsUsable(control));
  return control;
}

}  // namespace

// A selection outside this hierarchy doesn't overwrite `lastSelected`, so the control is still
// known when the person comes back.
void SelectInHierarchy::onUpdate() {
  Selectable* const selected = reuseLastSelected ? SelectedControl() : nullptr;
  if (selected && (&selected->Object() == &Object() || selected->Object().IsBelow(Object()))) lastSelected = selected;
}

void SelectInHierarchy::Event_SelectInHierarchy() {
  IsUsable(lastSelected.Get()) ? select(lastSelected.Get()) : Event_SelectIndexInHierarchy(0);
}

// Unusable controls are removed before indexing: if the first of three is disabled, index 0
// selects the second. A negative or too large index raises onSelectionFailed.
void SelectInHierarchy::Event_SelectIndexInHierarchy(int index) {
  std::vector<Selectable*> controls = Object().FindAllBelow<Selectable>();
  std::erase_if(controls, [](const Selectable* control) { return !IsUsable(control); });
  select(index >= 0 && index < std::ssize(controls) ? controls[index] : nullptr);
}

void SelectInHierarchy::select(Selectable* control) {
  (control && SelectIfAllowed(control) ? onSelectionSucceeded : onSelectionFailed).Raise();
}

Steps<Wait> SetSelectedOnEnable::select() {
  const Ref<Selectable> control = Object().Find<Selectable>();
  // Waits at least one frame, then until the control is usable. The loop also ends if the control
  // is destroyed meanwhile, hence the second test below.
  do co_yield NextFrame{};
  while (control && !IsUsable(control.Get()));
  if (control) SelectIfAllowed(control.Get());
}

void ScrollToSelection::onLateUpdate() {
  SceneObject* const selected = EventSystem::Current() ? EventSystem::Current()->Selected() : nullptr;
  // Acts only when the selection changes, so the person can scroll away from a selected control.
  // The exchange comes first, so that selections outside the view are remembered as well.
  if (std::exchange(lastSelected, selected).Get() == selected || !selected || !selected->IsBelow(Object())) return;
  ScrollView& view = OrThrow(Object().Find<ScrollView>());
  // A control can be below the view but outside its content, as a scroll bar may be. Scrolling
  // wouldn't bring it closer.
  if (!selected->IsBelow(*view.content)) return;

  const Rect window = RectOf(*view.viewport).Area();
  const auto corners = RectOf(*selected).WorldCorners();
  // How far the control's lower edge, with the margin, lies beyond the window's lower edge;
  // negative if it is inside. `above` is the same for the upper edges.
  const float below = window.Min().y + margin - TransformOf(*view.viewport).PointToLocal(corners[0]).y;
  const float above = TransformOf(*view.viewport).PointToLocal(corners[2]).y + margin - window.Max().y;
  const float range = RectOf(*view.content).Size().y - window.height;
  if (range <= 0) return;
  // Example: with the window's lower edge at -200, a margin of 16 and the control's at -250,
  // `below` is 66. With a range of 600 the position drops by 0.11.
  const float way = (std::max(above, 0.0f) - std::max(below, 0.0f)) / range;
  view.SetVelocity(vec2(0));
  view.SetNormalizedPosition(glm::clamp(view.NormalizedPosition() + vec2(0, way), 0.0f, 1.0f));
}

void TabNavigation::onLateUpdate() {
  const auto& keys = Platform::Main().Input().keys;
  if (wasSelected && keys.Pressed(Key::Tab) && desiredDirection != MoveDirection::None) {
    const bool backwards = keys.Held(Key::LeftShift) || keys.Held(Key::RightShift);
    const MoveDirection direction = backwards ? oppositeOf(desiredDirection) : desiredDirection;
    if (Selectable* next = nextUsable(&OrThrow(Object().Find<Selectable>()), direction)) SelectIfAllowed(next);
  }
  // Must stay after the Tab check. If field A moves the selection to B, and B updates later in the
  // same frame, B still has false here and ignores that press.
  wasSelected = isSelected(*this);
}

void EventsForButtonPressInput::onUpdate() {
  const auto* detector = FindOnEventSystem<InputDetector>();
  if (!detector) return;
  const bool listens = !IsTyping() && (!mustBeSelected || isSelected(*this));
  // A press and release within one frame raises true and then false, because the next line runs
  // right after this one. Losing the selection or starting to type also raises false, and true
  // then needs a new press.
  if (listens && detector->ButtonWasPressed(inputID)) onInputPressedChange.Raise(pressed = true);
  if (pressed && !(listens && detector->ButtonIsDown(inputID))) onInputPressedChange.Raise(pressed = false);
}

void SubmitOnEnter::onEnable() {
  TextInput* const field = &OrThrow(Object().Find<TextInput>());
  listening = field->OnSubmit.Listen([this, field](const std::string&) {
    // Raised before the field is emptied, so that listeners can still read the text, which the
    // event itself doesn't carry.
    SubmitAction.Raise();
    if (clearText) field->SetText("");
  });
}

DESCRIBE_RECORD(SelectInHierarchy, void, MEMBER(reuseLastSelected, "reuseLastSelected"),
                MEMBER(onSelectionSucceeded, "onSelectionSucceeded"), MEMBER(onSelectionFailed, "onSelectionFailed"),
                OPERATION(Event_SelectInHierarchy, "Event_SelectInHierarchy"),
                OPERATION(Event_SelectIndexInHierarchy, "Event_SelectIndexInHierarchy"),
                OPERATION(Event_ResetLastSelected, "Event_ResetLastSelected"))
DESCRIBE_RECORD(SetSelectedOnEnable, void)
DESCRIBE_RECORD(ScrollToSelection, void, MEMBER(margin, "margin"))
DESCRIBE_RECORD(TabNavigation, void, MEMBER(desiredDirection, "desiredDirection"))
DESCRIBE_RECORD(EventsForSelectionState, void, MEMBER(onSelect, "onSelect"), MEMBER(onDeselect, "onDeselect"))
DESCRIBE_RECORD(EventsForButtonPressInput, void, MEMBER(inputID, "inputID"), MEMBER(mustBeSelected, "mustBeSelected"),
                MEMBER(onInputPressedChange, "onInputPressedChange"))
DESCRIBE_RECORD(SubmitOnEnter, void, MEMBER(SubmitAction, "submitAction"), MEMBER(clearText, "clearText"))

}  // namespace client::ui
