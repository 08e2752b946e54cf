/*
 * Turns the presses of the InputManager into down, up, click and long-press events for every
 * object under the point where the press began. A tracker for each pair of object and button links
 * the steps: pressStarted() sets it up, onUpdate() watches how long and how steadily it is held,
 * and pressEnded() decides between a click and a plain release. The tracker outlives its press for
 * a short time, so that the next press can continue a series of clicks.
 */
#include "client/ui/input/click_dispatcher.h"

#include <algorithm>
#include <utility>

#include "client/core/screen/resolution.h"
#include "client/ui/input/input_manager.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

// The slop limits are in inches, so that they mean the same distance on each screen. At 160 DPI,
// 0.1 inches are 16 pixels.
float pixels(float inches) { return inches * ScreenResolution::DPI(); }

template <class Event>
void send(const Ref<SceneObject>& object, PressPtr press, Event event = {}) {
  event.press = std::move(press);
  // The object may have been destroyed during the press, and then nothing is sent.
  if (object) DispatchEvent(*object, std::move(event));
}

}  // namespace

bool ClickDispatcher::IsClick(const Press& press) const {
  return press.Ended && press.Current.UnscaledTime - press.Down.UnscaledTime < clickTimeout &&
         !press.IsSloppy(pixels(clickSlopInches));
}

void ClickDispatcher::onStart() {
  const InputManager& input = InputManager::Find();
  listening = {AddListener<PressStartedEvent>(input, [this](PressEvent& event) { pressStarted(event.press); }),
               AddListener<PressEndedEvent>(input, [this](PressEvent& event) { pressEnded(event.press); })};
}

auto ClickDispatcher::trackerOf(const Ref<SceneObject>& object, const Press& press) -> Tracker* {
  const auto found = std::ranges::find_if(
      trackers, [&](const Tracker& each) { return each.object == object && each.press->Button == press.Button; });
  return found == trackers.end() ? nullptr : &*found;
}

bool ClickDispatcher::continuesSeries(const Press& last, const Press& next) const {
  // The pause is measured from the end of the last press to the start of the next, so the length
  // of the presses doesn't matter. With a timeout of 0.3, a press that ended at 5.0 can be
  // continued until 5.3.
  return next.Down.UnscaledTime <= last.Current.UnscaledTime + clickConsecutiveTimeout &&
         glm::distance(last.Current.Position, next.Down.Position) <= pixels(clickConsecutiveSlopInches);
}

void ClickDispatcher::pressStarted(const PressPtr& press) {
  if (!press->Down.Hit) return;
  for (const Ref<SceneObject>& object : press->Down.Hit->Transforms) {
    Tracker* const last = trackerOf(object, *press);
    // The object is already held with this button by another press. The new press is ignored for
    // this object, and pressEnded() skips it too, because the tracker holds a different press.
    if (last && last->down) continue;
    // Carries over the clicks so far. The count rises only when the press ends as a click, so a
    // second quick click reports 2.
    const int clicks = last && continuesSeries(*last->press, *press) ? last->clicks : 0;
    (last ? *last : trackers.emplace_back()) = {.object = object, .press = press, .clicks = clicks};
    send<DownEvent>(object, press);
  }
}

void ClickDispatcher::pressEnded(const PressPtr& press) {
  if (!press->Down.Hit) return;
  for (const Ref<SceneObject>& object : press->Down.Hit->Transforms) {
    Tracker* const tracker = trackerOf(object, *press);
    if (!tracker || tracker->press != press) continue;
    tracker->down = false;
    // Sent before the click or release. If the finger had strayed, watchHold() has already sent
    // this event, and `hold` is no longer Long.
    if (tracker->hold == Hold::Long) send<LongPressEndedEvent>(object, press);
    if (IsClick(*press)) {
      ClickedEvent click;
      click.Consecutive = ++tracker->clicks;
      send(object, press, std::move(click));
    } else {
      // A press that isn't a click breaks the series, so the next click counts as 1 again.
      tracker->clicks = 0;
      send<UpEvent>(object, press);
    }
  }
}

void ClickDispatcher::onUpdate() {
  for (Tracker& tracker : trackers)
    if (tracker.down) watchHold(tracker);
  // A released tracker is kept exactly as long as continuesSeries() could still accept a new
  // press. One that is held stays for any length of time, unless its object is gone.
  std::erase_if(trackers, [this, now = Clock::Main().UnscaledTime()](const Tracker& tracker) {
    return !tracker.object || (!tracker.down && now > tracker.press->Current.UnscaledTime + clickConsecutiveTimeout);
  });
}

void ClickDispatcher::watchHold(Tracker& tracker) const {
  const Press& press = *tracker.press;
  if (press.IsSloppy(pixels(longPressSlopInches))) {
    // Sloppy is final for this press, since the other branch starts only from Short. The exchange
    // returns the previous state, so the end is sent once, and only if a start was sent.
    if (std::exchange(tracker.hold, Hold::Sloppy) == Hold::Long)
      send<LongPressEndedEvent>(tracker.object, tracker.press);
  } else if (tracker.hold == Hold::Short && Clock::Main().UnscaledTime() > press.Down.UnscaledTime + longPressTimeout) {
    tracker.hold = Hold::Long;
    send<LongPressStartedEvent>(tracker.object, tracker.press);
  }
}

DESCRIBE(DownEvent, PressEvent)
DESCRIBE(UpEvent, PressEvent)
DESCRIBE(ClickedEvent, UpEvent)
DESCRIBE(LongPressEvent, PressEvent)
DESCRIBE(LongPressStartedEvent, LongPressEvent)
DESCRIBE(LongPressEndedEvent, LongPressEvent)
DESCRIBE_RECORD(ClickDispatcher, void, MEMBER(clickTimeout, "clickTimeout"), MEMBER(clickSlopInches, "clickSlopInches"),
                MEMBER(clickConsecutiveTimeout, "clickConsecutiveTimeout"),
                MEMBER(clickConsecutiveSlopInches, "clickConsecutiveSlopInches"),
                MEMBER(longPressTimeout, "longPressTimeout"), MEMBER(longPressSlopInches, "longPressSlopInches"))

}  // namespace client::ui
