#pragma once

#include <memory>
#include <vector>

#include "client/core/scene/placement.h"
#include "client/ui/views/entity_view.h"

namespace client::ui {

class ContainerView;

// Layers of requests for a unit view's place. The highest one wins.
struct MoveLayers {
  static constexpr int None = -1;          // where the view is if nobody requests a place
  static constexpr int Default = 0;        // the view's place in its container
  static constexpr int SecondaryMove = 1;  // moving aside for others, or closing a gap
  static constexpr int GamepadMovement = 2;
  static constexpr int Moving = 3;
  static constexpr int ClickAndDrag = 4;
  static constexpr int Zarq = 5;  // the magnifier
  static constexpr int Hidden = 6;
};

// A request for where a unit view should be. It is withdrawn when the pointer that UnitView::Request() returned is
// dropped:
//
//   drag = view.Request({.Requester = this, .Parent = &layer, .MoveLayer = MoveLayers::ClickAndDrag});
//   drag->Position.position = pointer;  view.UpdatePosition(*drag);
//   drag = nullptr;                                                     // the view returns to its slot
struct UnitPosition {
  Ref<Component> Requester;
  LocalTransform Position;  // relative to the parent
  Ref<SceneObject> Parent;
  int MoveLayer = MoveLayers::Default;
  bool Show = true;
};
using UnitPositionPtr = std::shared_ptr<UnitPosition>;

// The view of something that moves, such as a piece or a card. Don't set its transform directly. Instead, call
// Request() to ask for a place. If there are several requests, the one with the highest `MoveLayer` wins, and among
// equal ones the earliest. The view goes to its new place in the next UpdateManager::Drain().
class UnitView : public EntityView {
 public:
  ~UnitView() override;

  void Init(EntityComponent* entity, EntityView* parentView) override;
  void Regenerate() { Init(Data(), Parent()); }

  // Requests a place for the view. The request ends when the returned pointer is dropped, when RemovePosition() is
  // called, or when the view is despawned.
  [[nodiscard]] UnitPositionPtr Request(UnitPosition position);
  void RemovePosition(const UnitPosition& position);
  // Must be called after `position` was changed, to move the view.
  void UpdatePosition(const UnitPosition& position);

  // Returns the view's default place, followed by all requested places in the order of the requests. The default place
  // is the origin of the parent object that the view gets when it is bound to an entity.
  const std::vector<UnitPosition*>& Positions() const { return positions; }
  UnitPosition* CurrentPosition() const { return current; }
  // Raised after a place was added to Positions() or removed from it, but not when the view is despawned.
  Event<> OnPositionsChanged;

  // Returns the container that has this view in a slot, or nullptr.
  ContainerView* Holder() const { return holder.Get(); }
  void UnparentAndDespawn();

  // Returns whether a MirrelRenderAnimator places this view as soon as the move starts. Otherwise, it first does so
  // after the move's animation has begun.
  virtual bool AllowPositionReinitialization() const { return true; }

  // Moves the view to the place that CurrentPosition() requests, and shows or hides it.
  void DirtyUpdate() override;

  RECORD(UnitView);

 protected:
  void onDespawn() override;

 private:
  friend class ContainerView;

  void choose();
  void requeue();

  std::vector<UnitPosition*> positions;
  UnitPosition* current = nullptr;
  UnitPosition own;
  Ref<ContainerView> holder;
  UnitPositionPtr holderPosition;
};

}  // namespace client::ui
