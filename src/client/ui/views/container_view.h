#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/views/unit_view.h"

namespace client::ui {

class MoveContext;
class PathProvider;
using MoveContextPtr = std::shared_ptr<MoveContext>;

// The view of an entity that holds others, such as a clearing or a hand. When it is bound to its entity, it creates
// views for the entity's children and keeps them in slots. Later, moves add and remove views. This base class puts all
// views in the same place.
//
// A UnitViewProvider on its object chooses the templates of its views, and a PathProvider the paths of their moves.
// Without them, the view manager's defaults are used.
class ContainerView : public EntityView {
 public:
  // Whether the view manager knows the container and its views, so that moves reach them. An entity can have only one
  // such container.
  bool registers = true;
  // The parent object of the views; by default, the container's own object.
  Ref<SceneObject> container;
  // Identifies the container when a PathProvider chooses the path of a move. If this is empty, the provider may use the
  // entity's name instead.
  std::string destinationID;
  int moveLayer = MoveLayers::Default;
  // Used instead of the PathProvider on the container's object.
  Ref<PathProvider> pathGroup;

  // Also replaces the container's views by new ones for children of `entity`.
  void Init(EntityComponent* entity, EntityView* parentView) override;
  void Reset() { Init(nullptr, nullptr); }

  // Returns the views in the order of their slots.
  const std::vector<UnitView*>& Views() const { return views; }
  UnitView* ViewForComponent(const EntityComponent* entity) const;

  // Creates a view of `entity` that isn't in a slot yet. If `registers` is set, registers it with the view manager.
  UnitView& CreateView(EntityComponent& entity);
  // Moves the view from the container that has it into a slot. At first, it stays where it is on the screen. The views
  // from `slot` on move up by one. If there is no such slot, the view becomes the last.
  virtual void AddView(UnitView& view, int slot);
  // Takes the view out of its slot. The view stays spawned and registered.
  virtual void RemoveView(UnitView& view);

  // Returns the place that this container requests for `view` (see UnitView::Request()), or nullptr if the view isn't
  // in this container.
  UnitPosition* GetUnitPositionFor(const UnitView& view) const;
  // Changes the place that the container requests for `view`.
  void UpdatePosition(UnitView& view, const LocalTransform& place, int slot);

  // Puts all views in their places at once, without animation.
  virtual void LayoutViews() {}
  // Returns the parent object for `view` in `slot`; -1 is any slot.
  virtual SceneObject& ContainerForViewAndSlot(UnitView& view, int slot);

  // Called by moves from or to this container. AddPathToContext() chooses the path. GetPositionsFor() returns a place
  // for each of `context.slots`, relative to the slot's parent object.
  void AddPathToContext(MoveContext& context);
  virtual std::vector<LocalTransform> GetPositionsFor(const MoveContext& context);
  virtual Steps<Wait> OnPrepareToReceiveEntities(MoveContextPtr) { return {}; }
  virtual Steps<Wait> OnEntitiesRemoved(MoveContextPtr) { return {}; }

  void DirtyUpdate() override { stackInOrder(); }

  RECORD(ContainerView);

 protected:
  virtual bool createsViewOnInit(const EntityComponent&) const { return true; }
  void onDespawn() override;
  void onDestroy() override { despawnViews(); }

 private:
  friend class UnitView;

  void release(UnitView& view);
  void despawnViews();
  void stackInOrder();

  std::vector<UnitView*> views;
};

// Spawns the views for the ContainerView on the same object. Uses `viewTemplateOverride` as their template or, if that
// isn't set, the view manager's default template.
class UnitViewProvider : public Component {
 public:
  TemplatePtr viewTemplateOverride;
  int viewLayer = 0;

  virtual UnitView& GetUnitView(EntityComponent& entity);

  RECORD(UnitViewProvider);
};

}  // namespace client::ui
