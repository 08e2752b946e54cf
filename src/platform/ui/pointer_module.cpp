#include "platform/ui/pointer_module.h"

#include <algorithm>
#include <cmath>

#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/selectable.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"

namespace platform {
namespace {

// Less than this is no direction. A direction that is held moves once, again after a while, then steadily.
constexpr float deadZone = 0.6f;
constexpr double firstRepeat = 0.5;
constexpr double nextRepeats = 0.1;

}  // namespace

void PointerModule::Activate() {
  bindings = InputBindings::Main();
  if (!events().Selected()) events().Select(events().firstSelected.Get());
}

void PointerModule::Deactivate() {
  for (auto& [id, pointer] : pointers) HoverPointer(pointer, nullptr);
  pointers.clear();
}

void PointerModule::Process() {
  EventData update;
  Send(events().Selected(), &SelectedUpdateHandler::SelectedUpdated, update);
  if (!update.used && events().sendsNavigationEvents) navigate();
  if (!followFinger() && Platform::Main().Input().mousePresent) followMouse();
}

bool PointerModule::IsPointerOverObject(int pointerID) const {
  const auto found = pointers.find(pointerID);
  return found != pointers.end() && found->second.entered;
}

// Pointers.

PointerData& PointerModule::pointerOf(int pointerID, vec2 position) {
  auto [entry, isNew] = pointers.try_emplace(pointerID);
  PointerData& pointer = entry->second;
  pointer.used = false;
  pointer.pointerID = pointerID;
  pointer.delta = isNew ? vec2(0) : position - pointer.position;
  pointer.position = position;
  return pointer;
}

void PointerModule::press(PointerData& pointer, bool arrives) {
  // Whoever clicks elsewhere is done with what was selected.
  SceneObject* const selects = HandlerFor<SelectHandler>(pointer.currentRaycast.object.Get());
  if (selects != events().Selected()) events().Select(nullptr);
  PressPointer(pointer, arrives);
  // Only where keys are needed does something stay selected that was not chosen by keys.
  if (events().Selected() && !events().Selected()->Find<TextInput>()) events().Select(nullptr);
}

bool PointerModule::followFinger() {
  const InputState::Touch* finger = Platform::Main().Input().FirstFinger();
  if (!finger) return false;
  const InputState::Touch& touch = *finger;
  const bool isNew = !pointers.contains(touch.fingerID);
  PointerData& pointer = pointerOf(touch.fingerID, touch.position);
  events().RaycastAll(pointer.position, hits);
  pointer.currentRaycast = TopmostHit(hits);
  if (isNew || touch.phase == TouchPhase::Began) {
    press(pointer, true);
  } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
    ReleasePointer(pointer, true);
    pointers.erase(touch.fingerID);
  } else {
    MovePointer(pointer);
    DragPointer(pointer, events().dragThreshold);
  }
  return true;
}

void PointerModule::followMouse() {
  using Button = InputState::MouseButton;
  const InputState& input = Platform::Main().Input();
  events().RaycastAll(input.mouse, hits);
  const PointerHit hit = TopmostHit(hits);
  constexpr std::pair<Button, int> buttons[] = {{Button::Left, PointerData::LeftButton},
                                                {Button::Right, PointerData::RightButton},
                                                {Button::Middle, PointerData::MiddleButton}};
  for (const auto& [button, id] : buttons) {
    PointerData& pointer = pointerOf(id, input.mouse);
    pointer.button = button;
    pointer.currentRaycast = hit;
    if (input.mouseButtons.Pressed(button)) press(pointer, false);
    if (input.mouseButtons.Released(button)) ReleasePointer(pointer, false);
    if (button == Button::Left) MovePointer(pointer);
    DragPointer(pointer, events().dragThreshold);
    if (button == Button::Left) ScrollPointer(pointer, input.wheel);
  }
}

// Keys and gamepads.

void PointerModule::navigate() {
  const InputState& input = Platform::Main().Input();
  const double now = runtime::Clock::Main().UnscaledTime();
  const vec2 way(bindings->Axis(input, "Horizontal"), bindings->Axis(input, "Vertical"));
  if (glm::length(way) < deadZone) {
    moves = 0;
  } else if (moves == 0 || now >= lastMove + (moves == 1 ? firstRepeat : nextRepeats)) {
    ++moves;
    lastMove = now;
    if (!events().Selected()) {
      // The first move only shows where one is.
      const std::vector<Selectable*> all = Selectable::All();
      const auto first = std::ranges::find_if(all, [](const Selectable* each) {
        return each->IsInteractable() && each->navigation.mode != NavigationMode::None;
      });
      SceneObject* const wanted = events().firstSelected.Get();
      events().Select(wanted && wanted->ActiveInHierarchy() ? wanted
                      : first == all.end()                  ? nullptr
                                                            : &(*first)->Object());
    } else {
      MoveData move;
      move.vector = way;
      const bool sideways = std::abs(way.x) > std::abs(way.y);
      move.direction = sideways ? (way.x > 0 ? MoveDirection::Right : MoveDirection::Left)
                                : (way.y > 0 ? MoveDirection::Up : MoveDirection::Down);
      Send(events().Selected(), &MoveHandler::Moved, move);
    }
  }

  EventData data;
  if (bindings->Pressed(input, "Submit")) Send(events().Selected(), &SubmitHandler::Submitted, data);
  if (bindings->Pressed(input, "Cancel")) Send(events().Selected(), &CancelHandler::Canceled, data);
}

DESCRIBE_RECORD(PointerModule, void)

}  // namespace platform
