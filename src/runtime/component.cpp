#include "runtime/component.h"

#include <algorithm>

#include "runtime/log.h"
#include "runtime/loop.h"
#include "runtime/scene.h"

namespace runtime {

Component::~Component() {
  // Usually, end() has been called, and Scenes has removed the component from its lists. But end() is never called for
  // a component that was added to an object while or after that object was removed from its scene. Such a component is
  // removed from the lists here.
  if (object && !gone) Scenes::Main().strike(*this);
}

const std::string& Component::Name() const {
  static const std::string none;
  return object ? object->Name() : none;
}

void Component::SetEnabled(bool on) {
  enabled = on;
  if (object) refresh();
}

RoutineHandle Component::Start(RoutinePtr routine) { return Loop::Main().Start(this, std::move(routine)); }

void Component::StopRoutines() {
  for (const RoutineHandle& routine : std::exchange(routines, {})) routine.Stop();
}

void Component::keepRoutine(const RoutineHandle& routine) {
  // Removes the ended routines only when the vector would have to grow, so that starting one stays cheap however many
  // have ended.
  if (routines.size() == routines.capacity()) std::erase_if(routines, [](const auto& other) { return other.Ended(); });
  routines.push_back(routine);
}

void Component::Destroy() {
  if (Destroyed()) return;
  markDestroyed();
  StopRoutines();
  Scenes::Main().destroyed.push_back(this);
}

// The onUpdate() and onLateUpdate() of the base class only run if no subclass overrides them. To save time, each makes
// sure that it isn't called for this component again.
void Component::onUpdate() {
  updates = false;
  Scenes::Main().stale = true;
}
void Component::onLateUpdate() {
  updatesLate = false;
  Scenes::Main().stale = true;
}

void Component::call(void (Component::*hook)()) {
  CatchAndLog([&] { (this->*hook)(); }, this);
}

void Component::tell(void (Component::*hook)()) {
  if (awake && !Destroyed()) call(hook);
}

void Component::refresh() {
  const auto canLive = [&] { return object->ActiveInHierarchy() && !Destroyed(); };
  if (!canLive()) StopRoutines();
  if (canLive() && !awake) {
    awake = true;
    call(&Component::onAwake);
  }
  // Calls canLive() again, because onAwake() may have changed the result.
  const bool shouldLive = canLive() && enabled;
  if (shouldLive == live) return;
  live = shouldLive;
  if (live) Scenes::Main().starting.push_back(this);
  call(live ? &Component::onEnable : &Component::onDisable);
}

void Component::end() {
  if (gone) return;
  gone = true;
  Scenes::Main().stale = true;
  if (awake) call(&Component::onDestroy);
}

void Component::bury() {
  refresh();
  end();
  auto& siblings = object->components;
  const auto place = std::ranges::find(siblings, this, &std::unique_ptr<Component>::get);
  if (place == siblings.end()) return;
  Scenes::Main().graveyard.push_back(std::move(*place));
  siblings.erase(place);
}

}  // namespace runtime
