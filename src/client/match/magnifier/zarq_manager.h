#pragma once

#include <optional>
#include <string>

#include "client/match/match.h"
#include "client/ui/navigation/input_functions.h"
#include "client/ui/views/entity_view.h"
#include "platform/scene/template.h"
#include "runtime/event.h"

namespace client::ui {
class UnitView;
}

namespace client::match {

// Belongs on the root object of a view of a card, and lets the magnifier enlarge the card. A view that shows only the
// back of a card must not have one, because the magnifier would reveal the card.
class CardZarq final : public Component {
 public:
  // Returns the card, or nullptr while it flies or is dragged.
  EntityComponent* CardAtRest() const;

  RECORD(CardZarq);
};

// The magnifier, a service that explains or enlarges what the pointer, a finger or the selection rests on. It looks for
// the nearest card or tooltip at or above that object, and shows it next to the object. But if a selected control
// contains a card, it shows that card. Only one thing is shown at a time. The service belongs on the canvas for
// tooltips and enlarged cards.
class ZarqManager final : public Component {
 public:
  // The template for tooltips needs a Label, and the one for enlarged cards needs a child "Place".
  TemplatePtr tooltipTemplate, zarqContainerTemplate;
  // `zarqDelay` is how many seconds the pointer must rest on a thing until something opens. Turning the wheel closes it
  // for `resetDelay` seconds. A click closes it until the pointer has left the thing, because a player who clicks a
  // thing knows what it is.
  float zarqDelay = 0.3f;
  float resetDelay = 1;

  // Returns the tooltip's box or the card's container, or nullptr if nothing is open.
  SceneObject* Shown() const { return shown.Get(); }
  // Raised when a tooltip or an enlarged card opens, with the entity of the explained object. If the object doesn't
  // show an entity itself, this is the entity of the view that contains it. Without such a view, the event isn't
  // raised.
  Event<EntityID> OnZarqBegin;
  // Raised when the tooltip or the enlarged card closes, with the same entity as OnZarqBegin.
  Event<EntityID> OnZarqEnd;

  // Closes the open tooltip or enlarged card. It doesn't open again until the pointer has left the object and comes
  // back.
  void PutAway();
  // Raised by PutAway(), for other components that open something where the pointer rests.
  Event<> OnPutAway;

  // Creates a large copy of the card on the manager's canvas. The caller must place and destroy it.
  SceneObject& Enlarge(EntityComponent& card);

  // Called when the player presses the magnifier's key or gamepad button. If the magnifier opens automatically for the
  // selected object, this closes it. Otherwise, for example for a card that is large enough to read, this opens it. The
  // effect lasts until the next call, or until nothing is selected or the player uses a mouse or finger.
  void ToggleForSelection() { toggled = !toggled; }

  // Disables the magnifier, so that only ToggleForSelection() can open it. For each call of DisableZarq(), call
  // EnableZarq() once.
  void DisableZarq();
  void EnableZarq() { --disabled; }
  bool IsZarqEnabled() const { return disabled == 0; }

  RECORD(ZarqManager);

 private:
  void onUpdate() override;
  bool opensByItself() const;
  SceneObject* selectionToShow(SceneObject& selected) const;
  bool isUnasked(const SceneObject& selected, bool isCard) const;
  void turnTo(SceneObject* object);
  void open();
  void close();

  bool toggled = false;
  double pressedAt = 0;  // when a key last pressed the selected object
  int disabled = 0;

  Ref<SceneObject> hit;
  // The card or tooltip source at or above `hit`, and the entity that it showed when the pointer arrived. Views are
  // pooled, so it may show another one later.
  Ref<SceneObject> subject;
  EntityID subjectEntity;
  bool wasClicked = false;
  // When the magnifier opens. Empty if it isn't about to.
  std::optional<double> showZarqTime;
  Ref<SceneObject> shown;
  // The text of the open tooltip. It may change while it is open, for example when a button becomes usable.
  std::string text;
};

// Creates another view of an entity as a child of `place`, for example to show a card enlarged. The template in
// content/match/faces/ that matches the entity best is used.
UnitView& ShowFaceOf(EntityComponent& entity, SceneObject& place);

// Disables the magnifier while this component is enabled.
class DisableZarq final : public Component {
 public:
  RECORD(DisableZarq);

 private:
  void onEnable() override;
  void onDisable() override;

  Ref<ZarqManager> manager;
};

// Opens or closes the magnifier when the player presses its key or gamepad button. Needs a ZarqManager on the same
// object.
class EnableZarqOnButtonPress final : public RegisterInputFunction {
 public:
  RECORD(EnableZarqOnButtonPress);

 private:
  bool executeFunction(float) override;
};

}  // namespace client::match
