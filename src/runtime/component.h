#pragma once

#include <string>
#include <vector>

#include "runtime/ref.h"
#include "runtime/wait.h"

namespace runtime {

class SceneObject;

// A part of a scene object, with a life of its own:
//
//   onAwake       once, when its object is first active in the hierarchy, even if the component is disabled
//   onEnable      each time it becomes enabled on an active object; the first time right after onAwake
//   onStart       once, before its first update; whoever created it has finished its work of that frame
//   onUpdate      each frame while enabled
//   onLateUpdate  each frame while enabled, after routines and animation
//   onDisable     each time it is no longer enabled on an active object
//   onDestroy     once, if it was ever awake
//
// Override what is needed, and don't call the base's versions. What one of them throws is logged, and the rest goes on.
// The constructor has no object yet.
class Component : public Destroyable {
 public:
  ~Component() override;

  SceneObject& Object() const { return *object; }
  // The name of its object.
  const std::string& Name() const override;

  // Its own switch. It lives only while its object is active in the hierarchy as well.
  bool Enabled() const { return enabled; }
  void SetEnabled(bool on);
  bool ActiveAndEnabled() const { return live; }

  // Starts a routine that ends with this component at the latest: see Loop::Start().
  RoutineHandle Start(RoutinePtr routine);
  RoutineHandle Start(Steps<Wait> steps) { return Start(AsRoutine(std::move(steps))); }
  void StopRoutines();

  // References read as none and its routines have ended from now on. It is disabled, hears of its destruction and
  // leaves its object at the end of the frame.
  void Destroy();

 protected:
  virtual void onAwake() {}
  virtual void onEnable() {}
  virtual void onStart() {}
  virtual void onUpdate();
  virtual void onLateUpdate();
  virtual void onDisable() {}
  virtual void onDestroy() {}

  // Its object, or one above it, was moved to another parent.
  virtual void onParentChanged() {}
  // Its object gained or lost a child, or the children's order changed.
  virtual void onChildrenChanged() {}

 private:
  friend class Loop;
  friend class SceneObject;
  friend class Scenes;

  void bury() override;
  // Brings its life in line with its switch and its object's.
  void refresh();
  void end();
  void call(void (Component::*hook)());
  // The same, for what only a component that is awake wants to hear.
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
