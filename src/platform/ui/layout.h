#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "foundation/json/class_info.h"
#include "platform/ui/alignment.h"
#include "platform/ui/live.h"

// Rectangles that arrange themselves: groups place their children, fitters follow what is inside.
//
// All of it happens in the frame's layout pass, first along the horizontal axis, then, when every width is known, along
// the vertical one. Only what depends on something that changed is arranged anew.

namespace platform {

// What an object would like its rectangle to be along an axis. Below 0: no wish.
struct LayoutSizes {
  float min = -1;
  float preferred = -1;
  float flexible = -1;  // its share of the room that is left over
};

// A component that knows how large its object should be: a text, a group. It calls MarkLayout() when that changes. What
// knows nothing of the kind keeps the size that it was given.
class LayoutSource {
 public:
  virtual ~LayoutSource() = default;
  // Along the vertical axis, for the width that the object has.
  virtual LayoutSizes SizesAlong(Axis axis) = 0;
};

// Says by hand what an object wants, in place of what its other components say. The fields may be set at any time.
class LayoutElement final : public Component {
 public:
  bool ignoreLayout = false;  // the group above it leaves it alone
  float minWidth = -1, minHeight = -1;
  float preferredWidth = -1, preferredHeight = -1;
  float flexibleWidth = -1, flexibleHeight = -1;

  RECORD(LayoutElement);
};

LayoutSizes SizesOf(const SceneObject& object, Axis axis);

// Has the next layout pass arrange what depends on the size of this object.
void MarkLayout(const SceneObject& object);
inline void MarkLayout(const Component& component) { MarkLayout(component.Object()); }

// Does now, for one object and the groups around it, what the next layout pass would do.
void RebuildLayout(const SceneObject& object);

// Gathers the values that a layout depends on into one number.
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
  // Adds what the result depends on: where any of it is another than before, the layout is made anew.
  virtual void watch(Fingerprint& print);
  virtual void arrange(Axis axis) = 0;

 private:
  friend void MarkLayout(const SceneObject& object);
  friend class LayoutPass;

  const Listed<LayoutController> listed{*this};
  bool marked = true;
  std::uint64_t arranged = 0;
};

// Places the children of its object. A subclass measures, then arranges, both first along the horizontal axis.
class LayoutGroup : public LayoutController, public LayoutSource {
 public:
  Margin padding;
  Alignment childAlignment = Alignment::TopLeft;

  LayoutSizes SizesAlong(Axis axis) final { return sizes[static_cast<int>(axis)]; }

  RECORD(LayoutGroup);

 protected:
  void watch(Fingerprint& print) override;
  // What the group would like to be, with its padding.
  virtual LayoutSizes measure(Axis axis) = 0;

  // The active children that don't ignore layout, in order.
  const std::vector<SceneObject*>& children() const { return placed; }
  float paddingAlong(Axis axis) const;
  // How far from the left or upper edge something of a size begins that is aligned as the children are.
  float startOffset(Axis axis, float size);
  // Puts a child so far from the left or upper edge; without a size it keeps its own.
  void place(SceneObject& child, Axis axis, float offset, std::optional<float> size = {});

 private:
  friend class LayoutPass;
  std::vector<SceneObject*> placed;
  std::array<LayoutSizes, 2> sizes;
};

// Makes its rectangle as large as what the object's components prefer.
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
