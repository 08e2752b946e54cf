#pragma once

#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "platform/ui/event_handlers.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {

class InputModule;

// Turns what the input devices do into events for objects. There is one in a scene, and beside it, on the same object,
// the input modules that know how: one of them is active at a time.
//
// It does its work at the start of a frame, before all updates.
class EventSystem final : public Component {
 public:
  // The first that is enabled; none when there isn't any.
  static EventSystem* Current();

  // Whether keys and gamepads move the selection, submit and cancel.
  bool sendsNavigationEvents = true;
  // How far a pointer has to move before it drags, in pixels.
  float dragThreshold = 10;

  // The object that keys and gamepads act on, or none. The old one hears of the change first.
  SceneObject* Selected() const { return selected.Get(); }
  void Select(SceneObject* object);

  // A finger, the left button or "Submit" is about to press an object.
  Event<const SceneObject&> OnPress;

  InputModule* CurrentModule() const { return module.Get(); }

  // What lies under a point of the screen, the topmost first: what the last frame showed on canvases, and what all
  // raycasters find.
  void RaycastAll(vec2 position, std::vector<PointerHit>& hits) const;

  // Whether a pointer is over an object that takes part in input. The active module knows.
  bool IsPointerOverObject(int pointerID = PointerData::LeftButton) const;

  RECORD(EventSystem);

 private:
  void onEnable() override;
  void onDisable() override;
  void tick();
  // Answers whether the active module is another one from now on.
  bool chooseModule();

  Ref<SceneObject> selected;
  Ref<InputModule> module;
  Subscription ticking;
};

// How the input of some devices becomes events: a component beside the event system.
class InputModule : public Component {
 public:
  // Whether it should become the active one. All that are enabled are asked each frame, the first to answer yes wins,
  // and the frame in which another module takes over is not processed: what woke it up does nothing else.
  virtual bool ShouldActivate() { return false; }
  virtual void Activate() {}
  virtual void Deactivate() {}
  // Each frame while it is enabled, active or not; then, for the active one, the frame's work.
  virtual void Update() {}
  virtual void Process() = 0;

  virtual bool IsPointerOverObject(int /*pointerID*/) const { return false; }

 protected:
  // The one on the same object.
  EventSystem& events() const { return *Object().Find<EventSystem>(); }
};

// Finds what lies under a point of the screen and is no part of a canvas.
class Raycaster : public Component {
 public:
  // Adds what it finds to `hits`, in any order.
  virtual void Raycast(vec2 position, std::vector<PointerHit>& hits) = 0;

 private:
  const Listed<Raycaster> listed{*this};
};

// Finds colliders, as the camera on its object sees them.
class ColliderRaycaster : public Raycaster {
 public:
  std::uint32_t layers = ~0u;

  void Raycast(vec2 position, std::vector<PointerHit>& hits) override;

  RECORD(ColliderRaycaster);
};

}  // namespace platform
