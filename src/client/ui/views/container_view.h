#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/views/unit_view.h"

namespace client::ui {

class MoveContext;
class PathProvider;
using MoveContextPtr = std::shared_ptr<MoveContext>;

// Shows an entity that holds others: a clearing, a hand. It makes the views of the children that are there when it is
// bound, and keeps them in slots; later ones come and go by moves. This one puts them all in one place.
//
// A UnitViewProvider and a PathProvider on its object choose the templates of its views and the paths of their moves.
// Without, the view manager's defaults do.
class ContainerView : public EntityView {
 public:
  // Whether the view manager knows it and its views, so that moves reach it. One container of an entity may.
  bool registers = true;
  // Under which its views hang; its own object unless set.
  Ref<SceneObject> container;
  // What moves call it, in place of its entity's name.
  std::string destinationID;
  int moveLayer = MoveLayers::Default;
  // In place of the one on its object.
  Ref<PathProvider> pathGroup;

  // Despawns the views that it had.
  void Init(EntityComponent* entity, EntityView* parentView) override;
  void Reset() { Init(nullptr, nullptr); }

  // By their slots.
  const std::vector<UnitView*>& Views() const { return views; }
  UnitView* ViewForComponent(const EntityComponent* entity) const;

  // A new view, bound and registered, that is not in a slot yet.
  UnitView& CreateView(EntityComponent& entity);
  // Takes the view from the container that has it; on the screen it stays where it is. Those from the slot on move up;
  // a slot that doesn't exist is the last.
  virtual void AddView(UnitView& view, int slot);
  // The view stays spawned and registered.
  virtual void RemoveView(UnitView& view);

  // Its own request for one of its views; none for another view.
  UnitPosition* GetUnitPositionFor(const UnitView& view) const;
  // Changes that request.
  void UpdatePosition(UnitView& view, const LocalTransform& place, int slot);

  // Puts all views in their places, without moving them there.
  virtual void LayoutViews() {}
  // The object under which a view hangs in a slot; -1 is any.
  virtual SceneObject& ContainerForViewAndSlot(UnitView& view, int slot);

  // What a move asks of the containers at its ends. The places are relative to those objects, one for each slot of the
  // move.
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

// Beside a container: spawns its views, from `viewTemplateOverride` or else from the view manager's default.
class UnitViewProvider : public Component {
 public:
  TemplatePtr viewTemplateOverride;
  int viewLayer = 0;

  virtual UnitView& GetUnitView(EntityComponent& entity);

  RECORD(UnitViewProvider);
};

}  // namespace client::ui
