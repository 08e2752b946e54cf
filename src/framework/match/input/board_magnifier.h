#pragma once

#include "client/ui/views/entity_view.h"
#include "framework/match/match.h"

namespace framework::match {

// On a canvas: shows the piece on the board that the mouse rests on, or a finger is held on, enlarged and with a text
// beside it. The template is chosen from content/framework/held/ by what the piece is; it has an EntityView, and a
// child "Place" for the piece. The game's own magnifier is off meanwhile.
class ZarqInstantiator final : public Component {
 public:
  float mouseDelay = 0.3f, touchDelay = 0.5f;

  // None while nothing is shown.
  SceneObject* Shown() const { return shown.Get(); }

  RECORD(ZarqInstantiator);

 private:
  void onUpdate() override;
  void onDisable() override { turnTo(nullptr); }
  EntityView* pointedAt() const;
  void turnTo(EntityView* view);
  Steps<Wait> showLater(TemplatePtr looks);

  Ref<EntityView> target;
  EntityID targetEntity;  // views are pooled
  Ref<SceneObject> shown;
  RoutineHandle waiting;
  Subscription gameMagnifierOff;
};

}  // namespace framework::match
