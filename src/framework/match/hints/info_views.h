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

// Bubbles of text that stand beside a thing for as long as it is held.

namespace framework::match {

// At the top of a bubble. The clip of the trigger "out" calls DestroyFromAnimation.
class InfoView final : public Component {
 public:
  Ref<Label> label;
  Ref<Animator> anim;

  void TransitionOut();
  void DestroyFromAnimation() { Object().Destroy(); }

  RECORD(InfoView);
};

// The service that opens them, on its own canvas.
class InfoViewManager final : public Component {
 public:
  TemplatePtr defaultViewTemplate;
  Ref<Canvas> container;
  // How many seconds something must be held.
  float tapDuration = 0.1f;

  // The text's key, what it is about, and a point of that. The bubble opens from there towards the middle of the
  // screen, and so the offset counts towards it, too.
  InfoView& Show(const std::string& viewString, const SceneObject& relativeTo, vec3 offset) const;

  RECORD(InfoViewManager);
};

class ShowInfoViewOnTapAndHold final : public Component, public PressHandler, public ReleaseHandler {
 public:
  std::string viewString;
  vec3 offset{0};
  // Its own object unless set.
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
