#include "fuzz/hand.h"

#include <fmt/format.h>

#include <cmath>
#include <memory>

#include "client/match/magnifier/beside.h"
#include "client/ui/navigation/input_context.h"
#include "platform/app.h"
#include "platform/ui/button.h"
#include "platform/ui/text_input.h"

namespace client::menus {
namespace {

// In frames, of which the tests run 20 a second.
constexpr int shortest = 1, longest = 16, untilSeen = 16;

}  // namespace

void Hand::Change() {
  static constexpr By devices[] = {By::Mouse, By::Mouse, By::Finger, By::Keys, By::Gamepad};
  by = devices[chance.Next(std::size(devices))];
  frames = chance.Next(shortest, longest + 1);
  const auto length = static_cast<float>(chance.Next(9)), way = static_cast<float>(chance.Next(360));
  drift = length * vec2(std::cos(way), std::sin(way));
  pause = 0.05 + chance.NextDouble();
}

std::string Hand::Describe() const {
  static constexpr const char* devices[] = {"mouse", "finger", "keys", "gamepad"};
  return fmt::format("{}, {:.2f} s, {:.0f} pixels, then {:.2f} s", devices[static_cast<int>(by)], frames / 20.0,
                     glm::length(drift), pause);
}

void Hand::Press(SceneObject& object, vec2 point) {
  const Ref<Selectable> control = object.FindBelow<Selectable>();
  auto* button = dynamic_cast<Button*>(control.Get());
  const auto isHeard = std::make_shared<bool>(!button);
  const Subscription hearing = button ? button->OnClick.Listen([isHeard] { *isHeard = true; }) : nullptr;
  pressOnce(control, point, frames);
  // A long touch on something with an explanation only shows that, so the person taps again. A key press may be
  // rejected because the person can't have seen yet what it would press.
  if (*isHeard || by == By::Mouse || !control || !IsLive(*control)) return;
  Platform::Main().Script().Wait(untilSeen);
  pressOnce(control, point, shortest);
}

void Hand::pressOnce(const Ref<Selectable>& control, vec2 point, int frames) {
  InputScript& script = Platform::Main().Script();
  if (by == By::Finger) {
    script.Swipe(point, point + drift, frames);
  } else if (by == By::Mouse || !leadTo(control)) {
    script.Drag(point, point + drift, frames);
  } else if (by == By::Gamepad) {
    script.Press(GamepadButton::South);
  } else if (!dynamic_cast<TextInput*>(control.Get())) {  // Return would leave the field
    script.Hold(Key::Return, frames);
  }
  Platform::Main().RunScript();
}

// Moves the selection toward the control, or if that fails, along the other axis, or else to the next group. Returns
// whether it has arrived.
bool Hand::leadTo(const Ref<Selectable>& control) {
  int inVain = 0;
  for (int steps = 0; steps < 30 && control && control.Get() != ui::SelectedControl(); ++steps) {
    const Selectable* from = ui::SelectedControl();
    vec2 way{0, -1};
    if (from) way = match::ScreenAreaOf(control->Object()).Center() - match::ScreenAreaOf(from->Object()).Center();
    const bool isSideways = (std::abs(way.x) > std::abs(way.y)) == (inVain % 3 == 0);
    if (inVain % 3 == 2)
      step(MoveDirection::None);
    else if (isSideways)
      step(way.x > 0 ? MoveDirection::Right : MoveDirection::Left);
    else
      step(way.y > 0 ? MoveDirection::Up : MoveDirection::Down);
    inVain = from == ui::SelectedControl() ? inVain + 1 : 0;
  }
  return control && control.Get() == ui::SelectedControl();
}

void Hand::step(MoveDirection direction) {
  using Pad = GamepadButton;
  static constexpr Key keys[] = {Key::Left, Key::Up, Key::Right, Key::Down, Key::Tab};
  static constexpr Pad buttons[] = {Pad::Left, Pad::Up, Pad::Right, Pad::Down, Pad::RightShoulder};
  const auto index = static_cast<std::size_t>(direction);
  InputScript& script = Platform::Main().Script();
  by == By::Keys ? script.Stroke(keys[index]) : script.Press(buttons[index]);
  script.Wait(2);
  Platform::Main().RunScript();
}

}  // namespace client::menus
