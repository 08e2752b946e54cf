/*
 * Passes data compositions from a provider to its subscribers, and redraws those whose model has a
 * new version. A subscriber registers with its provider when it starts and fetches the current
 * composition; later ones reach it through SetData(). In the late update, the provider lets each
 * enabled subscriber compare versions before its own update() runs.
 */
#include "client/core/data/subscriber.h"

#include <cstddef>
#include <stdexcept>
#include <utility>

#include "runtime/log.h"
#include "runtime/scene_object.h"
#include "runtime/type_name.h"

namespace client::core {

// The loops in the next two functions use an index, because subscribers may be added meanwhile. None are removed.

void SubscriptionProvider::SetData(DataCompositionPtr newData) {
  if (newData == data) return;
  data = std::move(newData);
  if (!data) return WriteLog(LogKind::Error, "SubscriptionProvider.Data set to null!", this);
  for (std::size_t i = 0; i < subscribers.size(); ++i)
    if (DataSubscriber* subscriber = subscribers[i].Get()) CatchAndLog([&] { subscriber->republish(); }, subscriber);
}

void SubscriptionProvider::onLateUpdate() {
  bool someAreGone = false;
  for (std::size_t i = 0; i < subscribers.size(); ++i) {
    DataSubscriber* subscriber = subscribers[i].Get();
    someAreGone |= !subscriber;
    // Disabled subscribers are skipped here, but SetData() still gives them new compositions.
    if (!subscriber || !subscriber->ActiveAndEnabled()) continue;
    CatchAndLog(
        [&] {
          subscriber->look();
          subscriber->update();
        },
        subscriber);
  }
  // Dead entries are removed only after the loop, so that its indexes stay valid.
  if (someAreGone) std::erase_if(subscribers, [](const auto& subscriber) { return !subscriber; });
}

DESCRIBE_RECORD(SubscriptionProvider, void)

void DataSubscriber::onStart() {
  publisher = Object().FindAbove<SubscriptionProvider>();
  if (!publisher)
    throw std::logic_error("Subscriber of type " + TypeName(typeid(*this)) + " on " + Name() + " found no provider.");
  publisher->subscribers.emplace_back(this);
  start();
  // Fetches a composition that was set before this subscriber started. If there is none yet, this
  // does nothing.
  republish();
}

void DataSubscriber::republish() {
  if (!publisher || !publisher->Data() || publisher->Data() == data) return;
  data = publisher->Data();
  dataChanged();
  takeModel();
}

void VersionedSubscriberBase::follow(const IVersionedModel& model) {
  versioned = &model;
  // An empty value equals no version, so the next look() draws even if the new model has the same
  // version number as the old one.
  drawnVersion.reset();
}

void VersionedSubscriberBase::onDisable() {
  drawnVersion.reset();
  whenDisabled();
}

void VersionedSubscriberBase::look() {
  if (!versioned) return;
  const std::uint64_t version = currentModelVersion();
  // Stores the new version and compares the previous one: if 3 was drawn and the model is at 4,
  // this stores 4 and draws, and the next call finds 4 again and does nothing. As the version is
  // stored before drawing, a change made during dirtyUpdate() is drawn by the next look().
  if (std::exchange(drawnVersion, version) != version) dirtyUpdate();
}

}  // namespace client::core
