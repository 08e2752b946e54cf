#pragma once

#include "client/match/views/flavors.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/observer.h"

namespace client::match {

// Spawns the views of a pile's entities. Uses the template in content/match/units/ that best matches the pile and the
// entity. If none matches, the view manager's default unit is used.
class FlavoredUnitViewProvider final : public UnitViewProvider {
 public:
  UnitView& GetUnitView(EntityComponent& entity) override;
  // Spawns a view from the template that best matches `wanted`. Unlike the other overload, adds no flavors of the pile.
  // Returns nullptr only if no template matches and `fallbackToDefault` is false.
  UnitView* GetUnitView(const TemplateFlavorContext& wanted, bool fallbackToDefault);

  RECORD(FlavoredUnitViewProvider);
};

// Gives its unit view a face: a child view of the same entity, which draws it. The template in content/match/faces/
// that best matches the entity and its place is used. The place is described by the PileFlavors on the object that
// positions the unit, such as a path or a prompt. If there are none, those of the unit's pile are used. The face is
// replaced when another template matches better. A unit gets no face before it is visible.
class TransformableUnitView final : public Observer {
 public:
  // The parent for the child view that draws the unit. If this is empty, the parent is this component's own object.
  Ref<SceneObject> container;

  void DirtyUpdate() override;

  RECORD(TransformableUnitView);

 private:
  void start() override;
  void despawned() override;
  void onEnable() override { requeue(); }
  void requeue();
  void follow(PileFlavors* flavors);

  Ref<UnitView> unit;
  Ref<UnitView> subView;
  TemplatePtr currentTemplate;
  Ref<PileFlavors> followed;
  Subscription moves;
};

}  // namespace client::match
