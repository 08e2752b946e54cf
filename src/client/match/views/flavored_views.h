#pragma once

#include "client/match/views/flavors.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/observer.h"

namespace client::match {

// Spawns a pile's views from the templates of content/match/units/ that suit the pile and the entity. Where none does,
// it is the view manager's default unit.
class FlavoredUnitViewProvider final : public UnitViewProvider {
 public:
  UnitView& GetUnitView(EntityComponent& entity) override;
  // For these flavours alone. Only without the fallback may the answer be none.
  UnitView* GetUnitView(const TemplateFlavorContext& wanted, bool fallbackToDefault);

  RECORD(FlavoredUnitViewProvider);
};

// Gives its unit view a face: a view of the same entity, from the template of content/match/faces/ that suits the
// entity and where it is. That is said by the PileFlavors of whoever places the unit, such as a path, or else by those
// of its pile. The face is swapped when another suits better; a unit gets none before it is seen.
class TransformableUnitView final : public Observer {
 public:
  // Under which the face hangs; its own object unless set.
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
