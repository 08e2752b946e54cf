#include "client/ui/navigation/composite_input_module.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/views/entity_view.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "platform/window/window.h"
#include "runtime/clock.h"

namespace client::ui {

bool InputIsLocked() {
  return std::ranges::any_of(Listed<ILockInputProcessing>::All(), &ILockInputProcessing::InputLocked);
}

void CompositeInputModule::onAwake() {
  detector = &OrThrow(Object().Find<InputDetector>());
  contexts = &OrThrow(Object().Find<InputContextManager>());
  globalInput = &OrThrow(Object().Find<GlobalInputDispatcher>());
}

void CompositeInputModule::Process() {
  if (InputIsLocked()) return;
  EventData update;
  Send(events().Selected(), &SelectedUpdateHandler::SelectedUpdated, update);
  // Keys that went into a text must not also move the selection, or press what is selected next.
  const bool typed = update.used && AllowPersistentSelection();
  if (!typed && !(events().sendsNavigationEvents && dispatch())) executeInputActions();
  if (!AllowPersistentSelection() && !dynamic_cast<TextInput*>(SelectedControl())) events().Select(nullptr);
}

bool CompositeInputModule::IsPointerOverObject(int pointerID) const {
  const PointerData* pointer = PointerForIndex(pointerID);
  return pointer && pointer->entered;
}

void CompositeInputModule::executeInputActions() {
  const bool typing = IsTyping();
  for (const std::string& id : detector->Buttons) {
    if (typing && detector->IsHotkey(id)) continue;
    if (detector->ButtonWasPressed(id) || (detector->IsHoldable(id) && detector->ButtonIsDown(id))) executeInput(id, 0);
  }
  for (const std::string& id : detector->Axes) {
    if (typing && detector->IsHotkey(id)) continue;
    if (const float value = detector->GetAxisValue(id); value != 0) executeInput(id, value);
  }
}

InputActionPtr CompositeInputModule::actionFor(std::string_view inputId) const {
  const InputContext& context = contexts->ActiveContext();
  const std::string type = TypeIdentifier();
  InputActionPtr global = context.SuppressGlobalInput ? nullptr : globalInput->Actions().Best(inputId, type);
  return context.Actions.Best(inputId, type, std::move(global));
}

void CompositeInputModule::executeInput(std::string_view inputId, float value) {
  if (const InputActionPtr action = actionFor(inputId)) action->Action.Raise(value);
}

bool MouseOrTouchInputModule::wakes() const { return detector->GetAnyPointerUsed(); }

void MouseOrTouchInputModule::Activate() {
  Window::Main().ShowCursor(true);
  // The tap that activated this module also counts as a tap on what lies under the finger.
  Process();
}

void MouseOrTouchInputModule::Deactivate() {
  pointers.Clear();
  events().Select(nullptr);
}

bool MouseOrTouchInputModule::dispatch() {
  // Normally, an open dropdown list closes itself when "Cancel" is pressed. But only the selected object receives keys,
  // and this module never keeps a list selected.
  if (Dropdown* open = Dropdown::Opened(); open && detector->ButtonWasPressed("Cancel")) open->Close();
  return pointers.Follow(events(), InputIsBlocked());
}

// Returns the entity that an object shows. Views are pooled, so the object may show another one later.
TypedID MouseOrTouchInputModule::entityAt(const SceneObject& object) {
  const auto* view = object.FindAbove<EntityView>();
  return view ? view->EntityId() : EntityID();
}

void KeepFingersFromClicking() {
  if (auto* fingers = FindOnEventSystem<MouseOrTouchInputModule>()) fingers->KeepFingersFromClicking();
}

void GamepadInputModule::onAwake() {
  CompositeInputModule::onAwake();
  navigator = &OrThrow(Object().Find<AxialSelectionNavigator>());
}

bool GamepadInputModule::wakes() const {
  if (detector->GetAnyGamepadButtonPressed()) return true;
  // While a person types, the arrow keys move the caret, so they don't activate this module.
  if (IsTyping()) return false;
  const InputState& input = Platform::Main().Input();
  // A gamepad that lies on its stick must not take over during a click.
  const bool clicks = (input.mouseButtons.held | input.mouseButtons.released).any();
  return input.keys.Pressed(Key::Tab) || (!clicks && detector->GetAnyGamepadAxisMoved());
}

void GamepadInputModule::Activate() {
  Window::Main().ShowCursor(false);
  contexts->ReturnToSelection();
  // When a person returns to a text field with the keys, the next letter replaces the text.
  if (auto* field = dynamic_cast<TextInput*>(SelectedControl())) {
    field->EndEdit();
    field->Focus();
  }
  if (const Dropdown* open = Dropdown::Opened())
    for (Toggle* row : open->Object().FindAllBelow<Toggle>())
      if (row->IsOn()) SelectIfAllowed(row);
  // A person who has just used the mouse or a finger may not know yet what is selected, so a press that follows at once
  // is rejected. But a person who has pressed a direction is already looking at the selection.
  if (!detector->GetAnyGamepadAxisMoved()) contexts->PressGuard.Begin();
  navigator->SkipHeldDirection();
  nextMoveEvent = Clock::Main().UnscaledTime() + navigator->repeatDelay;
  moveWasUsed = false;
}

void GamepadInputModule::Deactivate() {
  contexts->RememberSelection();
  // Even a slight movement of the mouse deactivates this module. A text field stays selected, so that typing isn't
  // interrupted.
  if (!IsTyping()) events().Select(nullptr);
}

// Returns 1 for the next group of controls, -1 for the previous one, and 0 for neither.
int GamepadInputModule::groupWanted() const {
  const auto& keys = Platform::Main().Input().keys;
  if (keys.Pressed(Key::Tab)) return keys.Held(Key::LeftShift) || keys.Held(Key::RightShift) ? -1 : 1;
  // The shoulder buttons of a gamepad also lead to the next or previous group. But if the current screen has pages,
  // these buttons turn the pages.
  return detector->ButtonWasPressed("Group") && !actionFor("Page") ? (detector->GetAxisValue("Group") > 0 ? 1 : -1) : 0;
}

bool GamepadInputModule::dispatch() {
  if (sendMove()) return true;
  Selectable* const current = SelectedControl();
  if (const int wanted = groupWanted()) {
    if (Selectable* next = contexts->ActiveContext().GetSelectionInNextGroup(current, /*backwards=*/wanted < 0)) {
      navigator->NoteMove(*next);
      return SelectIfAllowed(next);
    }
  }
  if (Selectable* next = navigator->GetSelectionNavigation(current, contexts->ActiveContext()); next != current) {
    SelectIfAllowed(next);
    return true;
  }

  // Ends the typing when the gamepad's button for "Cancel" is pressed. For Escape, the text field does this itself.
  if (IsTyping() && detector->ButtonWasPressed("Cancel")) {
    static_cast<TextInput*>(SelectedControl())->EndEdit();
    return true;
  }

  EventData data;
  if (events().Selected() && detector->ButtonWasPressed("Submit")) {
    if (!contexts->TakesPress(current)) return true;
    events().OnPress.Raise(*events().Selected());
    Send(events().Selected(), &SubmitHandler::Submitted, data);
    if (!data.used) contexts->PressGuard.MarkPressUnused();
  }
  if (!data.used && detector->ButtonWasPressed("Cancel")) Send(events().Selected(), &CancelHandler::Canceled, data);
  return data.used;
}

// Sends the direction to the selected control, and returns whether the control uses it, as a slider does. Meanwhile,
// the control's navigation is switched off, because the navigator decides where the selection goes.
bool GamepadInputModule::sendMove() {
  MoveData move;
  move.vector = navigator->MoveVector();
  move.direction = navigator->DirectionOf(move.vector);
  const Ref<Selectable> control = SelectedControl();
  if (!control || move.direction == MoveDirection::None) {
    if (!control || navigator->IsLetGo(move.vector)) nextMoveEvent.reset();
    return false;
  }

  const double now = Clock::Main().UnscaledTime();
  if (nextMoveEvent > now) return moveWasUsed;
  nextMoveEvent = now + 1 / moveEventsAllowedPerSecond;
  const Navigation own = std::exchange(control->navigation, {.mode = NavigationMode::Explicit});
  Send(&control->Object(), &MoveHandler::Moved, move);
  if (control) control->navigation = own;
  // A person who holds the key until, say, a slider is at its end doesn't want to leave it at once.
  if (move.used) navigator->SkipHeldDirection();
  return moveWasUsed = move.used;
}

DESCRIBE_RECORD(CompositeInputModule, void, MEMBER(CanActivate, "canActivate"),
                OPERATION(ForceActivate, "ForceActivate"))
DESCRIBE_RECORD(MouseOrTouchInputModule, CompositeInputModule)
DESCRIBE_RECORD(GamepadInputModule, CompositeInputModule,
                MEMBER(moveEventsAllowedPerSecond, "moveEventsAllowedPerSecond"))

}  // namespace client::ui
