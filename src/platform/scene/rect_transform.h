#pragma once

#include <array>

#include "platform/scene/transform.h"

namespace platform {

struct Margin {
  float left = 0, right = 0, top = 0, bottom = 0;
};

// The rectangle of an object on a canvas, held by four anchors in its parent's rectangle.
//
// The anchors are fractions of the parent's rectangle: (0,0) its lower left corner, (1,1) its upper right one. Where
// two anchors fall together the rectangle has a size of its own; where they lie apart it grows with the parent. The
// pivot, a fraction of the own rectangle, is the origin of its space: it turns and scales about this point.
//
//   RectOf(label).Fill({.left = 8, .right = 8});                        // all of the parent but a margin
//   RectOf(icon).Place({1, 0.5f}, {1, 0.5f}, {-12, 0}, {32, 32});       // at the right edge, 12 units inwards
//
// The object's position relative to its parent follows from the rectangle; only its z is its own.
class RectTransform {
 public:
  explicit RectTransform(Transform& transform) : transform(transform) {}

  vec2 AnchorMin() const { return anchorMin; }
  vec2 AnchorMax() const { return anchorMax; }
  vec2 Pivot() const { return pivot; }
  // From the point between the anchors that the pivot stands for, to the pivot.
  vec2 AnchoredPosition() const { return anchoredPosition; }
  // How much larger it is than the rectangle of its anchors: its very size where these fall together.
  vec2 SizeDelta() const { return sizeDelta; }
  // From the lower left anchor to the lower left corner; from the upper right anchor to the upper right corner.
  vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
  vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (vec2(1) - pivot); }

  // Each changes the one value and leaves the others, so the rectangle moves.
  void SetAnchors(vec2 min, vec2 max);
  void SetAnchorMin(vec2 min) { SetAnchors(min, anchorMax); }
  void SetAnchorMax(vec2 max) { SetAnchors(anchorMin, max); }
  void SetPivot(vec2 newPivot);
  void SetAnchoredPosition(vec2 position);
  void SetSizeDelta(vec2 delta);
  void SetOffsets(vec2 min, vec2 max);

  // Gives it a size, whatever the anchors are.
  void SetSize(vec2 size);

  // The everyday forms: all of the parent within a margin; a place and size of its own.
  void Fill(const Margin& margin = {});
  void Place(vec2 anchor, vec2 newPivot, vec2 position, vec2 size);

  // The rectangle in the object's own space, where the pivot is the origin.
  const Rect& Area();
  vec2 Size() { return Area().Size(); }

  // From the lower left corner on clockwise.
  std::array<vec3, 4> LocalCorners();
  std::array<vec3, 4> WorldCorners();

 private:
  friend class Transform;

  void set(vec2& value, vec2 wanted);
  // Brings area and position in line with the parent's rectangle.
  void update(Transform* parent);

  Transform& transform;
  vec2 anchorMin{0.5f};
  vec2 anchorMax{0.5f};
  vec2 pivot{0.5f};
  vec2 anchoredPosition{0};
  vec2 sizeDelta{100};
  Rect area;
};

// The rectangle of an object. One that had none gets it: 100 units each way, and as far from the middle of its parent
// as the object stood from the parent.
RectTransform& RectOf(const SceneObject& object);
inline RectTransform& RectOf(const Component& component) { return RectOf(component.Object()); }

}  // namespace platform
