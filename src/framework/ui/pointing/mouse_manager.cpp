/*
 * Turns the InputManager's presses and cursor into mouse events on scene objects, and keeps a
 * stack of cursor names. Button events come from the two listeners set up in onStart, which act
 * when a press starts or ends. Hover events come from onUpdate, which compares the chain of
 * objects under the mouse with the chain of the previous update. The cursor stack is independent
 * of both: other components push and pop names, and the top one is shown.
 */
#include "framework/ui/pointing/mouse_manager.h"

#include <algorithm>
#include <utility>

#include "client/ui/input/cursor_manager.h"
#include "client/ui/input/input_manager.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::ui {
namespace {

SceneObject* targetOf(const InputSample& sample) { return sample.Hit ? sample.Hit->Transforms.front().Get() : nullptr; }

// Returns whether less than `duration` has passed since `start`, not counting the time since the previous frame. So one
// slow frame doesn't make a click too late.
bool isWithin(double duration, double start) {
  // For example, a click may take 0.3 s from a start at 10.0. If a frame of 0.25 s ends at 10.5,
  // the time compared is 10.25, which is still less than 10.3.
  const Clock& clock = Clock::Main();
  return clock.UnscaledTime() - clock.UnscaledDeltaTime() < start + duration;
}

template <class Event>
void buttonEventTo(SceneObject* target, MouseButton button) {
  if (!target) return;
  Event event;
  event.OriginalSource = target;
  event.Button = button;
  DispatchEvent(*target, std::move(event));
}

template <class Event>
void hoverEventTo(const Ref<SceneObject>& object, const Ref<SceneObject>& pointedAt) {
  if (!object) return;
  Event event;
  event.OriginalSource = pointedAt;
  DispatchEvent(*object, std::move(event));
}

}  // namespace

MouseManager& MouseManager::Instance() { return Finder::FindOrThrow<MouseManager>(); }

bool MouseManager::IsMouseOnScreen() {
  const vec2 mouse = Platform::Main().Input().mouse, size = Window::Main().Size();
  // The edges count as outside: in a window 800 wide, x must be more than 0 and less than 800.
  return mouse.x > 0 && mouse.y > 0 && mouse.x < size.x && mouse.y < size.y;
}

std::optional<InputHit> MouseManager::FirstHit() {
  const std::optional<InputSample>& cursor = InputManager::Find().Cursor();
  return cursor && IsMouseOnScreen() ? cursor->Hit : std::nullopt;
}

SceneObject* MouseManager::MouseTarget() {
  const std::optional<InputHit> hit = FirstHit();
  return hit ? hit->Transforms.front().Get() : nullptr;
}

void MouseManager::onStart() {
  const InputManager& input = InputManager::Find();
  listening = {AddListener<PressStartedEvent>(input,
                                              [](PressEvent& event) {
                                                const Press& press = *event.press;
                                                if (press.Button)
                                                  buttonEventTo<MouseDownEvent>(targetOf(press.Down), *press.Button);
                                              }),
               AddListener<PressEndedEvent>(input, [this](PressEvent& event) {
                 // released() reads Button without a check, so presses that have none must stop
                 // here.
                 if (event.press->Button) released(*event.press);
               })};
}

// Sends at most one event, to the object where the press began. A click event is also a
// MouseUpEvent, so sending both would reach the listeners for releases twice.
void MouseManager::released(const Press& press) {
  SceneObject* const pressed = targetOf(press.Down);
  SceneObject* const target = targetOf(press.Current);
  const bool isClick = pressed && pressed == target && isWithin(TapDuration, press.Down.UnscaledTime);

  LastUp& last = lastUps[static_cast<std::size_t>(*press.Button)];
  const bool isDouble =
      isClick && last.time && last.target.Get() == target && isWithin(DoubleClickDuration, *last.time);
  // Forgetting the time after a double click keeps a third click from pairing with the second.
  // Quick clicks on one object, released at 5.0, 5.2 and 5.4, give a click, a double click and a
  // click.
  last = {target, isDouble ? std::nullopt : std::optional(press.Current.UnscaledTime)};
  if (isDouble)
    buttonEventTo<DoubleClickEvent>(pressed, *press.Button);
  else if (isClick)
    buttonEventTo<MouseClickEvent>(pressed, *press.Button);
  else
    buttonEventTo<MouseUpEvent>(pressed, *press.Button);
}

void MouseManager::onUpdate() {
  const std::optional<InputHit> hit = FirstHit();
  const std::vector<Ref<SceneObject>> now = hit ? hit->Transforms : std::vector<Ref<SceneObject>>();
  const std::vector<Ref<SceneObject>> before = std::exchange(within, now);
  if (now == before) return;

  const Ref<SceneObject> target = now.empty() ? nullptr : now.front();
  const auto isIn = [](const auto& chain, const Ref<SceneObject>& object) {
    return std::ranges::find(chain, object) != chain.end();
  };
  // If the chain changes from button, panel, root to label, panel, root, the button gets an exit,
  // the label an enter, and panel and root a child change. Exits are sent before enters.
  for (const Ref<SceneObject>& object : before)
    if (!isIn(now, object)) hoverEventTo<MouseExitedEvent>(object, target);
  for (const Ref<SceneObject>& object : now)
    if (!isIn(before, object)) hoverEventTo<MouseEnteredEvent>(object, target);
  for (const Ref<SceneObject>& object : now)
    if (isIn(before, object)) hoverEventTo<MouseChildChanged>(object, target);
}

void MouseManager::PushCursor(const std::string& name) {
  cursors.push_back(name);
  showCursor();
}

void MouseManager::PopCursor(const std::string& name) {
  const auto found = std::ranges::find(cursors.rbegin(), cursors.rend(), name);
  if (found == cursors.rend()) return LogWarning("Tried to remove a cursor that was not in the stack!");
  // A reverse iterator's base() is one place after its element, so the iterator advances first.
  // Popping "Hand" from Hand, Grip, Hand erases the last one and leaves Grip on top.
  cursors.erase(std::next(found).base());
  showCursor();
}

void MouseManager::showCursor() const { CursorManager::Find().SetCursor(cursors.empty() ? "" : cursors.back()); }

DESCRIBE(MouseButtonEvent, BubbleEvent)
DESCRIBE(MouseDownEvent, MouseButtonEvent)
DESCRIBE(MouseUpEvent, MouseButtonEvent)
DESCRIBE(MouseClickEvent, MouseUpEvent)
DESCRIBE(DoubleClickEvent, MouseClickEvent)
DESCRIBE(MouseWithinChanged, KVLEvent)
DESCRIBE(MouseEnteredEvent, MouseWithinChanged)
DESCRIBE(MouseExitedEvent, MouseWithinChanged)
DESCRIBE(MouseChildChanged, MouseWithinChanged)
DESCRIBE_RECORD(MouseManager, void)

}  // namespace framework::ui
