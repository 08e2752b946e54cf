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

// At the top of a view of a card: the card may be seen enlarged. Only a face that shows its card has one, which is what
// keeps secrets out of the magnifier.
class CardZarq final : public Component {
 public:
  // None while it flies or is dragged.
  EntityComponent* CardAtRest() const;

  RECORD(CardZarq);
};

// The service that shows more of what the person rests on, with whatever input: the nearest card or tooltip source at
// or above it. One thing is open at a time, beside what it is about. It stands on the canvas that shows them.
class ZarqManager final : public Component {
 public:
  // The first has a Label in it, the second a child "Place" for the card.
  TemplatePtr tooltipTemplate, zarqContainerTemplate;
  // Seconds until it opens: after the pointer has come, and after a turn of the wheel, which closes it. So does a
  // click: whoever clicks a thing knows what it is, so it stays closed until the pointer has left that.
  float zarqDelay = 0.3f;
  float resetDelay = 1;

  // The tooltip's box or the card's container, or none.
  SceneObject* Shown() const { return shown.Get(); }
  // With the entity of the nearest view, as it opens.
  Event<EntityID> OnZarqBegin;
  // As that closes.
  Event<EntityID> OnZarqEnd;

  // Closes what is open. It stays closed until the pointer has left that, as after a click.
  void PutAway();

  // A large copy of the card on the manager's canvas. The caller places it, and destroys it.
  SceneObject& Enlarge(EntityComponent& card);

  // For keys and gamepads: puts away what opens by itself beside the selection, and shows what doesn't, such as a card
  // that is large enough. That lasts until the next call, or until nothing is selected.
  void ToggleForSelection() { toggled = !toggled; }

  // While anybody has disabled it, nothing opens but what ToggleForSelection() asks for. Each call needs its opposite.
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
  double pressedAt = 0;  // by a key, the selection
  int disabled = 0;

  Ref<SceneObject> hit;
  // At or above `hit`, and the entity that it showed when the pointer came: views are pooled.
  Ref<SceneObject> subject;
  EntityID subjectEntity;
  bool wasClicked = false;
  // None when there is nothing more to open.
  std::optional<double> showZarqTime;
  Ref<SceneObject> shown;
  // Of the tooltip that is open. It may change meanwhile, as that of a button that can be used now.
  std::string text;
};

// Puts a copy of what shows an entity on the table into a place, such as an enlarged one.
UnitView& ShowFaceOf(EntityComponent& entity, SceneObject& place);

// Keeps the magnifier shut while it is enabled.
class DisableZarq final : public Component {
 public:
  RECORD(DisableZarq);

 private:
  void onEnable() override;
  void onDisable() override;

  Ref<ZarqManager> manager;
};

// Beside the manager: its input switches the magnifier of the selected object on and off.
class EnableZarqOnButtonPress final : public RegisterInputFunction {
 public:
  RECORD(EnableZarqOnButtonPress);

 private:
  bool executeFunction(float) override;
};

}  // namespace client::match
