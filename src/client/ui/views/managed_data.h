#pragma once

#include <utility>

#include "client/core/data/data_composition.h"
#include "client/ui/views/update_manager.h"
#include "foundation/commands/finder.h"

// Models that report their own changes to the update manager, and those who draw them.

namespace client::ui {

class EntityComponent;

class ManagedDataComponent : public DataComponent {
 public:
  // Its observers, where the scenes have any, are updated in the next drain.
  void MarkDirty() { UpdateManager::Report(*this); }
};

// One that follows an entity: DirtyUpdate() runs in the next drain, and whenever the entity is reported as changed.
class ManagedEntityDataComponent : public ManagedDataComponent, public IAmDirty {
 public:
  explicit ManagedEntityDataComponent(EntityComponent& entity);

  // It follows the entity no more.
  virtual void Uninitialize();

 protected:
  EntityComponent& Data() const { return data; }
  // Its observers hear of a change only.
  template <class T>
  void SetProperty(T& current, T value) {
    if (current == value) return;
    current = std::move(value);
    MarkDirty();
  }

 private:
  EntityComponent& data;
  const DataCompositionPtr keptData;  // it may outlive the tree
};

// Hands a composition to the observers on its object and below it. An entity view beside it gives it its entity's.
class ManagedDataProvider final : public Component {
 public:
  const DataCompositionPtr& Data() const { return data; }
  void SetData(DataCompositionPtr composition);

  Event<> OnRepublish;

  RECORD(ManagedDataProvider);

 private:
  DataCompositionPtr data;
};

// While it is enabled, draws the first T of the nearest provider's composition whenever that is reported as changed.
template <class T>
class ManagedDataObserver : public DirtyBehaviour {
 public:
  T* Model() const { return model; }
  void DirtyUpdate() final { model ? dirtyUpdate() : cleanup(); }

 protected:
  virtual void dirtyUpdate() = 0;
  // It has lost its model.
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

// Draws a service of the scenes, from its start on and whenever that is reported as changed.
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
