#pragma once

#include <cstdint>

#include "client/ui/views/entity_view.h"

namespace client::ui {

// The base class of components that draw an entity view, on the view's object or below it. DirtyUpdate() is called once
// at the start, even without a view, and then whenever the view is bound to an entity or that entity is reported as
// changed.
class Observer : public DirtyBehaviour {
 public:
  // Attaches the observer to the nearest view, on its object or above it, and calls DirtyUpdate().
  void Init();

  // Returns the view that the observer is attached to, or nullptr.
  EntityView* Parent() const { return parent.Get(); }
  // Returns the entity that the view shows, or nullptr.
  EntityComponent* Data() const { return parent ? parent->Data() : nullptr; }

 protected:
  // Called once, before the first update. Parent() is already set.
  virtual void start() {}
  // Called when the view is despawned. Must forget what was shown, because the view will be used again.
  virtual void despawned() {}
  void logMissingView() const;

 private:
  friend class EntityView;

  void onStart() final;
  void attach();

  Ref<EntityView> parent;
  Subscription despawning;
  bool attached = false;
};

// Base of components that do something once for each entity that their view is bound to.
class ObserveOnce : public Observer {
 public:
  void DirtyUpdate() final;

 protected:
  // Called at each update until it returns true.
  virtual bool initialize() = 0;
  void despawned() override { initialized = false; }

 private:
  const EntityComponent* seen = nullptr;
  bool initialized = false;
};

// Draws one data component of its view's entity whenever the component has a new version. With T = EntityComponent, it
// draws the entity itself. Does nothing if the entity has no such component.
//
//   class SuitRenderer final : public VersionedDataComponentObserver<SuitData> {
//     void versionChanged() override { icon->SetShown(PictureOf(Model()->Suit())); }
//   };
template <class T>
class VersionedDataComponentObserver : public Observer {
 public:
  T* Model() const { return model; }

  void DirtyUpdate() override {
    if (!Parent()) return logMissingView();
    // A missing model is looked up again, because an entity may get its components after its view was bound to it.
    if (Data() != bound || !model) bind(Data());
    if (!model || model->Version() == drawnVersion) return;
    versionChanged();
    if (model) drawnVersion = model->Version();
  }

 protected:
  virtual void versionChanged() = 0;
  // An override must call this function.
  void despawned() override { bind(nullptr); }

 private:
  void bind(EntityComponent* entity) {
    bound = entity;
    drawnVersion = 0;
    model = entity ? entity->template TryGetOne<T>() : nullptr;
  }

  const EntityComponent* bound = nullptr;
  T* model = nullptr;
  std::uint64_t drawnVersion = 0;
};

}  // namespace client::ui
