#include "client/ui/tooltips/tooltip_activator.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/tooltips/tooltip_positioner.h"
#include "platform/app.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr double secondsBetweenLooks = 0.2;

}  // namespace

float InputManagerTooltipProcessor::TooltipAge() const {
  return static_cast<float>(Clock::Main().UnscaledTime() - tooltipStart);
}

void InputManagerTooltipProcessor::onUpdate() {
  const std::optional<vec2> position = pointer();
  // Something may come to lie under a pointer that rests on nothing, but not in each frame.
  const double now = Clock::Main().UnscaledTime();
  if (std::exchange(lookedAt, position) == position && !currentTooltip && now < nextLook) return;
  nextLook = now + secondsBetweenLooks;
  const bool isThere = position && (touch || InputManager::Find().Cursor());
  TooltipSource* const source = isThere ? sourceAt(*position) : nullptr;
  if (source == currentTooltip.Get()) return;
  currentTooltip = source;
  tooltipStart = now;
}

std::optional<vec2> InputManagerTooltipProcessor::pointer() {
  InputManager& input = InputManager::Find();
  const std::vector<PressPtr>& presses = input.Presses();
  if (input.AnyPressEnded() || presses.size() != 1) touch.reset();
  if (input.AnyPressStarted() && presses.size() == 1 && presses.front()->FingerID)
    touch = presses.front()->Down.Position;
  return presses.empty() ? std::optional(Platform::Main().Input().mouse) : touch;
}

TooltipSource* InputManagerTooltipProcessor::sourceAt(vec2 position) {
  const EventSystem* events = EventSystem::Current();
  if (!events) return nullptr;
  events->RaycastAll(position, hits);
  return hits.empty() || !hits.front().object ? nullptr : hits.front().object->FindAbove<TooltipSource>();
}

void TooltipActivator::onLateUpdate() {
  TooltipSource* const chosen = choose();
  const std::uint64_t version = chosen ? chosen->Version() : 0;
  if (std::exchange(drawnVersion, version) == version && chosen == activeTooltip.Get()) return;
  activeTooltip = chosen;
  if (shown) shown->Destroy();
  shown = nullptr;
  std::string text = chosen ? chosen->Data() : "";
  if (text.empty()) return;
  shown = &WriteTooltip(*tooltipTemplate, Object(), std::move(text));
  if (auto* fingers = BesideEventSystem<MouseOrTouchInputModule>()) fingers->KeepFingersFromClicking();
  OrThrow(Object().Find<DefaultTooltipPositioner>()).Place(*shown, *chosen);
}

TooltipSource* TooltipActivator::choose() const {
  for (auto* processor : Object().FindAll<ITooltipPressProcessor>()) {
    TooltipSource* const candidate = processor->CurrentTooltip();
    if (!candidate) continue;
    const bool isDue = !activeTooltip && processor->TooltipAge() >= delayOf(*candidate, processor->TooltipIsTouch());
    return isDue || candidate == activeTooltip.Get() ? candidate : nullptr;
  }
  return nullptr;
}

float TooltipActivator::delayOf(const TooltipSource& source, bool isTouch) const {
  const auto* other = source.Object().Find<TooltipDelayOverride>();
  const float own = !other ? -1 : isTouch ? other->TouchDelay : other->CursorDelay;
  return own >= 0 ? own : isTouch ? TouchDelay : CursorDelay;
}

SceneObject& WriteTooltip(const Template& tooltip, SceneObject& parent, std::string text) {
  SceneObject& box = tooltip.Instantiate(&parent);
  Label& label = OrThrow(box.FindBelow<Label>());
  label.SetText(std::move(text));
  RebuildLayout(box);
  const float spare = RectOf(label).Size().x - label.PreferredSize().x - 1;
  RectOf(box).SetSize(RectOf(box).Size() - vec2(std::max(spare, 0.f), 0));
  RebuildLayout(box);
  return box;
}

DESCRIBE_RECORD(InputManagerTooltipProcessor, void)
DESCRIBE_RECORD(TooltipActivator, void, MEMBER(CursorDelay, "cursorDelay"), MEMBER(TouchDelay, "touchDelay"),
                MEMBER(tooltipTemplate, "tooltipTemplate"))

}  // namespace client::ui
