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

// Shows several equal pieces as one, the first of them, with a count. Pieces that are being dragged aren't counted.
//
// The view `stackCountInstance` shows the count, which is the StackCountData of a temporary entity. If there is no such
// view, one is spawned from a template in content/match/units/. The template is chosen by the flavor "StackedView" and
// by the PileFlavors on the same object. If the PileFlavors are missing or empty, no count is shown.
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
