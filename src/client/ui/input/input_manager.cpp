#include "client/ui/input/input_manager.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/picking.h"
#include "client/core/screen/resolution.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// While a finger is no farther than this from where it touched the screen, it counts as resting.
constexpr float restSlopInches = 0.3f;

const CompositeInputModule* moduleAtWork() {
  const EventSystem* events = EventSystem::Current();
  return events ? dynamic_cast<const CompositeInputModule*>(events->CurrentModule()) : nullptr;
}

// Returns `object` and all objects above it in the hierarchy. If `object` shows the picture of another camera (see
// IMousethroughArea), the result begins further down, with the object that is visible in this picture at `position`.
std::vector<Ref<SceneObject>> chainFrom(SceneObject* object, vec2 position) {
  if (object && object->Find<IMousethroughArea>())
    if (const std::optional<InputHit> behind = InputSample::At(position).Hit) return behind->Transforms;
  const std::vector<SceneObject*> chain = RayUtil::GetVisualHierarchy(object);
  return {chain.begin(), chain.end()};
}

void moveTo(Press& press, vec2 position) {
  press.PreviousPosition = press.Current.Position;
  press.Current = InputSample::At(position);
}

int actionsOf(MouseButton button, bool down) {
  const auto& buttons = Platform::Main().Input().mouseButtons;
  const int changes = buttons.Changes(button);
  // Returns how many times a press begins or ends: how often the button has changed, and once more if `down` doesn't
  // match the button's state before that. This happens on a Mac, where the left button counts as the right one while a
  // Control key is held. If this key is pressed or released while the left button is held, the press of one button must
  // end, and a press of the other must begin, although no button has changed.
  return changes + (down == (buttons.Held(button) == (changes % 2 == 1)));
}

template <class Event>
Event eventOf(PressPtr press) {
  Event event;
  event.press = std::move(press);
  return event;
}

}  // namespace

InputManager& InputManager::Find() { return Finder::FindOrThrow<InputManager>(); }

void InputManager::onEnable() {
  Platform::Main().touchesDriveMouse = simulateMouseWithTouches;
  listening = {Loop::Main().OnInput.Listen([this] { sample(); }),
               Platform::Main().OnFocus.Listen([this](bool focus) { hasFocus = focus; })};
}

const std::vector<PressPtr>& InputManager::Presses() {
  sample();
  return presses;
}

bool InputManager::AnyPressStarted() {
  sample();
  return std::ranges::count(actions, true, &PressAction::down) > 0;
}

bool InputManager::AnyPressEnded() {
  sample();
  return std::ranges::count(actions, false, &PressAction::down) > 0;
}

// Casts a ray through all cameras, which takes time. So this is only done in frames in which somebody needs the result.
const std::optional<InputSample>& InputManager::Cursor() {
  sample();
  if (std::exchange(cursorFoundIn, sampledIn) != sampledIn)
    cursor = hasCursor() ? std::optional(InputSample::At(Platform::Main().Input().mouse)) : std::nullopt;
  return cursor;
}

const Attention& InputManager::CurrentAttention() {
  sample();
  if (std::exchange(attentionFoundIn, sampledIn) != sampledIn) attention = findAttention();
  return attention;
}

// Returns what the person is looking at. Doesn't search for the object under the mouse or the finger again, because the
// input module has already found it.
Attention InputManager::findAttention() const {
  const CompositeInputModule* module = moduleAtWork();
  if (!module || InputIsLocked()) return {};
  if (module->AllowPersistentSelection()) {
    const auto* detector = FindOnEventSystem<InputDetector>();
    return {Attention::Means::Selection, chainFrom(EventSystem::Current()->Selected(), {}),
            !(detector && detector->ButtonWasPressed("Submit"))};
  }

  if (const PressPtr finger = presses.size() == 1 && presses[0]->FingerID ? presses[0] : nullptr) {
    const PointerData* pointer = module->PointerForIndex(*finger->FingerID);
    if (!pointer) return {};
    return {Attention::Means::Finger, chainFrom(pointer->pressRaycast.object.Get(), pointer->pressPosition),
            !finger->IsSloppy(restSlopInches * ScreenResolution::DPI())};
  }
  const PointerData* mouse = hasCursor() ? module->PointerForIndex(PointerData::LeftButton) : nullptr;
  if (!mouse) return {};
  return {Attention::Means::Mouse, chainFrom(module->MouseRestsOn(), mouse->position),
          presses.empty() && actions.empty()};
}

