#pragma once

#include <string>
#include <vector>

#include "runtime/ref.h"
#include "runtime/wait.h"

namespace runtime {

class SceneObject;

// A part of a scene object. During its life, these functions are called:
//
//   onAwake       once, when its object is first active in the hierarchy, even if the component is disabled
//   onEnable      each time it becomes enabled on an active object; this may be right after onAwake
//   onStart       once, before its first update, after the code that created it has returned
//   onUpdate      each frame while enabled
//   onLateUpdate  each frame while enabled, after routines and animation
//   onDisable     each time it is no longer enabled on an active object
//   onDestroy     once, if it was ever awake
//
// Override those that you need, and don't call the base's versions. If one of them throws, the exception is logged, and
// everything else continues. The constructor can't use Object() yet.
class Component : public Destroyable {
 public:
  ~Component() override;

  SceneObject& Object() const { return *object; }
  // The name of its object.
  const std::string& Name() const override;

  // Whether the component itself is switched on. ActiveAndEnabled() also requires that its object is active in the
  // hierarchy. Only then does the component get updates.
  bool Enabled() const { return enabled; }
  void SetEnabled(bool on);
  bool ActiveAndEnabled() const { return live; }

  // Starts a routine that ends at the latest when this component is destroyed or its object becomes inactive: see
  // Loop::Start().
  RoutineHandle Start(RoutinePtr routine);
  RoutineHandle Start(Steps<Wait> steps) { return Start(AsRoutine(std::move(steps))); }
  void StopRoutines();

  // From now on, references to the component read as nullptr, and its routines have ended. At the end of the frame, it
  // is disabled, onDestroy() is called, and it leaves its object.
  void Destroy();

 protected:
  virtual void onAwake() {}
  virtual void onEnable() {}
  virtual void onStart() {}
  virtual void onUpdate();
  virtual void onLateUpdate();
  virtual void onDisable() {}
  virtual void onDestroy() {}

  // Called when the object, or one above it, was moved to another parent.
  virtual void onParentChanged() {}
  // Called when the object gained or lost a child, or the order of its children changed.
  virtual void onChildrenChanged() {}

 private:
  friend class Loop;
  friend class SceneObject;
  friend class Scenes;

  void bury() override;
  // Awakes, enables or disables the component, depending on its own switch and on whether its object is active.
  void refresh();
  void end();
  void call(void (Component::*hook)());
  // Like call(), but does nothing if the component isn't awake yet or was destroyed.
  void tell(void (Component::*hook)());
  void keepRoutine(const RoutineHandle& routine);

  SceneObject* object = nullptr;
  std::vector<RoutineHandle> routines;
  bool enabled = true;
  bool awake = false;
  bool live = false;
  bool started = false;
  bool updates = true;
  bool updatesLate = true;
  bool gone = false;
};

}  // namespace runtime
