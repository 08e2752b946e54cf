#pragma once

#include <string>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/template.h"
#include "platform/ui/event_handlers.h"
#include "runtime/component.h"

// Animations and events that a pointer triggers when it enters or clicks something.

namespace platform {
class Animator;
}

namespace client::match {

// When something below it is clicked, triggers `selectClickParam` if the click chose something, otherwise
// `tickleClickParam`.
class ClickFXAnimator final : public Component {
 public:
  Ref<Animator> animator;
  std::string tickleClickParam, selectClickParam;

  void HandleClickEvent(bool wasSelection) const;

  RECORD(ClickFXAnimator);
};

class HoverableSelectionItem final : public Component, public EnterHandler, public ExitHandler {
 public:
  SceneEvent<> pointerEnter, pointerExit;

  void PointerEntered(PointerData&) override { pointerEnter.Raise(); }
  void PointerExited(PointerData&) override { pointerExit.Raise(); }

  RECORD(HoverableSelectionItem);
};

// Creates a copy of a template where the player clicks on `land`. A click on something that stands on the land, such as
// a piece, creates nothing.
class InstantiateTemplateOnClick final : public Component, public ClickHandler {
 public:
  TemplatePtr templateObject;
  Ref<SceneObject> land;

  void Clicked(PointerData& pointer) override;

  RECORD(InstantiateTemplateOnClick);
};

// Sets a boolean of an animator while the pointer is on its object. Unlike the magnifier, it reacts without delay, even
// while something else is magnified.
class HinterZarq final : public Component, public EnterHandler, public ExitHandler {
 public:
  Ref<Animator> animator;
  std::string mouseoverName = "Mouseover";

  void PointerEntered(PointerData&) override { show(true); }
  void PointerExited(PointerData&) override { show(false); }

  RECORD(HinterZarq);

 private:
  void onDisable() override { show(false); }
  void show(bool on) const;
};

}  // namespace client::match
