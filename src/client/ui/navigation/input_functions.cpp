/*
 * Turns input actions into effects in a scene. Enabling a registering component starts a routine
 * that hands its actions to the global dispatcher or to the active input context, and disabling it
 * stops the routine and drops the registrations. Subclasses add one action of their own, whose
 * listener runs executeFunction() and raises the success or failure event by its result.
 * Separately, an image shows the gamepad button for an input, and a coroutine waits until a global
 * action has run.
 */
#include "client/ui/navigation/input_functions.h"

#include <memory>
#include <utility>

#include "client/core/assets/sprites.h"
#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/validation/scene_versions.h"
#include "platform/input/input_bindings.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/toggle.h"
#include "runtime/clock.h"

namespace client::ui {

// The loop body runs before its condition, so even a global component waits one frame. One that
// isn't global keeps waiting for as long as input is blocked.
Steps<Wait> RegisterInputActions::registerLater() {
  do co_yield NextFrame{};
  while (!global && InputIsBlocked());
  // If an object with an input context was enabled together with this component, the context is added in this frame,
  // perhaps after this line. So this waits until the end of the frame. The actions can then be added to the new
  // context.
  co_yield EndOfFrame{};
  // Each enabling registers new copies, so a later change to `inputActions` doesn't reach those
  // already registered.
  for (const InputAction& action : inputActions) add(std::make_shared<InputAction>(action));
  addOwnActions();
}

// If `global` is set but the event system has no dispatcher, the action goes to the active
// context. With neither, it isn't registered at all.
void RegisterInputActions::add(InputActionPtr action) {
  if (auto* dispatcher = FindOnEventSystem<GlobalInputDispatcher>(); dispatcher && global)
    registered.push_back(dispatcher->RegisterInput(std::move(action)));
  else if (auto* contexts = FindOnEventSystem<InputContextManager>())
    registered.push_back(contexts->ActiveContext().Actions.Add(std::move(action)));
}

// Stopping matters when the routine is still waiting: it would otherwise register its actions
// after the component was disabled.
void RegisterInputActions::onDisable() {
  registering.Stop();
  registered.clear();
}

void RegisterInputFunction::addOwnActions() {
  const auto action = std::make_shared<InputAction>();
  action->InputId = inputId;
  action->PriorityNum = inputPriority;
  // The listener is attached before add(), so the action is complete when it is registered.
  // onDisable() leaves `listening` as it is, and the next enabling replaces it.
  listening = action->Action.Listen(
      [this](float value) { (executeFunction(value) ? onSuccessEvent : onFailureEvent).Raise(); });
  add(action);
}

// `ignoreInteractable` skips only the IsInteractable() test: the button must still exist and be
// live. Each refusal returns false, which raises onFailureEvent.
bool TryClickButtonOnInput::executeFunction(float) {
  if (!button || !IsLive(*button) || !(ignoreInteractable || button->IsInteractable())) return false;
  if (checkIfValidSelectable && !IsSelectionAllowed(button.Get())) return false;
  button->OnClick.Raise();
  return true;
}

bool TryFlipToggleOnInput::executeFunction(float) {
  if (!IsUsable(toggle.Get())) return false;
  toggle->Flip();
  return true;
}

void ScrollOnAxisInput::Scroll(float notches) {
  if (scrollBar) {
    // A notch is at most a tenth of what is in view.
    const bool forward =
        scrollBar->direction == SlideDirection::BottomToTop || scrollBar->direction == SlideDirection::LeftToRight;
    // If Size() is 0.5, one notch changes the value by 0.05. The sign flips for the other two
    // directions, where a positive notch lowers the value.
    scrollBar->SetValue(scrollBar->Value() + (forward ? notches : -notches) * scrollBar->Size() / 10);
  } else if (const auto* view = Object().FindBelow<ScrollView>()) {
    PointerData wheel;
    wheel.scrollDelta = horizontal ? vec2(notches, 0) : vec2(0, notches);
    Send(&view->Object(), &ScrollHandler::Scrolled, wheel);
  }
}

// Multiplying by the frame time makes the speed independent of the frame rate: an axis at 0.5 with
// 20 notches per second gives 0.2 notches in a frame of 0.02 seconds. The result tells whether
// there is something to scroll, not whether it moved.
bool ScrollOnAxisInput::executeFunction(float value) {
  Scroll(value * notchesPerSecond * static_cast<float>(Clock::Main().UnscaledDeltaTime()));
  return scrollBar || Object().FindBelow<ScrollView>();
}

void ImageInputCue::onAwake() {
  icon = &OrThrow(Object().Find<Image>());
  icon->SetEnabled(false);
  icon->SetShown(nullptr);
  // `known` keeps the bindings alive while `binding` points into them. Further buttons are tried
  // only while the icon has no picture, so the first one found stays.
  const auto known = InputBindings::Main();
  if (const InputBinding* binding = known->bindings.Find(inputId))
    for (const GamepadButton button : binding->gamepad)
      if (!icon->Shown()) icon->SetShown(Loader::LoadSprite("ui/gamepad/" + EnumUtil::ToString(button)));
}

void ImageInputCue::onUpdate() {
  // The keyboard uses the same input module, but needs no pictures of a gamepad's buttons.
  const auto* module = FindOnEventSystem<CurrentInputModuleType>();
  const auto* detector = FindOnEventSystem<InputDetector>();
  // Checked in each frame, so the cue follows a change of device. An input without a picture keeps
  // its image disabled.
  icon->SetEnabled(icon->Shown() && module && module->IsGamepad() && detector && detector->GamepadWasLast());
}

// The ids are taken by value because the coroutine may run on after the caller's arguments are
// gone. `fired` is declared before both subscriptions, so it outlives the listener that refers to
// it.
Steps<Wait> UntilGlobalInputAction(std::string inputId, std::vector<std::string> additionalInputIds) {
  const auto action = std::make_shared<InputAction>();
  action->InputId = std::move(inputId);
  action->AdditionalInputIds = std::move(additionalInputIds);
  bool fired = false;
  const Subscription listening = action->Action.Listen([&](float) { fired = true; });

  while (!FindOnEventSystem<GlobalInputDispatcher>()) co_yield NextFrame{};
  const Subscription registered = FindOnEventSystem<GlobalInputDispatcher>()->RegisterInput(action);
  while (!fired) co_yield NextFrame{};
}

DESCRIBE_RECORD(RegisterInputActions, void, MEMBER(inputActions, "inputActions"), MEMBER(global, "global"))
DESCRIBE_RECORD(RegisterInputFunction, RegisterInputActions, MEMBER(inputId, "inputId"),
                MEMBER(inputPriority, "inputPriority"), MEMBER(onSuccessEvent, "onSuccess"),
                MEMBER(onFailureEvent, "onFailure"))
DESCRIBE_RECORD(TryClickButtonOnInput, RegisterInputFunction, MEMBER(button, "button"),
                MEMBER(ignoreInteractable, "ignoreInteractable"),
                MEMBER(checkIfValidSelectable, "checkIfValidSelectable"))
DESCRIBE_RECORD(TryFlipToggleOnInput, RegisterInputFunction, MEMBER(toggle, "toggle"))
DESCRIBE_RECORD(ScrollOnAxisInput, RegisterInputFunction, MEMBER(notchesPerSecond, "notchesPerSecond"),
                MEMBER(horizontal, "horizontal"), MEMBER(scrollBar, "scrollBar"), OPERATION(Scroll, "Scroll"),
                OPERATION(executeFunction, "FollowAxis"))
DESCRIBE_RECORD(ImageInputCue, void, MEMBER(inputId, "inputId"))

}  // namespace client::ui
