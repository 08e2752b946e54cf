#include "platform/ui/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace platform {
namespace {

// After this time, in seconds, content that springs back has done about 60 % of the way.
constexpr float springTime = 0.1f;
constexpr float slowest = 5;
// A press on content that glides faster than this is meant to stop it, and clicks nothing.
constexpr float fastestToAimAt = 100;

// Returns how far content moves when it is pulled beyond its end by `over`. The farther it is pulled, the less it
// follows, and it always moves by less than the view's `length`.
float rubber(float over, float length) {
  return (1 - 1 / (std::abs(over) * 0.55f / length + 1)) * length * (over < 0 ? -1.0f : 1.0f);
}

// Returns the next position on the way to a target, as if pulled by a critically damped spring, which doesn't
// oscillate.
float spring(float from, float to, float& velocity, float seconds) {
  const float omega = 2 / springTime;
  const float decay = std::exp(-omega * seconds);
  const float change = from - to;
  const float step = (velocity + omega * change) * seconds;
  velocity = (velocity - omega * step) * decay;
  return to + (change + step) * decay;
}

}  // namespace

ScrollView::Span ScrollView::span() {
  const Rect area = RectOf(view()).Area();
  Span span{area.Min(), area.Max(), area.Min(), area.Max()};
  if (!content) return span;
  Transform& transform = TransformOf(*content);
  const Rect inside = RectOf(*content).Area();
  const vec2 place(transform.LocalPosition());
  const vec2 scale(transform.LocalScale());
  span.contentMin = place + inside.Min() * scale;
  span.contentMax = place + inside.Max() * scale;
  return span;
}

vec2 ScrollView::overshoot(vec2 moved) {
  if (movement == ScrollMovement::Unrestricted) return vec2(0);
  const Span at = span();
  vec2 back(0);
  for (int i = 0; i < 2; ++i) {
    const float min = at.contentMin[i] + moved[i];
    const float max = at.contentMax[i] + moved[i];
    // Content that is smaller than the view lies at the view's left and upper edges.
    const bool fits = max - min <= at.viewMax[i] - at.viewMin[i];
    const float toMin = at.viewMin[i] - min;
    const float toMax = at.viewMax[i] - max;
    if (fits) {
      back[i] = i == 0 ? toMin : toMax;
    } else {
      back[i] = toMin < 0 ? toMin : toMax > 0 ? toMax : 0;
    }
    if (std::abs(back[i]) < 0.01f) back[i] = 0;
  }
  return ownAxes(back);
}

void ScrollView::moveContent(vec2 by) {
  if (content && by != vec2(0)) RectOf(*content).SetAnchoredPosition(RectOf(*content).AnchoredPosition() + by);
}

vec2 ScrollView::NormalizedPosition() {
  const Span at = span();
  vec2 position(1);
  for (int i = 0; i < 2; ++i) {
    const float hidden = (at.contentMax[i] - at.contentMin[i]) - (at.viewMax[i] - at.viewMin[i]);
    if (hidden > 0.01f) position[i] = (at.viewMin[i] - at.contentMin[i]) / hidden;
  }
  return position;
}

void ScrollView::SetNormalizedPosition(vec2 position) {
  const Span at = span();
  vec2 by(0);
  for (int i = 0; i < 2; ++i) {
    const float hidden = (at.contentMax[i] - at.contentMin[i]) - (at.viewMax[i] - at.viewMin[i]);
    if (hidden > 0.01f && std::isfinite(position[i])) by[i] = at.viewMin[i] - position[i] * hidden - at.contentMin[i];
  }
  moveContent(by);
}

void ScrollView::Shift(vec2 by) {
  contentStart += by;
  lastPlace += by;
  moveContent(by);
}

void ScrollView::DragPrepared(PointerData& pointer) {
  if (pointer.button != PointerData::Button::Left) return;
  if (std::exchange(glides, false)) pointer.eligibleForClick = false;
  velocity = vec2(0);
}

void ScrollView::DragBegan(PointerData& pointer) {
  const std::optional<vec2> place = ScreenToLocal(view(), pointer.position);
  if (pointer.button != PointerData::Button::Left || !content || !place) return;
  dragging = true;
  dragStart = *place;
  contentStart = RectOf(*content).AnchoredPosition();
}

void ScrollView::Dragged(PointerData& pointer) {
  const std::optional<vec2> place = ScreenToLocal(view(), pointer.position);
  if (!dragging || !content || !place) return;
  vec2 by = contentStart + ownAxes(*place - dragStart) - RectOf(*content).AnchoredPosition();
  const vec2 back = overshoot(by);
  by += back;
  if (movement == ScrollMovement::Elastic) {
    const vec2 size = RectOf(view()).Size();
    for (int i = 0; i < 2; ++i)
      if (back[i] != 0) by[i] -= rubber(back[i], size[i]);
  }
  moveContent(by);
}

void ScrollView::DragEnded(PointerData& pointer) {
  if (pointer.button == PointerData::Button::Left) dragging = false;
}

