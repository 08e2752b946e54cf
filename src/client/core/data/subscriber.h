#pragma once

#include <cstdint>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// A composition is handed down the tree of objects: a provider stands at the top of a row, a card or a prompt, and each
// subscriber below it shows one facet.
//
//   class NameLabel final : public VersionedSubscriber<NameLookup> {
//     void dirtyUpdate() override { label->SetText(Model()->Name()); }
//   };
//
//   row.Find<SubscriptionProvider>()->SetData(Compose(BasicName("Ambush")));

namespace client::core {

class DataSubscriber;

// Publishes one composition to the subscribers on its object and below it, down to the next provider, and drives them
// in the late pass of each frame, in the order in which they started. One that throws is logged, and the others go on.
class SubscriptionProvider : public Component {
 public:
  const DataCompositionPtr& Data() const { return data; }
  // Another composition reaches the subscribers that have started inside this call, and the others when they start.
  // None is logged as an error; the subscribers keep what they have.
  void SetData(DataCompositionPtr newData);

  RECORD(SubscriptionProvider);

 private:
  friend class DataSubscriber;

  void onLateUpdate() final;

  DataCompositionPtr data;
  std::vector<Ref<DataSubscriber>> subscribers;
};

// Gets the whole composition of the nearest provider. To start without one above it is an error.
class DataSubscriber : public Component {
 public:
  // None until the first has come.
  const DataCompositionPtr& Data() const { return data; }

 protected:
  // In place of onStart(); before the first composition comes.
  virtual void start() {}
  // Another composition has come. A model is taken from it after this.
  virtual void dataChanged() {}
  // In the provider's late pass, while this is enabled.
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

// Shows the first facet of type T, once: for facets that don't change.
template <class T, class Base = DataSubscriber>
class Subscriber : public Base {
 public:
  // None until a composition with such a facet has come. One without leaves the model as it was.
  T* Model() const { return model; }

 protected:
  // Another facet has become the model.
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

// All of a VersionedSubscriber that doesn't depend on the type of its model.
class VersionedSubscriberBase : public DataSubscriber {
 protected:
  // Draws. There is a model, and it is new or has changed.
  virtual void dirtyUpdate() = 0;
  // For a subscriber that shows more than its model's version tells.
  virtual std::uint64_t currentModelVersion() const { return versioned->Version(); }
  // In place of onDisable().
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

// Draws at once when it gets a model, and in the late pass when the version has moved or it was disabled meanwhile.
template <class T>
class VersionedSubscriber : public Subscriber<T, VersionedSubscriberBase> {};

}  // namespace client::core
