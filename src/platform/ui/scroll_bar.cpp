#include "platform/ui/scroll_bar.h"

#include <algorithm>

#include "platform/scene/canvas.h"

namespace platform {
namespace {

// A handle is never shorter than this, so that it can be held.
constexpr float shortestHandle = 0.08f;

}  // namespace

void ScrollBar::SetValue(float wanted) {
  wanted = std::clamp(wanted, 0.0f, 1.0f);
  if (wanted == value) return;
  value = wanted;
  show();
  OnChanged.Raise(value);
}

void ScrollBar::SetSize(float part) { Follow(value, part); }

void ScrollBar::Follow(float newValue, float newSize) {
  newValue = std::clamp(newValue, 0.0f, 1.0f);
  newSize = std::clamp(newSize, 0.0f, 1.0f);
  if (newValue == value && newSize == size) return;
  value = newValue;
  size = newSize;
  show();
}

void ScrollBar::show() {
  if (!handle) return;
  const float length = std::max(size, shortestHandle);
  AnchorAlong(*handle, direction, value * (1 - length), value * (1 - length) + length);
}

void ScrollBar::PointerPressed(PointerData& pointer) {
  Selectable::PointerPressed(pointer);
  if (!IsInteractable() || pointer.button != PointerData::Button::Left || !handle || !handle->Parent()) return;
  const std::optional<float> place = PlaceAlong(*handle->Parent(), direction, pointer.position);
  if (!place) return;
  const float length = std::max(size, shortestHandle);
  if (ContainsScreenPoint(*handle, pointer.position)) {
    grip = *place - value * (1 - length);
  } else {
    // A press beside the handle scrolls by the length of the visible part.
    grip = length / 2;
    const float step = size < 1 ? size / (1 - size) : 0;
    SetValue(value + (*place > value * (1 - length) ? step : -step));
  }
}

void ScrollBar::Dragged(PointerData& pointer) {
  if (!IsInteractable() || pointer.button != PointerData::Button::Left || !handle || !handle->Parent()) return;
  const float length = std::max(size, shortestHandle);
  const std::optional<float> place = PlaceAlong(*handle->Parent(), direction, pointer.position);
  if (place && length < 1) SetValue((*place - grip) / (1 - length));
}

void ScrollBar::Moved(MoveData& move) {
  const bool sideways = move.direction == MoveDirection::Left || move.direction == MoveDirection::Right;
  if (sideways != (AxisOf(direction) == Axis::Horizontal) || !IsInteractable() || move.direction == MoveDirection::None)
    return Selectable::Moved(move);
  const bool forward = move.direction == MoveDirection::Right || move.direction == MoveDirection::Up;
  const float before = value;
  // Each step scrolls by a quarter of the visible part. While a key is held, the steps repeat, so a slow press may
  // cause four of them. Even then, no content is skipped.
  const float step = 0.25f * size / std::max(1 - size, 0.01f);
  SetValue(value + (forward != IsReversed(direction) ? step : -step));
  // At the end of the bar, the move leads to the next control.
  if (value == before) return Selectable::Moved(move);
  move.used = true;
}

DESCRIBE_RECORD(ScrollBar, Selectable, MEMBER(handle, "handle"), MEMBER(direction, "direction"),
                PROPERTY(Value, setQuietly, "value"), PROPERTY(Size, SetSize, "size"), MEMBER(OnChanged, "onChanged"),
                OPERATION(SetValue, "SetValue"))

}  // namespace platform
