/*
 * Decides which presses get a reaction, and raises events with the outcome.
 * FilteredPressEventActions listens to the InputManager, puts the press to its filters in
 * letsThrough, and raises onSuccess or onFail. The filters store nothing about a press, so they
 * can be asked at any time.
 */
#include "client/ui/input/press_filters.h"

#include <algorithm>

#include "client/ui/input/input_manager.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/live.h"

namespace client::ui {

// An object without filters lets every press through, because all_of is true for an empty list.
bool PressFilter::AllMatch(const SceneObject& object, const Press& press) {
  return std::ranges::all_of(object.FindAll<PressFilter>(), [&](const auto* filter) { return filter->Matches(press); });
}

bool PressKindFilter::Matches(const Press& press) const {
  if (!press.Button) return touch;
  return press.Button == MouseButton::Left ? left : press.Button == MouseButton::Right ? right : middle;
}

// Looks at the InputManager's cursor and not at the press. No cursor counts as touch, whatever the
// reason for its absence.
bool FilterPressByTouch::Matches(const Press&) const {
  return InputManager::Find().Cursor().has_value() == (RespondsTo == PressType::Click);
}

bool FilteredPressEventActions::letsThrough(const Press& press) const {
  const auto matches = [&](const auto& filter) { return filter && filter->Matches(press); };
  return std::ranges::all_of(Object().FindAll<PressFilter>(),
                             [&](PressFilter* filter) {
                               // With a FilterPressWithinHierarchy and two PressKindFilters on the
                               // object, and only the latter two in `matchAny`, a press must be
                               // within the hierarchy and match at least one of the two kinds. An
                               // empty reference in `matchAny` never matches.
                               return std::ranges::count(matchAny, filter, &Ref<PressFilter>::Get) || matches(filter);
                             }) &&
         (matchAny.empty() || std::ranges::any_of(matchAny, matches));
}

void FilteredPressEventActions::onStart() {
  listening = AddListener<PressEvent>(InputManager::Find(), [this](PressEvent& event) {
    const bool wanted = dynamic_cast<PressStartedEvent*>(&event) ? handlePressStart : handlePressEnd;
    // The subscription is made once, in onStart, so IsLive is asked again for each event.
    if (wanted && IsLive(*this)) (letsThrough(*event.press) ? onSuccess : onFail).Raise(event.press);
  });
}

DESCRIBE_RECORD(PressKindFilter, void, MEMBER(touch, "touch"), MEMBER(left, "left"), MEMBER(right, "right"),
                MEMBER(middle, "middle"))
DESCRIBE_RECORD(FilterPressWithinHierarchy, void)
DESCRIBE_RECORD(FilterPressByTouch, void, MEMBER(RespondsTo, "respondsTo"))
DESCRIBE_RECORD(FilteredPressEventActions, void, MEMBER(handlePressStart, "handlePressStart"),
                MEMBER(handlePressEnd, "handlePressEnd"), MEMBER(matchAny, "matchAny"), MEMBER(onSuccess, "onSuccess"),
                MEMBER(onFail, "onFail"))

}  // namespace client::ui
