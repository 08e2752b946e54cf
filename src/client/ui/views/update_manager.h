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

// What the update manager can bring up to date. When it ends, it leaves the queue and stops observing by itself.
class IAmDirty {
 public:
  IAmDirty() = default;
  // A copy is neither queued nor observing.
  IAmDirty(const IAmDirty&) {}
  IAmDirty& operator=(const IAmDirty&) = delete;
  virtual ~IAmDirty();

  virtual void DirtyUpdate() = 0;

 private:
  friend class UpdateManager;
  static constexpr std::size_t unqueued = -1;

  // Whether it waits for the end of the frame to be freed.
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

// Any object as the thing that changes, given by reference or by pointer: the same through whichever of its bases.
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

// The service through which views redraw. Whoever changes a model says so, and twice a frame, with the updates and with
// the late updates, the manager drains: it updates first those who observe what has changed, then those who queued
// themselves, until no work is left. Each is updated once in a drain; what one throws is logged.
class UpdateManager final : public Component {
 public:
  // Throws where the scenes have none.
  static UpdateManager& Get();

  // The object has changed.
  void Add(Observed object);
  // The same, where the scenes have a manager: a match may run without anything that shows it.
  static void Report(Observed object);

  // One that is queued keeps its place.
  void MarkDirty(IAmDirty& dirty);
  // Takes it out of the queue; queued anew, it is updated even if this drain has done so before.
  void RemoveDirty(IAmDirty& dirty);

  // With `chainObserver`, those who observe the observer are updated right after it. A second call changes nothing.
  void UpdateMeWhenThisIsDirty(IAmDirty& observer, Observed object, bool chainObserver = false);
  void DontUpdateMeWhenThisIsDirty(IAmDirty& observer, Observed object);

  // Does the work now. Within a drain it does nothing.
  void Drain();

  // Just before the second drain of a frame, when animations have moved what they move.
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
  // Who leaves these two leaves a gap, so that a walk over them stays right.
  std::vector<IAmDirty*> queue;
  std::vector<IAmDirty*> collected;
  std::uint64_t drain = 0;
  bool draining = false;
};

}  // namespace client::ui
