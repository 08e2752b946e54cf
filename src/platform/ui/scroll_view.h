#pragma once

#include "platform/scene/scene_event.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_bar.h"

namespace platform {

// What happens when the content is scrolled beyond its end: it moves freely, it gives way and springs back, or it
// stops.
VORN_ENUM(ScrollMovement, Unrestricted, Elastic, Clamped);

// Shows a part of some larger content, which the user can drag, throw, or move with the mouse wheel or scroll bars.
class ScrollView : public LayoutController,
                   public DragPrepareHandler,
                   public DragBeginHandler,
                   public DragHandler,
                   public DragEndHandler,
                   public ScrollHandler {
 public:
  // The object that is scrolled.
  Ref<SceneObject> content;
  // The object in whose rectangle the content is seen. A ClipArea on it has to cut off the rest. If this isn't set, the
  // scroll view's own object is used.
  Ref<SceneObject> viewport;
  bool horizontal = false;
  bool vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  // Whether the content glides on after a drag.
  bool inertia = true;
  // The part of its speed that gliding content loses each second.
  float deceleration = 0.865f;
  float wheelStep = 60;  // how far one notch of the mouse wheel scrolls, in units of the canvas
  // Scroll bars that show and change NormalizedPosition().
  Ref<ScrollBar> horizontalBar;
  Ref<ScrollBar> verticalBar;

  // Raised with the new NormalizedPosition() if it differs from that of the frame before.
  SceneEvent<vec2> OnChanged;

  // The scroll position: (0,0) shows the lower left corner of the content, and (1,1) the upper right one. Along an axis
  // with nothing to scroll, it is 1, and setting it changes nothing.
  vec2 NormalizedPosition();
  void SetNormalizedPosition(vec2 position);

  // Moves the content, even while a pointer drags it. Use this when the content has grown at one end, and the visible
  // part should stay in place.
  void Shift(vec2 by);

  // In units a second.
  const vec2& Velocity() const { return velocity; }
  void SetVelocity(vec2 newVelocity) { velocity = newVelocity; }

  void DragPrepared(PointerData& pointer) override;
  void DragBegan(PointerData& pointer) override;
  void Dragged(PointerData& pointer) override;
  void DragEnded(PointerData& pointer) override;
  void Scrolled(PointerData& pointer) override;

  RECORD(ScrollView);

 protected:
  void onEnable() override;
  void onLateUpdate() override;
  void onDisable() override;

 private:
  struct Span {
    vec2 viewMin, viewMax;
    vec2 contentMin, contentMax;
  };

  void watch(Fingerprint& print) override;
  void arrange(Axis axis) override;

  SceneObject& view() { return viewport ? *viewport : Object(); }
  Span span();
  // Returns the movement that brings the content back within its limits, or 0 if it is within them. If `moved` is
  // given, this is computed as if the content had already moved by `moved`.
  vec2 overshoot(vec2 moved = vec2(0));
  void moveContent(vec2 by);
  vec2 ownAxes(vec2 value) const { return {horizontal ? value.x : 0, vertical ? value.y : 0}; }
  void follow(ScrollBar* bar, Axis axis);
  void glide(float seconds);

  vec2 velocity{0};
  bool dragging = false, glides = false;
  vec2 dragStart{0};     // where the pointer was when the drag began, on the view
  vec2 contentStart{0};  // where the content was when the drag began
  vec2 lastPlace{0};
  std::optional<vec2> lastPosition;
  vec2 lastSizes{0};
  ScrollBar* listeningTo[2] = {};
  Subscription barMoved[2];
};

// Hides each scroll bar of a scroll view while there is nothing to scroll in its direction. This component must be on
// the same object as the scroll view.
class ScrollbarAutoHider final : public Component {
 public:
  RECORD(ScrollbarAutoHider);

 private:
  void onLateUpdate() override;
};

}  // namespace platform
