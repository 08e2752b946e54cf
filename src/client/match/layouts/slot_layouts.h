#pragma once

#include <cstddef>
#include <vector>

#include "client/core/scene/gizmos.h"
#include "client/match/layouts/layout_pile.h"
#include "game/enums.h"

namespace platform {
class Label;
}

namespace client::match {

// Gives each view a slot, an object of its own to stand on. GetSlotFor() gives a new view the first free slot. The slot
// is taken from then on, even while the view is still flying to it or is being dragged.
class SlottedLayout : public DirtyBehaviour, public IKavonViewLayout, public IDrawGizmos {
 public:
  SceneObject& GetSlotFor(UnitView& view) override;
  void Layout(const UnitViews& views) override;

 protected:
  // Returns whether Layout() moves the views to the first slots, so that there is no free slot between them.
  virtual bool collapses() const { return true; }
  virtual SceneObject& slot(std::size_t index) = 0;
  // Updates the look of the slots. Called by Layout() with the number of views.
  virtual void showSlots(std::size_t views) = 0;

  static void drawSlots(GizmosUtil& gizmos, const std::vector<Ref<SceneObject>>& slots);

  bool taken(std::size_t index) const { return index < occupants.size() && occupants[index]; }

 private:
  std::vector<Ref<UnitView>> occupants;
};

// A layout whose slots are part of the template. If there are more views than slots, the rest share the first slot.
class FixedSlottedLayout final : public SlottedLayout {
 public:
  std::vector<Ref<SceneObject>> slots;
  bool collapseEmpty = true;
  // Each of these is active while the slot with the same index is free.
  std::vector<Ref<SceneObject>> emptyStandins;

  void DrawGizmos(GizmosUtil& gizmos) const override { drawSlots(gizmos, slots); }

  RECORD(FixedSlottedLayout);

 private:
  bool collapses() const override { return collapseEmpty; }
  SceneObject& slot(std::size_t index) override;
  void showSlots(std::size_t views) override;
};

// Makes as many copies of an inactive slot as needed. The copies are its siblings, usually in a layout group. Only
// those in use are active.
class OnDemandSlottedLayout : public SlottedLayout {
 public:
  Ref<SceneObject> slotPrototype;
  // If true, new slots come before the others.
  bool reverse = false;
  // If true, slots are never activated.
  bool hideSlots = false;

  void DrawGizmos(GizmosUtil& gizmos) const override { drawSlots(gizmos, slots); }

  RECORD(OnDemandSlottedLayout);

 protected:
  void showSlots(std::size_t count) override;

 private:
  SceneObject& slot(std::size_t index) override;

  std::vector<Ref<SceneObject>> slots;
};

// The slots of a wanderer's satchel. Their number depends on the player's bags. If the satchel holds more items than
// that, an indicator says how many are too many.
class WendrikSatchelLayout final : public OnDemandSlottedLayout {
 public:
  int baseSlots = 6;
  int slotsPerSack = 2;
  Ref<SceneObject> overburdenedIndicator;
  Ref<Label> overburdenedCount;

  int PileSize() const;
  // Called when the player's bags have changed.
  void DirtyUpdate() override;

  RECORD(WendrikSatchelLayout);

 private:
  EntityComponent* bags() const;
  void showSlots(std::size_t items) override;
};

}  // namespace client::match
