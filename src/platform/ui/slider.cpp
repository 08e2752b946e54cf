/*
 * Turns pointer positions and moves into a value within limits, and shows it by anchoring the fill
 * and the handle. Pointer input passes through follow() and PlaceAlong() to SetValue(), which
 * limits the value, updates the display and then raises OnChanged. A press sets `grip`, which
 * later drags subtract.
 */
#include "platform/ui/slider.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/canvas.h"

namespace platform {

std::optional<float> PlaceAlong(const SceneObject& object, SlideDirection direction, vec2 screenPoint) {
  const std::optional<vec2> point = ScreenToLocal(object, screenPoint);
  const Rect area = RectOf(object).Area();
  const int along = static_cast<int>(AxisOf(direction));
  if (!point || area.Size()[along] <= 0) return std::nullopt;
  // On an area from -50 to 50, a point at 20 gives 0.7, or 0.3 if reversed. Points outside give
  // results below 0 or above 1, so callers must clamp.
  const float place = ((*point)[along] - area.Min()[along]) / area.Size()[along];
  return IsReversed(direction) ? 1 - place : place;
}

void AnchorAlong(const SceneObject& object, SlideDirection direction, float from, float to) {
  RectTransform& rect = RectOf(object);
  const int along = static_cast<int>(AxisOf(direction));
  vec2 min = rect.AnchorMin();
  vec2 max = rect.AnchorMax();
  // Reversing swaps the two ends as well, so min stays below max: 0 to 0.3 becomes 0.7 to 1.
  min[along] = IsReversed(direction) ? 1 - to : from;
  max[along] = IsReversed(direction) ? 1 - from : to;
  rect.SetAnchors(min, max);
}

float Slider::allowed(float wanted) const {
  if (wholeNumbers) wanted = std::round(wanted);
  // std::clamp requires that the upper limit isn't below the lower one. If maxValue is less than
  // minValue, the result is minValue.
  return std::clamp(wanted, minValue, std::max(minValue, maxValue));
}

void Slider::SetValue(float wanted) {
  wanted = allowed(wanted);
  // Comparing after limiting means that a drag within one whole-number step raises no event.
  if (wanted == value) return;
  value = wanted;
  show();
  OnChanged.Raise(value);
}

void Slider::SetValueQuietly(float wanted) {
  value = wanted;
  show();
}

void Slider::show() {
  // Values that were set without a check, by readValue() or SetValueQuietly(), are brought within
  // the limits here.
  value = allowed(value);
  const float place = maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0;
  if (fill) AnchorAlong(*fill, direction, 0, place);
  if (handle) AnchorAlong(*handle, direction, place, place);
}

void Slider::PointerPressed(PointerData& pointer) {
  Selectable::PointerPressed(pointer);
  grip = 0;
  if (!IsInteractable() || pointer.button != PointerData::Button::Left || !handle || !handle->Parent()) return;
  if (ContainsScreenPoint(*handle, pointer.position)) {
    const std::optional<float> place = PlaceAlong(*handle->Parent(), direction, pointer.position);
    // Keeps the handle from jumping to the pointer. With limits 0 and 10, value 5 and a press at
    // 0.53, grip is 0.03, so dragging to 0.73 gives 7.
    if (place) grip = *place - (maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0);
  } else {
    follow(pointer);
  }
}

void Slider::Dragged(PointerData& pointer) {
  if (IsInteractable() && pointer.button == PointerData::Button::Left) follow(pointer);
}

void Slider::follow(const PointerData& pointer) {
  // Measured along the parent, because the handle itself moves with the value.
  SceneObject* way = handle ? handle->Parent() : fill ? fill->Parent() : nullptr;
  const std::optional<float> place = PlaceAlong(way ? *way : Object(), direction, pointer.position);
  if (place) SetValue(std::lerp(minValue, maxValue, std::clamp(*place - grip, 0.0f, 1.0f)));
}

void Slider::Moved(MoveData& move) {
  const bool sideways = move.direction == MoveDirection::Left || move.direction == MoveDirection::Right;
  // A move across the slider's direction leads to the next control.
  if (sideways != (AxisOf(direction) == Axis::Horizontal) || !IsInteractable() || move.direction == MoveDirection::None)
    return Selectable::Moved(move);
  const bool forward = move.direction == MoveDirection::Right || move.direction == MoveDirection::Up;
  const float step = wholeNumbers ? 1 : (maxValue - minValue) / 10;
  // The handle follows the arrow on screen: with RightToLeft, a move to the right lowers the
  // value.
  SetValue(value + (forward != IsReversed(direction) ? step : -step));
  // Set even at a limit, where the value stays the same, so the move still counts as handled.
  move.used = true;
}

DESCRIBE_RECORD(Slider, Selectable, MEMBER(fill, "fill"), MEMBER(handle, "handle"), MEMBER(direction, "direction"),
                MEMBER(minValue, "minValue"), MEMBER(maxValue, "maxValue"), MEMBER(wholeNumbers, "wholeNumbers"),
                PROPERTY(Value, readValue, "value"), MEMBER(OnChanged, "onChanged"), OPERATION(SetValue, "SetValue"))

}  // namespace platform
