#pragma once

#include <vector>

#include "client/ui/views/container_view.h"

namespace client::ui {

// A container in which the places of the views depend on their number. Before new views arrive, the others move apart,
// and after some have left, the rest close the gaps. The `sequenceName` of these moves is "SecondaryMove".
class GlidingPile : public ContainerView {
 public:
  void LayoutViews() override;
  std::vector<LocalTransform> GetPositionsFor(const MoveContext& context) override;
  Steps<Wait> OnPrepareToReceiveEntities(MoveContextPtr context) override;
  Steps<Wait> OnEntitiesRemoved(MoveContextPtr context) override;

  virtual LocalTransform PlaceOf(int slot, int count) const = 0;

 private:
  // Moves each view in `order` to the slot of its index. A nullptr is a slot for a view that is yet to arrive.
  Steps<Wait> glideTo(const std::vector<UnitView*>& order);
};

// Lines up its views at a distance of `step`, or less if they wouldn't fit in a box of the size `bounds`.
class PileView final : public GlidingPile {
 public:
  vec3 step{0};
  vec3 bounds{1};
  vec3 pivot{1};     // 1: the box begins at the container's origin; 0.5: it is centered there
  vec3 align{0.5f};  // 0: the row is at the beginning of the box; 1: at its end

  LocalTransform PlaceOf(int slot, int count) const override;

  RECORD(PileView);
};

// Puts its views at the places of marker objects, which must be siblings of the views. Views beyond the last marker
// share its place.
class SlottedPileView : public ContainerView {
 public:
  using Markers = std::vector<Ref<SceneObject>>;
  Markers slots;

  void LayoutViews() override;
  std::vector<LocalTransform> GetPositionsFor(const MoveContext& context) override;

  RECORD(SlottedPileView);

 protected:
  virtual const Markers& markers() { return slots; }

 private:
  LocalTransform placeOf(int slot);
};

// A SlottedPileView whose markers depend on the number of its entity's children. For 3 children, it uses the first list
// in `countSlotOverrides` that has exactly 3 markers. If there is no such list, it uses `slots`. It activates the
// markers in use, and deactivates the previous ones.
class CountDependentSlottedPileView final : public SlottedPileView {
 public:
  std::vector<Markers> countSlotOverrides;

  RECORD(CountDependentSlottedPileView);

 private:
  const Markers& markers() override;

  const Markers* shown = nullptr;
};

}  // namespace client::ui