bool Attention::RestsOn(const SceneObject& object) const {
  return Rests && std::ranges::count(Objects, &object, &Ref<SceneObject>::Get) > 0;
}

bool InputManager::hasCursor() const {
  const CompositeInputModule* module = moduleAtWork();
  if (module && module->AllowPersistentSelection()) return false;
  if (disableCursor || !hasFocus || !lastMouseTime) return false;
  return mouseTimeout < 0 || lastTouchTime <= lastMouseTime ||
         Clock::Main().UnscaledTime() <= *lastMouseTime + mouseTimeout;
}

void InputManager::sample() {
  const Clock& clock = Clock::Main();
  if (std::exchange(sampledIn, clock.FrameCount()) == clock.FrameCount()) return;

  const InputState& input = Platform::Main().Input();
  actions.clear();
  for (const MouseButton button : {MouseButton::Left, MouseButton::Right, MouseButton::Middle})
    sampleButton(input, button);
  if (!actions.empty() || input.mouseButtons.Any() || (input.touches.empty() && input.mouseMovement != vec2(0)))
    lastMouseTime = clock.UnscaledTime();
  if (!simulateMouseWithTouches) sampleTouches(input);
  presses.assign(contacts.begin(), contacts.end());

  for (const auto& [down, press] : actions) {
    if (down)
      DispatchEvent(*this, eventOf<PressStartedEvent>(press));
    else
      DispatchEvent(*this, eventOf<PressEndedEvent>(press));
  }
}

void InputManager::sampleButton(const InputState& input, MouseButton button) {
  const auto found = std::ranges::find(contacts, button, &Press::Button);
  Contact press = found == contacts.end() ? nullptr : *found;
  if (press) moveTo(*press, input.mouse);
  for (int changes = changesOf(button, press != nullptr); changes > 0; --changes) {
    if (press)
      end(std::exchange(press, nullptr));
    else
      press = start({.Button = button}, input.mouse);
  }
}

int InputManager::changesOf(MouseButton button, bool down) const {
  auto* provider = Object().Find<IMousePressProvider>();
  return provider ? provider->GetMouseActions(button, down) : actionsOf(button, down);
}

int MacControlClick::GetMouseActions(MouseButton button, bool down) {
  const InputState& input = Platform::Main().Input();
  const bool isHeld = input.keys.Held(Key::LeftControl) || input.keys.Held(Key::RightControl);
  if (!isHeld || Device::Main().facts.platform != PlatformKind::MacOS) return actionsOf(button, down);
  if (button == MouseButton::Left) return down;
  const bool stands =
      button == MouseButton::Right && !input.mouseButtons.Held(button) && !input.mouseButtons.Changes(button);
  return actionsOf(stands ? MouseButton::Left : button, down);
}

void InputManager::sampleTouches(const InputState& input) {
  for (const InputState::Touch& touch : input.touches) {
    if (touch.type != TouchType::Direct) continue;
    lastTouchTime = Clock::Main().UnscaledTime();
    const auto found = std::ranges::find(contacts, touch.fingerID, &Press::FingerID);
    const bool isNew = found == contacts.end();
    const Contact press = isNew ? start({.FingerID = touch.fingerID}, touch.position) : *found;
    if (!isNew) moveTo(*press, touch.position);
    if (touch.phase == TouchPhase::Ended) end(press);
  }
  // If a finger is missing in the input although its touch hasn't ended, the system has taken the touch away, for
  // example because the window has lost the focus. The press then ends outside of the screen, where it can't hit
  // anything.
  for (const Contact& press : std::vector(contacts))
    if (press->FingerID && std::ranges::count(input.touches, *press->FingerID, &InputState::Touch::fingerID) == 0) {
      moveTo(*press, vec2(-1));
      end(press);
    }
}

auto InputManager::start(Press press, vec2 position) -> Contact {
  press.Down = press.Current = InputSample::At(position);
  press.PreviousPosition = position;
  const Contact& contact = contacts.emplace_back(std::make_shared<Press>(std::move(press)));
  actions.push_back({true, contact});
  return contact;
}

void InputManager::end(const Contact& press) {
  press->Ended = true;
  actions.push_back({false, press});
  std::erase(contacts, press);
}

DESCRIBE_RECORD(MacControlClick, void)
DESCRIBE_RECORD(InputManager, void, MEMBER(simulateMouseWithTouches, "simulateMouseWithTouches"),
                MEMBER(disableCursor, "disableCursor"), MEMBER(mouseTimeout, "mouseTimeout"))

}  // namespace client::ui
