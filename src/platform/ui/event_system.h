#pragma once

#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "platform/ui/event_handlers.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {

class InputModule;

// Turns the input of all devices into events for objects. Only one event system works at a time: see Current(). The
// work is done by the input modules on the same object, of which one is active at a time.
//
// This happens at the start of a frame, before all updates.
class EventSystem final : public Component {
 public:
  // Returns the enabled event system, or nullptr. If there are several, it is the one that was enabled first.
  static EventSystem* Current();

  // Whether the input modules send events for pointers, navigation, "Submit" and "Cancel".
  bool sendsNavigationEvents = true;
  // How far a pointer has to move before it drags, in pixels.
  float dragThreshold = 10;

  // The object that keys and gamepads act on, or nullptr. When it changes, the old object is notified first.
  SceneObject* Selected() const { return selected.Get(); }
  void Select(SceneObject* object);

  // Raised before a finger, the left mouse button or "Submit" presses an object.
  Event<const SceneObject&> OnPress;

  InputModule* CurrentModule() const { return module.Get(); }

  // Fills `hits` with the objects under a point of the screen, the topmost first. These are the graphics on canvases,
  // as the last frame showed them, and the objects that the raycasters find.
  void RaycastAll(vec2 position, std::vector<PointerHit>& hits) const;

  // Returns whether a pointer is over an object that takes part in input, according to CurrentModule().
  bool IsPointerOverObject(int pointerID = PointerData::LeftButton) const;

  RECORD(EventSystem);

 private:
  void onEnable() override;
  void onDisable() override;
  void tick();
  // Returns whether the active module has changed.
  bool chooseModule();

  Ref<SceneObject> selected;
  Ref<InputModule> module;
  Subscription ticking;
};

// Turns the input of some devices into events. A module must be on the same object as the event system.
class InputModule : public Component {
 public:
  // Returns whether this module should become the active one. Each frame, the enabled modules are asked until one
  // returns true. If the active module changes, Process() isn't called in that frame. So the input that activated the
  // new module does nothing else, unless the module's Activate() calls Process().
  virtual bool ShouldActivate() { return false; }
  virtual void Activate() {}
  virtual void Deactivate() {}
  // Update() is called each frame for all enabled modules. Then Process() handles the frame's input, in the active
  // module only.
  virtual void Update() {}
  virtual void Process() = 0;

  virtual bool IsPointerOverObject(int /*pointerID*/) const { return false; }

 protected:
  // Returns the event system on the same object.
  EventSystem& events() const { return *Object().Find<EventSystem>(); }
};

// Finds objects under a point of the screen that aren't on a canvas.
class Raycaster : public Component {
 public:
  // Adds what it finds to `hits`, in any order.
  virtual void Raycast(vec2 position, std::vector<PointerHit>& hits) = 0;

 private:
  const Listed<Raycaster> listed{*this};
};

// Finds the colliders that the camera on the same object sees under a point of the screen.
class ColliderRaycaster : public Raycaster {
 public:
  std::uint32_t layers = ~0u;

  void Raycast(vec2 position, std::vector<PointerHit>& hits) override;

  RECORD(ColliderRaycaster);
};

}  // namespace platform
