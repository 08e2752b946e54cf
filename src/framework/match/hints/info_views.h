#pragma once

#include <string>

#include "framework/match/match.h"
#include "platform/scene/canvas.h"
#include "platform/scene/template.h"
#include "platform/ui/event_handlers.h"

namespace platform {
class Animator;
class Label;
}  // namespace platform

// Bubbles of text that are shown beside an object while the player holds it pressed.

namespace framework::match {

// A bubble of text. Must be on the bubble's root object. The trigger "out" of `anim` starts an animation that calls
// DestroyFromAnimation().
class InfoView final : public Component {
 public:
  Ref<Label> label;
  Ref<Animator> anim;

  void TransitionOut();
  void DestroyFromAnimation() { Object().Destroy(); }

  RECORD(InfoView);
};

// The service that opens bubbles of text, on the canvas `container`.
class InfoViewManager final : public Component {
 public:
  TemplatePtr defaultViewTemplate;
  Ref<Canvas> container;
  // How many seconds the player must hold an object before its bubble opens.
  float tapDuration = 0.1f;

  // Opens a bubble beside an object, with the localized text for `viewString`. The bubble extends towards the middle of
  // the screen, and a positive `offset` moves it in the same direction.
  InfoView& Show(const std::string& viewString, const SceneObject& relativeTo, vec3 offset) const;

  RECORD(InfoViewManager);
};

class ShowInfoViewOnTapAndHold final : public Component, public PressHandler, public ReleaseHandler {
 public:
  std::string viewString;
  vec3 offset{0};
  // If this isn't set, the bubble opens beside this component's object.
  Ref<SceneObject> relativeTo;

  void PointerPressed(PointerData&) override;
  void PointerReleased(PointerData&) override { close(); }

  RECORD(ShowInfoViewOnTapAndHold);

 private:
  void onDisable() override { close(); }
  Steps<Wait> open();
  void close();

  Ref<InfoView> instance;
  RoutineHandle holdRoutine;
};

}  // namespace framework::match
