#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/match/model/entity_kinds.h"
#include "client/ui/views/container_view.h"

namespace client::match {

using UnitViews = std::vector<UnitView*>;

// Decides where views are placed, for a KavonLayoutPile on the same object or for a part of a FlavoredLayout.
class IKavonViewLayout {
 public:
  virtual ~IKavonViewLayout() = default;

  // Returns the object that becomes the parent of a view. It is called for a new view before Layout() is.
  virtual SceneObject& GetSlotFor(UnitView& view) = 0;
  // Prepares the places of all current views, given in their order. UpdatePosition() is then called for each of them.
  virtual void Layout(const UnitViews&) {}
  // Fills in `position`, which says where the pile wants the view to be. The caller then moves the view there. By
  // default, the view is visible at the origin of its slot.
  virtual void UpdatePosition(UnitView& view, UnitPosition& position);
};

class IKavonViewSorter {
 public:
  virtual ~IKavonViewSorter() = default;
  // Views that compare equal keep their order.
  virtual void SortViews(UnitViews& views) const = 0;
};

// A container whose views are placed by an IKavonViewLayout on the same object. An IKavonViewSorter on that object can
// change their order. A view that moves into the pile flies to the origin of its slot.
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

// A pile of secrets, such as a deck or another player's hand. Views are only visible while they fly in or out. Those
// that fly in have the flavor "Hidden", so cards show their back.
class HiddenPile final : public ContainerView {
 public:
  // Entities of these kinds get their views only when they move.
  KavonEntityFlags skipCreationFor = KavonEntityFlags::None;

  void AddView(UnitView& view, int slot) override;

  RECORD(HiddenPile);

 private:
  bool createsViewOnInit(const EntityComponent& child) const override { return !Is(child, skipCreationFor); }
};

// Hides the views of a pile, or of one part of it. Use this for a pile that isn't shown, although it isn't secret, such
// as a supply. For a secret pile, use HiddenPile.
class HiddenViewsLayout final : public Component, public IKavonViewLayout {
 public:
  SceneObject& GetSlotFor(UnitView&) override { return Object(); }
  void UpdatePosition(UnitView& view, UnitPosition& position) override;

  RECORD(HiddenViewsLayout);
};

// Shows the only entity of a pile in a view that the pile's template already contains, instead of spawning one. The
// SerializedReferenceViewProvider on the same object must refer to the same view.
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

// Sorts pieces by their factions.
class FundsSorter final : public Component, public IKavonViewSorter {
 public:
  void SortViews(UnitViews& views) const override;
  RECORD(FundsSorter);
};

}  // namespace client::match
