#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/match/model/entity_kinds.h"
#include "client/ui/views/container_view.h"

namespace client::match {

using UnitViews = std::vector<UnitView*>;

// Says where views stand. A KavonLayoutPile beside it asks it, or whoever has a list of views of their own.
class IKavonViewLayout {
 public:
  virtual ~IKavonViewLayout() = default;

  // The object under which a view hangs. It is asked for a newcomer before Layout() sees that.
  virtual SceneObject& GetSlotFor(UnitView& view) = 0;
  // These are all the views now, in this order. UpdatePosition() follows for each.
  virtual void Layout(const UnitViews&) {}
  // Fills in a request for the view; the caller hands it on. Unless a layout knows better: at its slot, and seen.
  virtual void UpdatePosition(UnitView& view, UnitPosition& position);
};

class IKavonViewSorter {
 public:
  virtual ~IKavonViewSorter() = default;
  // Equals keep their order.
  virtual void SortViews(UnitViews& views) const = 0;
};

// A container that leaves the places of its views to the layout on its object, and their order to the sorter there, if
// it has one. What moves into it flies to the origin of its slot.
class KavonLayoutPile final : public ContainerView {
 public:
  void AddView(UnitView& view, int slot) override;
  void LayoutViews() override;
  SceneObject& ContainerForViewAndSlot(UnitView& view, int slot) override;
  Steps<Wait> OnEntitiesRemoved(MoveContextPtr) override;

  RECORD(KavonLayoutPile);

 private:
  void place(UnitView& view, IKavonViewLayout& layout);
};

// A pile of secrets, such as a deck or another player's hand. Only what flies in and out is seen, and what flies in has
// the flavour "Hidden".
class HiddenPile final : public ContainerView {
 public:
  // These kinds get their views only when they move.
  KavonEntityFlags skipCreationFor = KavonEntityFlags::None;

  void AddView(UnitView& view, int slot) override;

  RECORD(HiddenPile);

 private:
  bool createsViewOnInit(const EntityComponent& child) const override { return !Is(child, skipCreationFor); }
};

// Shows nothing of a pile, or of one part of it, that is no secret: a supply.
class HiddenViewsLayout final : public Component, public IKavonViewLayout {
 public:
  SceneObject& GetSlotFor(UnitView&) override { return Object(); }
  void UpdatePosition(UnitView& view, UnitPosition& position) override;

  RECORD(HiddenViewsLayout);
};

// Shows the one entity of a pile in a view that stands in the template beforehand, with whatever that has around it.
// The SerializedReferenceViewProvider beside it names the same view.
class SerializedReferenceViewLayout final : public Component, public IKavonViewLayout {
 public:
  Ref<UnitView> serializedView;

  SceneObject& GetSlotFor(UnitView&) override { return OrThrow(serializedView->Object().Parent()); }
  void Layout(const UnitViews& views) override;
  void UpdatePosition(UnitView& view, UnitPosition& position) override;

  RECORD(SerializedReferenceViewLayout);
};

class SerializedReferenceViewProvider final : public UnitViewProvider {
 public:
  Ref<UnitView> view;

  UnitView& GetUnitView(EntityComponent&) override { return *view; }

  RECORD(SerializedReferenceViewProvider);
};

// Cards that can be used come first, dominance cards last.
class CraftedPersistentCardsSorter final : public Component, public IKavonViewSorter {
 public:
  void SortViews(UnitViews& views) const override;
  RECORD(CraftedPersistentCardsSorter);
};

// Pieces that belong together lie together, in the order of the factions.
class FundsSorter final : public Component, public IKavonViewSorter {
 public:
  void SortViews(UnitViews& views) const override;
  RECORD(FundsSorter);
};

}  // namespace client::match
