#pragma once

#include <cstdint>

#include "client/ui/views/entity_view.h"

namespace client::ui {

// Stands on the object of an entity view or below it. DirtyUpdate() is called once at the start, with a view or
// without, and then whenever the view is bound or its entity is reported as changed.
class Observer : public DirtyBehaviour {
 public:
  // Attaches to the nearest view and updates, now.
  void Init();

  // None where there is no view above it.
  EntityView* Parent() const { return parent.Get(); }
  // What the view shows, or none.
  EntityComponent* Data() const { return parent ? parent->Data() : nullptr; }

 protected:
  // Once, before the first update; Parent() is known.
  virtual void start() {}
  // Its view goes back to the pool: forget what was shown.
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

// Does something once for each entity that its view is bound to.
class ObserveOnce : public Observer {
 public:
  void DirtyUpdate() final;

 protected:
  // Is tried at each update until it answers true.
  virtual bool initialize() = 0;
  void despawned() override { initialized = false; }

 private:
  const EntityComponent* seen = nullptr;
  bool initialized = false;
};

// Draws one data component of its view's entity, or with T = EntityComponent the entity itself, whenever that has
// another version. For an entity without such a component it does nothing.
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
    // An entity gets most of its components when it is introduced, which may be after it got its view.
    if (Data() != bound || !model) bind(Data());
    if (!model || model->Version() == drawnVersion) return;
    versionChanged();
    if (model) drawnVersion = model->Version();
  }

 protected:
  virtual void versionChanged() = 0;
  // An override calls this one.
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
