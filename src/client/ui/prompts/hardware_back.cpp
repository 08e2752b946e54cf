/*
 * Decides in each update whether a back or submit key belongs to this listener, and acts on it at
 * the end of the frame. onUpdate() drops keys that typing, an open list, blocked input or a
 * listener further in front has claimed. What remains either wakes the gamepad navigation or goes
 * to fireAfterUpdates().
 */
#include "client/ui/prompts/hardware_back.h"

#include <algorithm>
#include <utility>

#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/event_system.h"

namespace client::ui {
namespace {

// Pairs compare the sorting order first and the id second: {6, 1} is in front of {5, 12}, which is
// in front of {5, 10}.
std::pair<int, int> orderOf(const HardwareBackEvents& listener) {
  Canvas* canvas = CanvasOf(listener.Object());
  if (canvas && !canvas->overrideSorting) canvas = &canvas->Root();
  return {canvas ? canvas->sortingOrder : 0, listener.InstanceId()};
}

}  // namespace

void HardwareBackEvents::onUpdate() {
  // Stores this frame's state and tests the previous one, so it has to run in every update, before
  // any other return.
  if (std::exchange(keyWasTaken, IsTyping() || Dropdown::Opened())) return;
  const auto* detector = FindOnEventSystem<InputDetector>();
  if (!detector) return;
  const bool submits = detector->ButtonWasPressed("Submit") && !EventSystem::Current()->Selected();
  if (!(submits || detector->ButtonWasPressed("Cancel")) || InputIsBlocked() || !isFrontMost()) return;
  Button* const pressed = IsUsable(mainButton.Get()) ? mainButton.Get() : nullptr;
  auto* const contexts = FindOnEventSystem<InputContextManager>();
  if (submits && contexts && !contexts->TakesPress(pressed)) return;
  if (submits && !pressed) {
    // First, show which control the key would press.
    if (auto* keys = FindOnEventSystem<GamepadInputModule>()) keys->ForceActivate();
  } else {
    Start(fireAfterUpdates(submits));
  }
}

bool HardwareBackEvents::isFrontMost() const {
  return std::ranges::none_of(Listed<HardwareBackEvents>::All(), [&](const HardwareBackEvents* other) {
    return IsLive(*other) && orderOf(*other) > orderOf(*this);
  });
}

// Raises `onHardwareBack` or clicks `mainButton` at the end of the frame. This may bring other HardwareBackEvents to
// the front, which must not receive the same key.
Steps<Wait> HardwareBackEvents::fireAfterUpdates(bool submits) {
  co_yield EndOfFrame{};
  if (!submits) {
    onHardwareBack.Raise();
  } else if (mainButton) {
    // Tested again above, because the button may have been destroyed since the key was pressed.
    mainButton->Click();
  }
}

DESCRIBE_RECORD(HardwareBackEvents, void, MEMBER(onHardwareBack, "onHardwareBack"), MEMBER(mainButton, "mainButton"))

}  // namespace client::ui
