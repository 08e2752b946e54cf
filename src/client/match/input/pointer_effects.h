#pragma once

#include <string>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/template.h"
#include "platform/ui/event_handlers.h"
#include "runtime/component.h"

// What things do under the pointer, by the animators and events of their templates.

namespace platform {
class Animator;
}

namespace client::match {

// Above what is clicked: one trigger plays when the click chose something, and the other when it didn't.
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

// Leaves a copy of a template where the land beneath it is clicked: not on what stands there.
class InstantiateTemplateOnClick final : public Component, public ClickHandler {
 public:
  TemplatePtr templateObject;
  Ref<SceneObject> land;

  void Clicked(PointerData& pointer) override;

  RECORD(InstantiateTemplateOnClick);
};

// Sets a boolean of an animator while the pointer is on its object, at once and whatever else is magnified.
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
