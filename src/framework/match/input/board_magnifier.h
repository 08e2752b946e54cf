#pragma once

#include <optional>
#include <vector>

#include "client/ui/views/entity_view.h"
#include "framework/match/match.h"
#include "platform/geometry.h"

namespace framework::match {

// Enlarges the piece on the board that the mouse rests on or a finger is held on, with a text beside it. Must be on a
// canvas. Each template in content/framework/held/ is for one kind of piece, and has an EntityView and a child "Place"
// for the piece. The game's own magnifier is off while the player points at the piece.
//
// A click closes it until the mouse moves, because what comes next may lie under it. So does a battle that opens.
class ZarqInstantiator final : public Component {
 public:
  float mouseDelay = 0.3f, touchDelay = 0.5f;

  // Returns nullptr while nothing is shown.
  SceneObject* Shown() const { return shown.Get(); }

  RECORD(ZarqInstantiator);

 private:
  void onStart() override;
  void onUpdate() override;
  void onDisable() override { turnTo(nullptr); }
  EntityView* pointedAt() const;
  void turnTo(EntityView* view);
  void closeUntilMouseMoves();
  Steps<Wait> showLater(TemplatePtr looks);

  Ref<EntityView> target;
  EntityID targetEntity;  // the entity of `target`, recorded because the view may be reused for another entity
  Ref<SceneObject> shown;
  RoutineHandle waiting;
  Subscription gameMagnifierOff;
  // Where the mouse was at closeUntilMouseMoves(). Empty once it has moved away from there.
  std::optional<vec2> closedAt;
  std::vector<Subscription> listening;
};

}  // namespace framework::match
