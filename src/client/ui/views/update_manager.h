#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::ui {

class UpdateManager;

// An object whose DirtyUpdate() the update manager can call. Its destructor removes it from the manager's lists.
class IAmDirty {
 public:
  IAmDirty() = default;
  // Copies neither the place in the update manager's queue nor the list of observed objects.
  IAmDirty(const IAmDirty&) {}
  IAmDirty& operator=(const IAmDirty&) = delete;
  virtual ~IAmDirty();

  virtual void DirtyUpdate() = 0;

 private:
  friend class UpdateManager;
  static constexpr std::size_t unqueued = -1;

  // Returns whether the object was destroyed, and only waits for the end of the frame to be freed.
  virtual bool ended() const { return false; }

  Ref<UpdateManager> manager;
  std::vector<const void*> observed;
  std::size_t place = unqueued;
  std::uint64_t updatedInDrain = 0;
};

class DirtyBehaviour : public Component, public IAmDirty {
 public:
  void DirtyUpdate() override {}

 private:
  bool ended() const final { return Destroyed(); }
};

// Identifies an observed object by its address. It can be given as a reference or a pointer, also to a polymorphic base
// class.
struct Observed {
  template <class T>
  Observed(const T& object) {
    if constexpr (requires { *object; }) {
      address = object ? Observed(*object).address : nullptr;
    } else if constexpr (std::is_polymorphic_v<T> && !std::is_final_v<T>) {
      address = dynamic_cast<const void*>(&object);
    } else {
      address = &object;
    }
  }
  const void* address;
};

// The service that redraws views. Code that changes a model reports it with Add(). Twice a frame, in onUpdate() and in
// onLateUpdate(), the manager calls Drain(): it updates the observers of everything that has changed, then the objects
// in its queue, until no work is left. Normally, each object is updated once in a Drain(). Exceptions are logged.
class UpdateManager final : public Component {
 public:
  // Throws if the loaded scenes have no UpdateManager.
  static UpdateManager& Get();

  // Reports that `object` has changed.
  void Add(Observed object);
  // Like Add(), but does nothing if the scenes have no UpdateManager: a match may also run without any views.
  static void Report(Observed object);

  // Queues an object to be updated. If it is queued already, it keeps its place.
  void MarkDirty(IAmDirty& dirty);
  // Takes an object out of the queue. Normally, a Drain() updates each object only once. But if an object is queued
  // again after this call, the current Drain() can update it a second time.
  void RemoveDirty(IAmDirty& dirty);

  // Updates `observer` whenever `object` is reported as changed. With `chainObserver`, the observers of `observer` are
  // updated right after it. A second call for the same objects has no effect.
  void UpdateMeWhenThisIsDirty(IAmDirty& observer, Observed object, bool chainObserver = false);
  void DontUpdateMeWhenThisIsDirty(IAmDirty& observer, Observed object);

  // Does all waiting updates now. Does nothing if it is called within another Drain().
  void Drain();

  // Raised in onLateUpdate(), after animations have moved their objects and just before the views are updated.
  Event<> OnAnimated;

  std::string GetStatistics() const;

  RECORD(UpdateManager);

 private:
  friend class IAmDirty;
  struct DirtyObserver {
    IAmDirty* observer;
    bool chained;
  };

  void onUpdate() override { Drain(); }
  void onLateUpdate() override;
  void collect(const void* object);
  void adopt(IAmDirty& dirty);
  void forget(IAmDirty& dirty);
  void unregister(IAmDirty& observer, const void* object);
  static void notify(IAmDirty& dirty);

  std::vector<const void*> changed;
  std::unordered_map<const void*, std::vector<DirtyObserver>> observers;
  // Objects removed from these two leave a nullptr, because Drain() may be looping over them.
  std::vector<IAmDirty*> queue;
  std::vector<IAmDirty*> collected;
  std::uint64_t drain = 0;
  bool draining = false;
};

}  // namespace client::ui
