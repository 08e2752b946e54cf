#include "client/ui/navigation/input_context.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <utility>

#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/input_detector.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

// A person who has typed a letter counts as still typing for this many seconds. The time is long, because a new screen
// may make the person pause.
constexpr double longestPause = 5;

int priorityOf(const Selectable* control) {
  int sum = 0;
  for (const auto* part : control->Object().FindAll<InitialSelectionPriority>()) sum += part->Priority();
  return sum;
}

SceneObject* objectOf(const Selectable* control) { return control ? &control->Object() : nullptr; }

// Selects a control. A text field resumes, so that the next letter doesn't replace what the person has begun to write.
bool selectAsItWas(Selectable* control) {
  auto* const field = dynamic_cast<TextInput*>(control);
  if (!field || !IsSelectionAllowed(field)) return SelectIfAllowed(control);
  field->Resume();
  return true;
}

}  // namespace

Selectable* SelectedControl() {
  const EventSystem* events = EventSystem::Current();
  return events && events->Selected() ? events->Selected()->Find<Selectable>() : nullptr;
}

bool IsUsable(const Selectable* control) { return control && IsLive(*control) && control->IsInteractable(); }

bool IsTyping() {
  const auto* field = dynamic_cast<const TextInput*>(SelectedControl());
  return field && field->IsFocused();
}

std::vector<Selectable*> InputContext::AvailableSelectables() const {
  return listSelectables ? listSelectables() : std::vector<Selectable*>();
}

std::vector<Selectable*> InputContext::allSelectables() const {
  std::vector<Selectable*> controls = AvailableSelectables();
  if (SuppressGlobalInput) return controls;
  for (const SelectionGroup* group : Listed<SelectionGroup>::All()) {
    if (!group->inEveryContext || !IsLive(*group)) continue;
    for (Selectable* control : group->Object().FindAllBelow<Selectable>())
      if (std::ranges::count(controls, control) == 0) controls.push_back(control);
  }
  return controls;
}

bool InputContext::Contains(const Selectable* control) const {
  return std::ranges::count(allSelectables(), control) > 0;
}

Selectable* InputContext::GetInitialSelection() const {
  // Controls that can't be navigated to are meant for pointers only.
  std::vector<Selectable*> usable = AvailableSelectables();
  std::erase_if(usable, std::not_fn(CanBeNavigatedTo));
  if (usable.empty()) return nullptr;

  const auto preferred = std::ranges::find_if(initialSelectionPriority, IsUsable, &Ref<Selectable>::Get);
  if (preferred == initialSelectionPriority.end()) return *std::ranges::max_element(usable, {}, priorityOf);
  return std::ranges::count(usable, preferred->Get()) > 0 ? preferred->Get() : usable.front();
}

Selectable* InputContext::GetSelectionInNextGroup(const Selectable* current, bool backwards) const {
  const auto groupOf = [](const Selectable* control) { return control->Object().FindAbove<SelectionGroup>(); };
  // The best control of each group. The groups are in the order of their first controls.
  std::vector<Selectable*> best;
  for (Selectable* control : allSelectables()) {
    if (!CanBeNavigatedTo(control) || !IsUsable(control) || IsOutOfSight(*control)) continue;
    const auto known = std::ranges::find(best, groupOf(control), groupOf);
    if (known == best.end()) {
      best.push_back(control);
    } else if (priorityOf(control) > priorityOf(*known)) {
      *known = control;
    }
  }
  if (best.size() < 2) return nullptr;
  const auto here = current ? std::ranges::find(best, groupOf(current), groupOf) : best.end();
  if (here == best.end()) return best.front();
  const std::size_t index = here - best.begin();
  return best[(index + (backwards ? best.size() - 1 : 1)) % best.size()];
}

Subscription InputContextManager::AddContext(InputContextPtr context) {
  if (std::ranges::count(stack, context, &Entry::context) > 0)
    throw std::logic_error(
        "InputContextManager.PushContext: Cannot push an input context that is already on the stack.");

  const auto above =
      std::ranges::upper_bound(stack, context->Layer, {}, [](const Entry& entry) { return entry.context->Layer; });
  const bool becomesActive = above == stack.end();
  if (becomesActive) RememberSelection();
  stack.insert(above, {context, nullptr});
  // BlockInput() adds a context to the top layer. If the person is typing, their text field then stays selected, so
  // that they can go on.
  const bool typesOn = context->Layer == InputContext::TopLayer && IsTyping();
  if (becomesActive && !typesOn) RefreshSelection();
  showNewest();

  return Subscription(context.get(), [manager = Ref<InputContextManager>(this), context](void*) {
    if (manager) manager->remove(context);
  });
}

void InputContextManager::remove(const InputContextPtr& context) {
  const bool wasActive = stack.back().context == context;
  std::erase_if(stack, [&](const Entry& entry) { return entry.context == context; });
  if (!wasActive) return;

  ReturnToSelection();
  showNewest();
}

