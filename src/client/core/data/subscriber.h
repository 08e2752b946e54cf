#pragma once

#include <cstdint>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// Passes a DataComposition (a list of data components) down the tree of objects: there is a provider at the top of a
// row, a card or a prompt, and each subscriber below it shows one component of the composition.
//
//   class NameLabel final : public VersionedSubscriber<NameLookup> {
//     void dirtyUpdate() override { label->SetText(Model()->Name()); }
//   };
//
//   row.Find<SubscriptionProvider>()->SetData(Compose(BasicName("Ambush")));

namespace client::core {

class DataSubscriber;

// Publishes one DataComposition to the subscribers on its object and below it, down to the next provider. It also
// updates them in the late pass of each frame, in the order in which they started. If one throws, that is logged, and
// the others are still updated.
class SubscriptionProvider : public Component {
 public:
  const DataCompositionPtr& Data() const { return data; }
  // Subscribers that have started get the new composition inside this call, and the others when they start. Passing
  // nullptr is logged as an error, and the subscribers keep their composition.
  void SetData(DataCompositionPtr newData);

  RECORD(SubscriptionProvider);

 private:
  friend class DataSubscriber;

  void onLateUpdate() final;

  DataCompositionPtr data;
  std::vector<Ref<DataSubscriber>> subscribers;
};

// Gets the whole DataComposition of the nearest SubscriptionProvider on its object or above it. It throws if there is
// none when it starts.
class DataSubscriber : public Component {
 public:
  // Returns nullptr until the first composition has arrived.
  const DataCompositionPtr& Data() const { return data; }

 protected:
  // Override this instead of onStart(). It is called before the first composition arrives.
  virtual void start() {}
  // Called when another composition has arrived from the provider. Data() returns the new composition, but the Model()
  // of a Subscriber is still the old one.
  virtual void dataChanged() {}
  // Called once a frame while this component is enabled, in the provider's onLateUpdate().
  virtual void update() {}

  SubscriptionProvider* Provider() const { return publisher.Get(); }

 private:
  friend class SubscriptionProvider;

  void onStart() final;
  void republish();
  virtual void takeModel() {}
  virtual void look() {}

  Ref<SubscriptionProvider> publisher;
  DataCompositionPtr data;
};

// The base class of components that show one data component: the first T in their provider's DataComposition. It
// doesn't notice changes inside that data component; VersionedSubscriber does.
template <class T, class Base = DataSubscriber>
class Subscriber : public Base {
 public:
  // Returns the data component, or nullptr until the provider has published one. If the provider later publishes a
  // composition without a T, the old one stays.
  T* Model() const { return model; }

 protected:
  // Called when Model() has changed to another data component.
  virtual void modelChanged() {}

 private:
  void takeModel() final {
    T* found = this->Data()->template TryGetOne<T>();
    if (!found) return;
    if constexpr (versions) this->follow(*found);
    if (std::exchange(model, found) != found) {
      modelOwner = this->Data();
      modelChanged();
    }
    if constexpr (versions) this->look();
  }

  static constexpr bool versions = !std::is_same_v<Base, DataSubscriber>;
  T* model = nullptr;
  DataCompositionPtr modelOwner;
};

// The part of VersionedSubscriber that doesn't depend on the type of its model.
class VersionedSubscriberBase : public DataSubscriber {
 protected:
  // Draws the model. Called if there is a model that is new or has changed, and again after this component was
  // disabled.
  virtual void dirtyUpdate() = 0;
  // Returns a number that changes whenever dirtyUpdate() has to be called again. By default, this is the model's
  // version. If a derived class also shows other data, override this and include the version of that data.
  virtual std::uint64_t currentModelVersion() const { return versioned->Version(); }
  // Override this instead of onDisable().
  virtual void whenDisabled() {}

 private:
  template <class T, class Base>
  friend class Subscriber;

  void onDisable() final;
  void follow(const IVersionedModel& model);
  void look() final;

  const IVersionedModel* versioned = nullptr;
  std::optional<std::uint64_t> drawnVersion;
};

// A Subscriber for data that can change. It draws a new model at once, and again in the provider's onLateUpdate() if
// the version has changed, or the subscriber was disabled, since it last drew.
template <class T>
class VersionedSubscriber : public Subscriber<T, VersionedSubscriberBase> {};

}  // namespace client::core
