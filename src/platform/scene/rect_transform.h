#pragma once

#include <array>

#include "platform/scene/transform.h"

namespace platform {

struct Margin {
  float left = 0, right = 0, top = 0, bottom = 0;
};

// The rectangle of an object on a canvas. It is attached to two anchors in its parent's rectangle: AnchorMin() for the
// lower left corner, and AnchorMax() for the upper right one.
//
// The anchors are fractions of the parent's rectangle: (0,0) is its lower left corner, (1,1) its upper right one. If
// both anchors have the same x, the rectangle has a width of its own. Otherwise, its width grows with the parent. The
// same applies to y and the height.
//
// The pivot is a fraction of the object's own rectangle. It is the origin of the object's space: the object turns and
// scales about this point.
//
//   RectOf(label).Fill({.left = 8, .right = 8});                        // all of the parent but a margin
//   RectOf(icon).Place({1, 0.5f}, {1, 0.5f}, {-12, 0}, {32, 32});       // at the right edge, 12 units inwards
//
// The rectangle determines x and y of the object's position relative to its parent. Only z is set separately.
class RectTransform {
 public:
  explicit RectTransform(Transform& transform) : transform(transform) {}

  vec2 AnchorMin() const { return anchorMin; }
  vec2 AnchorMax() const { return anchorMax; }
  vec2 Pivot() const { return pivot; }
  // Returns the position of the pivot relative to the anchors. If the anchors lie apart, it is relative to a point
  // between them, which depends on the pivot: the lower left anchor for a pivot of (0, 0), and the middle between the
  // anchors for (0.5, 0.5).
  vec2 AnchoredPosition() const { return anchoredPosition; }
  // Returns how much larger the rectangle is than the area between its anchors. If the anchors coincide, this is the
  // size of the rectangle.
  vec2 SizeDelta() const { return sizeDelta; }
  // OffsetMin() returns the position of the rectangle's lower left corner relative to the lower left anchor.
  // OffsetMax() returns the position of the upper right corner relative to the upper right anchor.
  vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
  vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (vec2(1) - pivot); }

  // SetAnchors() and SetPivot() move the rectangle, because they don't adjust its other values.
  void SetAnchors(vec2 min, vec2 max);
  void SetAnchorMin(vec2 min) { SetAnchors(min, anchorMax); }
  void SetAnchorMax(vec2 max) { SetAnchors(anchorMin, max); }
  void SetPivot(vec2 newPivot);
  void SetAnchoredPosition(vec2 position);
  void SetSizeDelta(vec2 delta);
  void SetOffsets(vec2 min, vec2 max);

  // Gives the rectangle this size, whatever its anchors are.
  void SetSize(vec2 size);

  // Fill() covers all of the parent except a margin. Place() gives the rectangle a place and size of its own.
  void Fill(const Margin& margin = {});
  void Place(vec2 anchor, vec2 newPivot, vec2 position, vec2 size);

  // The rectangle in the object's own space, where the pivot is the origin.
  const Rect& Area();
  vec2 Size() { return Area().Size(); }

  // Return the four corners, clockwise from the lower left one.
  std::array<vec3, 4> LocalCorners();
  std::array<vec3, 4> WorldCorners();

 private:
  friend class Transform;

  void set(vec2& value, vec2 wanted);
  // Computes the area, and the object's position, from the parent's rectangle.
  void update(Transform* parent);

  Transform& transform;
  vec2 anchorMin{0.5f};
  vec2 anchorMax{0.5f};
  vec2 pivot{0.5f};
  vec2 anchoredPosition{0};
  vec2 sizeDelta{100};
  Rect area;
};

// Returns the rectangle of an object, and creates it if there is none. A new rectangle is 100 units wide and high. The
// object's local position becomes the offset of the new rectangle from the middle of the parent's.
RectTransform& RectOf(const SceneObject& object);
inline RectTransform& RectOf(const Component& component) { return RectOf(component.Object()); }

}  // namespace platform