void ScrollView::Scrolled(PointerData& pointer) {
  vec2 notches = pointer.scrollDelta;
  // A plain wheel also scrolls a view that can only move sideways.
  if (horizontal && !vertical && notches.x == 0) notches.x = -notches.y;
  const vec2 by = ownAxes(vec2(-notches.x, -notches.y) * wheelStep);
  velocity = vec2(0);
  moveContent(by + (movement == ScrollMovement::Unrestricted ? vec2(0) : overshoot(by)));
  pointer.used = true;
}

void ScrollView::glide(float seconds) {
  const vec2 back = overshoot();
  if (back == vec2(0) && velocity == vec2(0)) return;
  vec2 by(0);
  for (int i = 0; i < 2; ++i) {
    if (back[i] != 0 && movement == ScrollMovement::Elastic) {
      by[i] = spring(0, back[i], velocity[i], seconds);
      // The last bit is done at once, because the spring would never quite arrive.
      if (std::abs(back[i] - by[i]) < 0.5f) {
        by[i] = back[i];
        velocity[i] = 0;
      }
    } else if (inertia) {
      velocity[i] *= std::pow(1 - deceleration, seconds);
      if (std::abs(velocity[i]) < slowest) velocity[i] = 0;
      by[i] = velocity[i] * seconds;
    } else {
      velocity[i] = 0;
    }
  }
  if (movement == ScrollMovement::Clamped) by += overshoot(by);
  moveContent(by);
}

void ScrollView::onEnable() {
  dragging = false;
  if (content) lastPlace = RectOf(*content).AnchoredPosition();
}
void ScrollView::onDisable() {
  dragging = glides = false;
  velocity = vec2(0);
}

void ScrollView::onLateUpdate() {
  if (!content) return;
  const auto seconds = static_cast<float>(runtime::Clock::Main().UnscaledDeltaTime());
  const vec2 place = RectOf(*content).AnchoredPosition();
  if (dragging && inertia && seconds > 0) {
    // This is the speed of the last moments, with which the content glides on when it is released.
    velocity = glm::mix(velocity, (place - lastPlace) / seconds, std::min(seconds * 10, 1.0f));
  } else if (!dragging && seconds > 0) {
    glide(seconds);
    glides = glm::distance(RectOf(*content).AnchoredPosition(), place) > fastestToAimAt * seconds;
  }
  lastPlace = RectOf(*content).AnchoredPosition();
  const vec2 position = NormalizedPosition();
  if (std::exchange(lastPosition, position).value_or(position) != position) OnChanged.Raise(position);
}

void ScrollView::watch(Fingerprint& print) {
  const Span at = span();
  print << at.viewMin << at.viewMax << at.contentMin << at.contentMax;
  print << static_cast<const void*>(horizontalBar.Get()) << static_cast<const void*>(verticalBar.Get());
}

void ScrollView::arrange(Axis axis) {
  // After a change of size, the content may have to lie elsewhere. It moves there at once instead of springing back,
  // because nobody has pulled it.
  const Span at = span();
  const vec2 sizes = at.contentMax - at.contentMin + at.viewMax - at.viewMin;
  if (sizes != lastSizes && !dragging) moveContent(overshoot());
  lastSizes = sizes;
  follow(axis == Axis::Horizontal ? horizontalBar.Get() : verticalBar.Get(), axis);
}

void ScrollView::follow(ScrollBar* bar, Axis axis) {
  const int along = static_cast<int>(axis);
  if (bar != listeningTo[along]) {
    listeningTo[along] = bar;
    barMoved[along].reset();
    if (bar)
      barMoved[along] = bar->OnChanged.Listen([this, along](float value) {
        velocity = vec2(0);
        vec2 position = NormalizedPosition();
        position[along] = value;
        SetNormalizedPosition(position);
      });
  }
  if (!bar) return;
  const Span at = span();
  const float length = at.contentMax[along] - at.contentMin[along];
  bar->Follow(NormalizedPosition()[along], length > 0 ? (at.viewMax[along] - at.viewMin[along]) / length : 1);
}

void ScrollbarAutoHider::onLateUpdate() {
  const auto* scroll = Object().Find<ScrollView>();
  if (!scroll || !scroll->content) return;
  const vec2 room = RectOf(scroll->viewport ? *scroll->viewport : Object()).Size();
  const vec2 hidden = RectOf(*scroll->content).Size() - room;
  if (scroll->horizontalBar) scroll->horizontalBar->Object().SetActive(hidden.x > 0.01f);
  if (scroll->verticalBar) scroll->verticalBar->Object().SetActive(hidden.y > 0.01f);
}

DESCRIBE_RECORD(ScrollbarAutoHider, void)
DESCRIBE_RECORD(ScrollView, void, MEMBER(content, "content"), MEMBER(viewport, "viewport"),
                MEMBER(horizontal, "horizontal"), MEMBER(vertical, "vertical"), MEMBER(movement, "movement"),
                MEMBER(inertia, "inertia"), MEMBER(deceleration, "deceleration"), MEMBER(wheelStep, "wheelStep"),
                MEMBER(horizontalBar, "horizontalBar"), MEMBER(verticalBar, "verticalBar"),
                MEMBER(OnChanged, "onChanged"))

}  // namespace platform
