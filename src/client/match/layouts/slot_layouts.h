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

// Gives each view an object of its own to stand on; a newcomer gets the first that is free. A slot is a view's from
// the moment it is asked for, so also while the view is flying there or is being dragged about.
class SlottedLayout : public DirtyBehaviour, public IKavonViewLayout, public IDrawGizmos {
 public:
  SceneObject& GetSlotFor(UnitView& view) override;
  void Layout(const UnitViews& views) override;

 protected:
  // Whether the views move up to the first slots at each layout.
  virtual bool collapses() const { return true; }
  virtual SceneObject& slot(std::size_t index) = 0;
  // After each layout.
  virtual void showSlots(std::size_t views) = 0;

  static void drawSlots(GizmosUtil& gizmos, const std::vector<Ref<SceneObject>>& slots);

  bool taken(std::size_t index) const { return index < occupants.size() && occupants[index]; }

 private:
  std::vector<Ref<UnitView>> occupants;
};

// Its slots stand in the template. Views beyond them share the first.
class FixedSlottedLayout final : public SlottedLayout {
 public:
  std::vector<Ref<SceneObject>> slots;
  bool collapseEmpty = true;
  // Each is seen while the slot of its index is free.
  std::vector<Ref<SceneObject>> emptyStandins;

  void DrawGizmos(GizmosUtil& gizmos) const override { drawSlots(gizmos, slots); }

  RECORD(FixedSlottedLayout);

 private:
  bool collapses() const override { return collapseEmpty; }
  SceneObject& slot(std::size_t index) override;
  void showSlots(std::size_t views) override;
};

// Copies an inactive slot as often as needed, beside itself: in a layout group, as a rule. Only those in use are
// active.
class OnDemandSlottedLayout : public SlottedLayout {
 public:
  Ref<SceneObject> slotPrototype;
  // New slots come before the others.
  bool reverse = false;
  // No slot is ever switched on.
  bool hideSlots = false;

  void DrawGizmos(GizmosUtil& gizmos) const override { drawSlots(gizmos, slots); }

  RECORD(OnDemandSlottedLayout);

 protected:
  void showSlots(std::size_t count) override;

 private:
  SceneObject& slot(std::size_t index) override;

  std::vector<Ref<SceneObject>> slots;
};

// A wanderer's satchel: it shows as many slots as the bags allow, and by how much it is overfull.
class WendrikSatchelLayout final : public OnDemandSlottedLayout {
 public:
  int baseSlots = 6;
  int slotsPerSack = 2;
  Ref<SceneObject> overburdenedIndicator;
  Ref<Label> overburdenedCount;

  int PileSize() const;
  // The bags have changed.
  void DirtyUpdate() override;

  RECORD(WendrikSatchelLayout);

 private:
  EntityComponent* bags() const;
  void showSlots(std::size_t items) override;
};

}  // namespace client::match
