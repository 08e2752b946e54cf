#pragma once

#include <memory>
#include <vector>

#include "client/core/scene/placement.h"
#include "client/ui/views/entity_view.h"

namespace client::ui {

class ContainerView;

// The higher layer wins.
struct MoveLayers {
  static constexpr int None = -1;          // the view's own request
  static constexpr int Default = 0;        // its container's
  static constexpr int SecondaryMove = 1;  // making room, closing gaps
  static constexpr int GamepadMovement = 2;
  static constexpr int Moving = 3;
  static constexpr int ClickAndDrag = 4;
  static constexpr int Zarq = 5;  // the magnifier
  static constexpr int Hidden = 6;
};

// Somebody's wish where a unit view should be. Whoever made it holds it, and dropping it withdraws it.
//
//   drag = view.Request({.Requester = this, .Parent = &layer, .MoveLayer = MoveLayers::ClickAndDrag});
//   drag->Position.position = pointer;  view.UpdatePosition(*drag);
//   drag = nullptr;                                                     // back to its slot
struct UnitPosition {
  Ref<Component> Requester;
  LocalTransform Position;  // relative to the parent
  Ref<SceneObject> Parent;
  int MoveLayer = MoveLayers::Default;
  bool Show = true;
};
using UnitPositionPtr = std::shared_ptr<UnitPosition>;

// The view of something that moves: a piece, a card. Nobody writes its transform. Of all requests it shows the one on
// the highest layer, the earliest of equals, from the next drain on.
class UnitView : public EntityView {
 public:
  ~UnitView() override;

  void Init(EntityComponent* entity, EntityView* parentView) override;
  void Regenerate() { Init(Data(), Parent()); }

  // Adds a request, which lasts while the answer is held, until RemovePosition() or until the view is despawned.
  [[nodiscard]] UnitPositionPtr Request(UnitPosition position);
  void RemovePosition(const UnitPosition& position);
  // After a request was changed.
  void UpdatePosition(const UnitPosition& position);

  // In the order in which they came. Once it is bound, the first is its own: where it was at that time.
  const std::vector<UnitPosition*>& Positions() const { return positions; }
  UnitPosition* CurrentPosition() const { return current; }
  // After a request came or went.
  Event<> OnPositionsChanged;

  // The container that has it in a slot, or none.
  ContainerView* Holder() const { return holder.Get(); }
  void UnparentAndDespawn();

  // Whether a path may place it at once when it starts, ahead of its animation.
  virtual bool AllowPositionReinitialization() const { return true; }

  // Goes where the current request says.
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