// Called after the stack has changed. If another context is in front now, closes an open dropdown list and updates
// PressGuard. The contexts that BlockInput() adds are ignored here, because they show nothing on the screen.
void InputContextManager::showNewest() {
  const auto blocks = [](const Entry& entry) { return entry.context->Layer == InputContext::TopLayer; };
  const auto front = std::find_if_not(stack.rbegin(), stack.rend(), blocks);
  if (std::exchange(shown, front->context) == front->context) return;
  // An open dropdown list would cover the new context, and take its first click and its Escape.
  if (Dropdown* open = Dropdown::Opened()) {
    for (Entry& entry : stack)
      if (entry.lastSelection && entry.lastSelection->IsBelow(open->Object())) entry.lastSelection = &open->Object();
    open->Close();
  }
  if (std::exchange(front->isSeen, true)) {
    PressGuard.End();  // the person already knows this context, so no press is too early
  } else {
    PressGuard.Follow();
  }
}

// When a text field is covered or disappears, the person may type on without looking up. So after each further letter,
// PressGuard rejects early presses again: they may be meant for the field. This function reads the key strokes, because
// a window receives text only while a text field has the focus.
void InputContextManager::onUpdate() {
  const auto& strokes = Platform::Main().Input().strokes;
  const auto writes = [](const auto& stroke) {
    return (Key::A <= stroke.key && stroke.key <= Key::Digit9) || stroke.key == Key::Other;
  };
  const auto isForm = [](const Entry& entry) { return entry.lastSelection && entry.lastSelection->Find<TextInput>(); };
  // A person who has pressed Return looks at the screen again, and no longer counts as typing.
  if (std::ranges::count(strokes, Key::Return, &InputState::Stroke::key) > 0) wroteAt = never;
  if (std::ranges::none_of(strokes, writes)) return;
  const double now = Clock::Main().UnscaledTime();
  if (IsTyping()) {
    wroteInto = SelectedControl();
  } else if (std::any_of(stack.begin(), stack.end() - 1, isForm) || (!wroteInto && now - wroteAt < longestPause)) {
    PressGuard.Begin();
  } else {
    return;
  }
  wroteAt = now;
}

bool InputContextManager::TakesPress(const Selectable* control) {
  const auto* harmless = control ? control->Object().Find<IHarmlessPress>() : nullptr;
  const auto* navigator = Object().Find<AxialSelectionNavigator>();
  return PressGuard.Takes(control, navigator ? navigator->LastMove().at : 0, harmless && harmless->LosesNothing());
}

void InputContextManager::RememberSelection() {
  if (SceneObject* selected = objectOf(SelectedControl())) stack.back().lastSelection = selected;
}

void InputContextManager::ReturnToSelection() {
  const Ref<SceneObject> before = stack.back().lastSelection;
  auto* const control = before ? before->Find<Selectable>() : nullptr;
  if (CanBeNavigatedTo(control) && selectAsItWas(control)) return;
  RefreshSelection();
  // RefreshSelection() has cleared `lastSelection`. It is restored for the next call: perhaps the control can't be
  // selected now only because a pointer is in use.
  stack.back().lastSelection = before;
}

void InputContextManager::RefreshSelection() {
  stack.back().lastSelection = nullptr;
  if (!selectAsItWas(ActiveContext().GetInitialSelection())) SelectIfAllowed(nullptr);
}

bool IsSelectionAllowed(const Selectable* control) {
  const EventSystem* events = EventSystem::Current();
  if (!events) return false;
  if (!control) return true;
  const auto* contexts = FindOnEventSystem<InputContextManager>();
  if (contexts && !contexts->ActiveContext().Contains(control)) return false;
  const auto* module = dynamic_cast<const CompositeInputModule*>(events->CurrentModule());
  return !module || module->AllowPersistentSelection() || dynamic_cast<const TextInput*>(control);
}

bool SelectIfAllowed(Selectable* control) {
  if (!IsSelectionAllowed(control)) return false;
  EventSystem::Current()->Select(objectOf(control));
  return true;
}

Subscription BlockInput() {
  auto* contexts = FindOnEventSystem<InputContextManager>();
  if (!contexts) return nullptr;
  return contexts->AddContext(std::make_shared<InputContext>(InputContext::TopLayer, /*SuppressGlobalInput=*/true));
}

bool InputIsBlocked() {
  const auto* contexts = FindOnEventSystem<InputContextManager>();
  return contexts && contexts->ActiveContext().Layer == InputContext::TopLayer;
}

Steps<Wait> BlockAccidentalTaps() {
  constexpr double secondsOfTapping = 1.5;
  Subscription blocked = BlockInput();
  bool taps = false;
  for (const double end = Clock::Main().UnscaledTime() + secondsOfTapping; Clock::Main().UnscaledTime() < end;) {
    const auto* detector = FindOnEventSystem<InputDetector>();
    taps = taps || (detector && detector->ButtonWasPressed("Submit"));
    co_yield NextFrame{};
  }
  blocked.reset();
  // If the person has pressed "Submit" while the input was blocked, they may not have looked at the screen yet. So
  // their next press is rejected, too, if it comes too early.
  auto* contexts = FindOnEventSystem<InputContextManager>();
  if (contexts && taps) contexts->PressGuard.Begin();
}

Steps<Wait> WithBlockingInputContext(Wait steps) {
  const Subscription blocked = BlockInput();
  co_yield std::move(steps);
}

DESCRIBE_RECORD(SelectionGroup, void, MEMBER(inEveryContext, "inEveryContext"))
DESCRIBE_RECORD(InputContextManager, void)

}  // namespace client::ui
