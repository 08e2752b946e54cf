/*
 * Presses a point on the screen with a pointer, keys or a gamepad, by writing input into the
 * platform's script. For a pointer, Press() moves and clicks. For the others, it finds the control
 * at the point, steers the focus there one stroke at a time, and submits. After each stroke it
 * calls `playScript`, because the next direction depends on where the focus has gone.
 */
#include "support/player/hands.h"

#include <array>
#include <cmath>
#include <vector>

#include "client/match/magnifier/beside.h"
#include "client/ui/views/entity_view.h"
#include "platform/app.h"
#include "platform/ui/event_system.h"
#include "platform/ui/selectable.h"

namespace client::match {
namespace {

// Pairs each key with its gamepad button, so that the steering is the same for both.
constexpr struct {
  Key key;
  GamepadButton button;
} left{Key::Left, GamepadButton::Left}, right{Key::Right, GamepadButton::Right}, up{Key::Up, GamepadButton::Up},
    down{Key::Down, GamepadButton::Down}, submit{Key::Return, GamepadButton::South};

// Returns the control at the point. For a view that isn't a control itself, returns the control in it that keys reach.
SceneObject* controlAt(vec2 point) {
  std::vector<PointerHit> hits;
  EventSystem::Current()->RaycastAll(point, hits);
  // Starts at the topmost hit and climbs through its parents, so something covered by another
  // object isn't found.
  for (SceneObject* object = hits.empty() ? nullptr : hits.front().object.Get(); object; object = object->Parent()) {
    if (const auto* control = object->Find<Selectable>(); control && control->IsInteractable()) return object;
    const auto* view = object->Find<EntityView>();
    for (Selectable* below : view ? object->FindAllBelow<Selectable>() : std::vector<Selectable*>())
      if (below->Object().FindAbove<EntityView>()->Data() == view->Data()) return &below->Object();
  }
  return nullptr;
}

}  // namespace

bool Press(Hands hands, vec2 point, SeededRandom& chance, const std::function<void()>& playScript) {
  InputScript& script = Platform::Main().Script();
  const auto stroke = [&](const auto& input) {
    (hands == Hands::Keys ? script.Stroke(input.key) : script.Press(input.button)).Wait(2);
    playScript();
  };
  const Ref<SceneObject> goal = hands == Hands::Pointer ? nullptr : controlAt(point);
  for (int strokes = 0; goal && strokes < 200; ++strokes) {
    const SceneObject* selected = EventSystem::Current()->Selected();
    if (selected == goal.Get()) {
      // A person needs a moment to see what a question has selected by itself.
      if (strokes == 0) script.Wait(50);
      stroke(submit);
      return true;
    }
    const vec2 way = selected ? ScreenAreaOf(*goal).Center() - ScreenAreaOf(*selected).Center() : vec2(0);
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    // The index follows the array below: 0 left, 1 right, 2 down, 3 up. A way of (30, -80) is
    // mostly vertical with a negative y, which gives 2, down. About every third stroke goes in a
    // random direction, since the straight way can lead into a place where the focus no longer
    // moves.
    const int direction = chance.Next(3) == 0 ? chance.Next(4) : sideways ? way.x > 0 : 2 + (way.y > 0);
    stroke(*std::array{&left, &right, &down, &up}[direction]);
  }
  // Keys and gamepads get here if there is no control or 200 strokes weren't enough. The click
  // still lets the match go on, while false tells the caller that the hands failed. This input is
  // left in the script for the caller to play.
  script.Move(point).Click(point);
  return hands == Hands::Pointer;
}

}  // namespace client::match
