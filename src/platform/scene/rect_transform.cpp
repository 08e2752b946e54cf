/*
 * Computes the rectangles of objects from their anchors, pivot, position and size. The setters
 * only store values and report a change to the Transform; Area() has the Transform bring itself up
 * to date before it returns the result. update() then writes both the area and the object's local
 * x and y.
 */
#include "platform/scene/rect_transform.h"

namespace platform {

RectTransform& RectOf(const SceneObject& object) {
  Transform& transform = TransformOf(object);
  if (!transform.rect) {
    transform.rect = std::make_unique<RectTransform>(transform);
    transform.rect->SetAnchoredPosition(transform.localPosition);
    // Needed because set() reports nothing if the position was already (0, 0).
    transform.changed();
  }
  return *transform.rect;
}

void RectTransform::set(vec2& value, vec2 wanted) {
  if (value == wanted) return;
  value = wanted;
  transform.changed();
}

void RectTransform::SetAnchors(vec2 min, vec2 max) {
  set(anchorMin, min);
  set(anchorMax, max);
}
void RectTransform::SetPivot(vec2 newPivot) { set(pivot, newPivot); }
void RectTransform::SetAnchoredPosition(vec2 position) { set(anchoredPosition, position); }
void RectTransform::SetSizeDelta(vec2 delta) { set(sizeDelta, delta); }

// The size must be set first, because the position is computed from it. Offsets of 8 and -8 with a
// pivot of 0.5 give a size delta of -16 and a position of 8 - 8 = 0.
void RectTransform::SetOffsets(vec2 min, vec2 max) {
  set(sizeDelta, max - min);
  set(anchoredPosition, min + sizeDelta * pivot);
}

void RectTransform::SetSize(vec2 size) {
  Transform* parent = transform.parent();
  // Without a rectangle in the parent, the anchors add nothing to the size. In a parent 200 wide
  // with anchors 0 and 1, a width of 150 needs a delta of -50.
  const vec2 around = parent && parent->rect ? parent->rect->Size() : vec2(0);
  set(sizeDelta, size - around * (anchorMax - anchorMin));
}

void RectTransform::Fill(const Margin& margin) {
  SetAnchors(vec2(0), vec2(1));
  // Right and top are negated, because a margin goes inwards from the upper right anchor.
  SetOffsets({margin.left, margin.bottom}, {-margin.right, -margin.top});
}

void RectTransform::Place(vec2 anchor, vec2 newPivot, vec2 position, vec2 size) {
  SetAnchors(anchor, anchor);
  SetPivot(newPivot);
  SetAnchoredPosition(position);
  SetSizeDelta(size);
}

const Rect& RectTransform::Area() {
  transform.update();
  return area;
}

void RectTransform::update(Transform* parent) {
  // Reads the parent's area directly, so the parent must be up to date by now.
  const Rect around = parent && parent->rect ? parent->rect->area : Rect();
  const vec2 between = around.Size() * (anchorMax - anchorMin);
  const vec2 size = between + sizeDelta;
  // In a parent from -100 to 100 with anchors 0 and 1, pivot 0.5 and no offset, this is -100 + 0 +
  // 100 + 0 = 0, the middle.
  const vec2 position = around.Min() + around.Size() * anchorMin + between * pivot + anchoredPosition;
  transform.localPosition = vec3(position, transform.localPosition.z);
  area = Rect::Between(-size * pivot, size * (vec2(1) - pivot));
}

std::array<vec3, 4> RectTransform::LocalCorners() {
  const vec2 min = Area().Min();
  const vec2 max = Area().Max();
  return {vec3(min, 0), vec3(min.x, max.y, 0), vec3(max, 0), vec3(max.x, min.y, 0)};
}

std::array<vec3, 4> RectTransform::WorldCorners() {
  std::array<vec3, 4> corners = LocalCorners();
  for (vec3& corner : corners) corner = transform.PointToWorld(corner);
  return corners;
}

}  // namespace platform
