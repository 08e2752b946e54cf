#pragma once

#include <utility>

#include "client/core/data/data_composition.h"
#include "client/ui/views/update_manager.h"
#include "foundation/commands/finder.h"

// Models that report their own changes to the update manager, and the components that draw them.

namespace client::ui {

class EntityComponent;

class ManagedDataComponent : public DataComponent {
 public:
  // Updates the observers of this component in the next UpdateManager::Drain(), if the scenes have an update manager.
  void MarkDirty() { UpdateManager::Report(*this); }
};

// A data component that follows an entity. DirtyUpdate() runs in the next UpdateManager::Drain(), and then whenever the
// entity is reported as changed.
class ManagedEntityDataComponent : public ManagedDataComponent, public IAmDirty {
 public:
  explicit ManagedEntityDataComponent(EntityComponent& entity);

  // Stops following the entity.
  virtual void Uninitialize();

 protected:
  EntityComponent& Data() const { return data; }
  // Sets a member. The observers are updated only if it changes.
  template <class T>
  void SetProperty(T& current, T value) {
    if (current == value) return;
    current = std::move(value);
    MarkDirty();
  }

 private:
  EntityComponent& data;
  const DataCompositionPtr keptData;  // keeps `data` alive, since the entity tree may end earlier
};

// Provides the data components that the ManagedDataObservers on its object and below it draw. If there is an EntityView
// on the same object, these are the components of the view's entity.
class ManagedDataProvider final : public Component {
 public:
  const DataCompositionPtr& Data() const { return data; }
  void SetData(DataCompositionPtr composition);

  Event<> OnRepublish;

  RECORD(ManagedDataProvider);

 private:
  DataCompositionPtr data;
};

// Draws a data component of type T, and draws it again whenever it is reported as changed. Does this only while the
// observer is enabled.
//
// The component is the first T in the data of a ManagedDataProvider. This provider is on the same object or, if there
// is none, on the nearest object above it that has one.
template <class T>
class ManagedDataObserver : public DirtyBehaviour {
 public:
  T* Model() const { return model; }
  void DirtyUpdate() final { model ? dirtyUpdate() : cleanup(); }

 protected:
  virtual void dirtyUpdate() = 0;
  // Called after the component has lost its model.
  virtual void cleanup() {}

  void onEnable() override {
    auto* provider = Object().template FindAbove<ManagedDataProvider>();
    if (!provider) return;
    republishing = provider->OnRepublish.Listen([this, provider] { bind(provider->Data()); });
    bind(provider->Data());
  }
  void onDisable() override {
    republishing = nullptr;
    bind(nullptr);
  }

 private:
  void bind(DataCompositionPtr data) {
    auto* updates = Finder::TryFind<UpdateManager>();
    T* found = data && updates ? data->template TryGetOne<T>() : nullptr;
    if (updates && found != model) {
      updates->DontUpdateMeWhenThisIsDirty(*this, model);
      updates->UpdateMeWhenThisIsDirty(*this, found);
      updates->MarkDirty(*this);
    }
    model = found;
    composition = std::move(data);
  }

  DataCompositionPtr composition;
  T* model = nullptr;
  Subscription republishing;
};

// The base class of components that show the state of a service, T. Calls dirtyUpdate() in onStart(), and then whenever
// the service is reported as changed.
template <class T>
class NotifiedObserver : public DirtyBehaviour {
 public:
  bool updateWhenDisabled = true;

  T* Notifier() const { return notifier.Get(); }
  void DirtyUpdate() final {
    if (notifier && (updateWhenDisabled || ActiveAndEnabled())) dirtyUpdate();
  }

 protected:
  virtual void dirtyUpdate() = 0;

  void onStart() override {
    notifier = &Finder::FindOrThrow<T>();
    UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, notifier);
    dirtyUpdate();
    UpdateManager::Get().Add(*this);
  }

 private:
  Ref<T> notifier;
};

}  // namespace client::ui
