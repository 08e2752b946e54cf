#pragma once

#include <vector>

#include "client/ui/views/container_view.h"

namespace client::ui {

// A container whose places depend on how many views it has. Those that stay glide aside before others arrive, and
// together after others have left: a move of the sequence "SecondaryMove".
class GlidingPile : public ContainerView {
 public:
  void LayoutViews() override;
  std::vector<LocalTransform> GetPositionsFor(const MoveContext& context) override;
  Steps<Wait> OnPrepareToReceiveEntities(MoveContextPtr context) override;
  Steps<Wait> OnEntitiesRemoved(MoveContextPtr context) override;

  virtual LocalTransform PlaceOf(int slot, int count) const = 0;

 private:
  // Of its own views among these, each to its index there.
  Steps<Wait> glideTo(const std::vector<UnitView*>& order);
};

// Lines its views up a step apart, closer where they would not fit the box.
class PileView final : public GlidingPile {
 public:
  vec3 step{0};
  vec3 bounds{1};
  vec3 pivot{1};     // 1: the box begins at the container; 0.5: it lies around it
  vec3 align{0.5f};  // where the row stands in the box

  LocalTransform PlaceOf(int slot, int count) const override;

  RECORD(PileView);
};

// Puts its views where markers stand, which hang under the same object. Views beyond them share the last one's place.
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

// Uses the first of other sets of markers that has exactly one for each child of its entity. Only the set in use is
// active.
class CountDependentSlottedPileView final : public SlottedPileView {
 public:
  std::vector<Markers> countSlotOverrides;

  RECORD(CountDependentSlottedPileView);

 private:
  const Markers& markers() override;

  const Markers* shown = nullptr;
};

}  // namespace client::ui
