#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "foundation/json/class_info.h"
#include "platform/ui/alignment.h"
#include "platform/ui/live.h"

// Automatic layout: a LayoutGroup places the children of its object, and a SizeFitter makes its object as large as the
// content.
//
// This happens in the layout pass, once a frame between the late updates and drawing. It arranges the horizontal axis
// first, since heights may depend on widths. Nothing is arranged in a frame in which nothing has changed.

namespace platform {

// The sizes that an object asks for along one axis. A negative value asks for nothing.
struct LayoutSizes {
  float min = -1;
  float preferred = -1;
  float flexible = -1;  // its share of the space that is left over, relative to its siblings' shares
};

// A component that knows how large its object should be. It must call InvalidateLayout() when its sizes change. Only a
// LayoutGroup needn't do so, because it notices such changes by itself. An object without a LayoutSource keeps its
// size, unless a LayoutElement or its group gives it another.
class LayoutSource {
 public:
  virtual ~LayoutSource() = default;
  // Returns the sizes that the object should have. Its heights may depend on its current width.
  virtual LayoutSizes SizesAlong(Axis axis) = 0;
};

// Overrides the sizes that the other components of its object ask for. The fields may be changed at any time.
class LayoutElement final : public Component {
 public:
  bool ignoreLayout = false;  // the parent's group doesn't place this object
  float minWidth = -1, minHeight = -1;
  float preferredWidth = -1, preferredHeight = -1;
  float flexibleWidth = -1, flexibleHeight = -1;

  RECORD(LayoutElement);
};

// The sizes that an object asks for, from all of its components.
LayoutSizes SizesOf(const SceneObject& object, Axis axis);

// Makes the next layout pass arrange again everything that depends on the size of this object.
void InvalidateLayout(const SceneObject& object);
inline void InvalidateLayout(const Component& component) { InvalidateLayout(component.Object()); }

// Arranges an object and the layout groups that it is part of, without waiting for the layout pass.
void RebuildLayout(const SceneObject& object);

// A hash of the values that a layout depends on.
class Fingerprint {
 public:
  template <class T>
  Fingerprint& operator<<(T value) {
    value_ = (value_ ^ std::hash<T>()(value)) * 0x9E3779B97F4A7C15u;
    value_ ^= value_ >> 32;
    return *this;
  }
  Fingerprint& operator<<(vec2 value) { return *this << value.x << value.y; }
  std::uint64_t Value() const { return value_; }

 private:
  std::uint64_t value_ = 1;
};

// A component that changes rectangles in the layout pass.
class LayoutController : public Component {
 public:
  LayoutController();
  ~LayoutController() override;

 protected:
  // Adds what the result of arrange() depends on, except for changes that InvalidateLayout() reports. When the hash
  // changes, the object is arranged again.
  virtual void watch(Fingerprint& print);
  virtual void arrange(Axis axis) = 0;

 private:
  friend void InvalidateLayout(const SceneObject& object);
  friend class LayoutPass;

  const Listed<LayoutController> listed{*this};
  bool marked = true;
  std::uint64_t arranged = 0;
};

// Places the children of its object. For each axis, the horizontal one first, measure() is called before arrange().
class LayoutGroup : public LayoutController, public LayoutSource {
 public:
  Margin padding;
  Alignment childAlignment = Alignment::TopLeft;

  LayoutSizes SizesAlong(Axis axis) final { return sizes[static_cast<int>(axis)]; }

  RECORD(LayoutGroup);

 protected:
  void watch(Fingerprint& print) override;
  // Returns the sizes that the group asks for, including its padding.
  virtual LayoutSizes measure(Axis axis) = 0;

  // The active children that don't ignore layout, in order.
  const std::vector<SceneObject*>& children() const { return placed; }
  float paddingAlong(Axis axis) const;
  // Returns where to place content of this size so that it is aligned as `childAlignment` says. The result is the
  // distance from the left or upper edge.
  float startOffset(Axis axis, float size);
  // Puts a child at this distance from the left or upper edge. Without `size`, the child keeps its own.
  void place(SceneObject& child, Axis axis, float offset, std::optional<float> size = {});

 private:
  friend class LayoutPass;
  std::vector<SceneObject*> placed;
  std::array<LayoutSizes, 2> sizes;
};

// Gives its object the size that the object's components prefer.
class SizeFitter final : public LayoutController {
 public:
  bool fitWidth = false;
  bool fitHeight = false;

  RECORD(SizeFitter);

 private:
  void watch(Fingerprint& print) override;
  void arrange(Axis axis) override;
};

}  // namespace platform
