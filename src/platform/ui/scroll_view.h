#pragma once

#include "platform/scene/scene_event.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_bar.h"

namespace platform {

// What happens at the ends of what is scrolled: nothing, it gives way and springs back, or it stops.
VORN_ENUM(ScrollMovement, Unrestricted, Elastic, Clamped);

// Shows a part of something larger, which can be dragged, thrown, wheeled, or moved by scroll bars.
class ScrollView : public LayoutController,
                   public DragPrepareHandler,
                   public DragBeginHandler,
                   public DragHandler,
                   public DragEndHandler,
                   public ScrollHandler {
 public:
  // What is scrolled, and through what it is seen: without one, through the view's own rectangle.
  Ref<SceneObject> content;
  Ref<SceneObject> viewport;
  bool horizontal = false;
  bool vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  // It goes on after it was let go, and loses this part of its speed each second.
  bool inertia = true;
  float deceleration = 0.865f;
  float wheelStep = 60;  // for one notch
  // Their values are those of NormalizedPosition().
  Ref<ScrollBar> horizontalBar;
  Ref<ScrollBar> verticalBar;

  // The new position, whenever it is another one than in the frame before.
  SceneEvent<vec2> OnChanged;

  // From (0,0), where the lower left corner shows, to (1,1), where the upper right one does. Where there is nothing to
  // scroll it is 1, and setting it changes nothing.
  vec2 NormalizedPosition();
  void SetNormalizedPosition(vec2 position);

  // Moves the content, also under a pointer that drags it: it has grown at one end, and what is seen is to stay.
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
  // How far the content would have to move to lie within the limits again.
  vec2 overshoot(vec2 moved = vec2(0));
  void moveContent(vec2 by);
  vec2 ownAxes(vec2 value) const { return {horizontal ? value.x : 0, vertical ? value.y : 0}; }
  void follow(ScrollBar* bar, Axis axis);
  void glide(float seconds);

  vec2 velocity{0};
  bool dragging = false, glides = false;
  vec2 dragStart{0};     // of the pointer, on the view
  vec2 contentStart{0};  // the content's place then
  vec2 lastPlace{0};
  std::optional<vec2> lastPosition;
  vec2 lastSizes{0};
  ScrollBar* listeningTo[2] = {};
  Subscription barMoved[2];
};

// Beside a scroll view: its bars show only while there is more than fits.
class ScrollbarAutoHider final : public Component {
 public:
  RECORD(ScrollbarAutoHider);

 private:
  void onLateUpdate() override;
};

}  // namespace platform
