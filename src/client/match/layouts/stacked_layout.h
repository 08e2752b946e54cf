#pragma once

#include <string>

#include "client/match/data/presentation_data.h"
#include "client/match/layouts/layout_pile.h"
#include "client/match/views/flavors.h"
#include "client/ui/views/observer.h"

namespace platform {
class Label;
}

namespace client::match {

// Shows equal pieces as the first of them, with a count; one that a pointer has hold of is left out. The count is a
// view of a temporary entity with a StackCountData: `stackCountInstance`, or else the template of content/match/units/
// for "StackedView" and the flavours of the PileFlavors beside the layout, once it has any.
class StackedViewsLayout final : public DirtyBehaviour, public IKavonViewLayout {
 public:
  float visibleUnitScale = 1;
  Ref<EntityView> stackCountInstance;

  SceneObject& GetSlotFor(UnitView&) override { return Object(); }
  void Layout(const UnitViews& views) override;
  void UpdatePosition(UnitView& view, UnitPosition& position) override;
  void DirtyUpdate() override;

  RECORD(StackedViewsLayout);

 private:
  void onDestroy() override;
  void onChildrenChanged() override;
  EntityView* countView() const { return stackCountInstance ? stackCountInstance.Get() : spawnedCount.Get(); }
  void spawnCount();
  void dropCount();

  Ref<UnitView> first;
  int count = 0;
  Ref<UnitView> spawnedCount;
  EntityID countEntity;
};

// Writes the count into the label, in place of the format's "{0}".
class StackCountRenderer final : public VersionedDataComponentObserver<StackCountData> {
 public:
  Ref<Label> text;
  std::string format = "{0}";
  // Is switched off while the count is 1.
  Ref<SceneObject> onlyForSeveral;

  RECORD(StackCountRenderer);

 private:
  void versionChanged() override;
};

}  // namespace client::match
