/*
 * Collects reports of changed objects and requests for updates, and works them off in Drain().
 * Each round first turns the changed addresses into their observers and updates these, then goes
 * through the queue; updates may cause new work, so rounds repeat until both lists are empty.
 * Every IAmDirty keeps its own queue index, observed addresses and last drain number, which must
 * match the manager's lists.
 */
#include "client/ui/views/update_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "runtime/log.h"

namespace client::ui {
namespace {

// Counts the calls of Drain() of all managers together. An object remembers the number of the call that last updated
// it, and may outlive its scene and the scene's manager. If the next manager began to count at 1 again, it could reach
// the same number and wrongly skip the object.
std::uint64_t lastDrain = 0;

}  // namespace

IAmDirty::~IAmDirty() {
  if (manager) manager->forget(*this);
}

UpdateManager& UpdateManager::Get() { return Finder::FindOrThrow<UpdateManager>(); }

void UpdateManager::Add(Observed object) {
  if (object.address && std::ranges::find(changed, object.address) == changed.end()) changed.push_back(object.address);
}

void UpdateManager::Report(Observed object) {
  if (auto* updates = Finder::TryFind<UpdateManager>()) updates->Add(object);
}

void UpdateManager::adopt(IAmDirty& dirty) {
  if (dirty.manager.Get() == this) return;
  // The old manager must forget the object before `observed` is cleared, because forget() reads
  // that list to find the entries to remove.
  if (dirty.manager) dirty.manager->forget(dirty);
  dirty.manager = this;
  dirty.observed.clear();
  dirty.place = IAmDirty::unqueued;
}

void UpdateManager::forget(IAmDirty& dirty) {
  RemoveDirty(dirty);
  std::ranges::replace(collected, &dirty, nullptr);
  for (const void* object : dirty.observed) unregister(dirty, object);
}

void UpdateManager::MarkDirty(IAmDirty& dirty) {
  adopt(dirty);
  if (dirty.place != IAmDirty::unqueued) return;
  dirty.place = queue.size();
  queue.push_back(&dirty);
}

void UpdateManager::RemoveDirty(IAmDirty& dirty) {
  if (dirty.manager.Get() != this) return;
  // Drains are numbered from 1, so 0 means "not updated yet". Say the queue is [A, B] and B's
  // update calls RemoveDirty(A) and MarkDirty(A): the queue becomes [nullptr, B, A], and A is
  // updated again at index 2.
  dirty.updatedInDrain = 0;
  // Erasing the entry instead would shift the others and make their `place` wrong.
  if (dirty.place != IAmDirty::unqueued) queue[std::exchange(dirty.place, IAmDirty::unqueued)] = nullptr;
}

void UpdateManager::UpdateMeWhenThisIsDirty(IAmDirty& observer, Observed object, bool chainObserver) {
  adopt(observer);
  if (!object.address || std::ranges::count(observer.observed, object.address)) return;
  observer.observed.push_back(object.address);
  observers[object.address].push_back({&observer, chainObserver});
}

void UpdateManager::DontUpdateMeWhenThisIsDirty(IAmDirty& observer, Observed object) {
  if (observer.manager.Get() == this && std::erase(observer.observed, object.address))
    unregister(observer, object.address);
}

void UpdateManager::unregister(IAmDirty& observer, const void* object) {
  // The result isn't checked, so the observer must be registered for this object. The callers
  // ensure this by passing only addresses from its `observed` list.
  const auto found = observers.find(object);
  std::erase_if(found->second, [&](const DirtyObserver& each) { return each.observer == &observer; });
  if (found->second.empty()) observers.erase(found);
}

void UpdateManager::onLateUpdate() {
  // Comes before Drain(), so that changes reported by the handlers are drawn in the same frame.
  CatchAndLog([&] { OnAnimated.Raise(); }, this);
  Drain();
}

void UpdateManager::Drain() {
  if (std::exchange(draining, true)) return;
  drain = ++lastDrain;
  while (!changed.empty() || !queue.empty()) {
    // Gathers all observers before calling one, because a DirtyUpdate() may add or remove
    // observers and so change the map.
    for (const void* object : changed) collect(object);
    changed.clear();
    for (IAmDirty* const& observer : collected)
      if (observer) notify(*observer);
    collected.clear();

    // The queue may grow in this loop.
    for (std::size_t next = 0; next < queue.size(); ++next) {
      IAmDirty* const dirty = queue[next];
      if (!dirty || std::exchange(dirty->updatedInDrain, drain) == drain) continue;
      // The update may destroy the object, so afterwards `dirty` is only compared as an address
      // until it is found in the queue again.
      notify(*dirty);
      // An object that queues itself again in its own update isn't updated twice, or else Drain() would never end.
      if (queue[next] != dirty && std::ranges::count(queue, dirty)) dirty->updatedInDrain = drain;
    }
    // An object that kept its old place would count as queued, and MarkDirty() would ignore it
    // from then on.
    for (IAmDirty* dirty : queue)
      if (dirty) dirty->place = IAmDirty::unqueued;
    queue.clear();
  }
  draining = false;
}

void UpdateManager::collect(const void* object) {
  const auto found = observers.find(object);
  if (found == observers.end()) return;
  for (const auto [observer, chained] : found->second) {
    // Marking the observer before following its chain also ends the recursion when chained
    // observers observe each other.
    if (std::exchange(observer->updatedInDrain, drain) == drain) continue;
    collected.push_back(observer);
    // Observed yields the address of the whole object. The IAmDirty part of a component may lie at
    // another address, which isn't a key in `observers`.
    if (chained) collect(Observed(observer).address);
  }
}

void UpdateManager::notify(IAmDirty& dirty) {
  if (dirty.ended()) return;
  // An exception that escaped would leave `draining` set, and every later Drain() would return at
  // once.
  try {
    dirty.DirtyUpdate();
  } catch (...) {
    LogException(std::current_exception(), dynamic_cast<const Destroyable*>(&dirty));
  }
}

std::string UpdateManager::GetStatistics() const {
  return fmt::format("IAmDirty Objects:{}\nObjects:{}\nObservers:{}\n",
                     queue.size() - std::ranges::count(queue, nullptr), changed.size(), observers.size());
}

DESCRIBE_RECORD(UpdateManager, void)

}  // namespace client::ui
