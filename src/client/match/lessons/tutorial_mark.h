#pragma once

#include <functional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

namespace client::match {

// At the top of a highlight, a pointer or a focus, beside a Canvas and a CanvasGroup. It lays its rectangle around what
// it marks and follows that, right in front of it: so whatever covers the thing covers its mark as well.
class TutorialMark final : public Component {
 public:
  // Asked in each frame, since views come, go and are used again. While none is active, the mark isn't seen.
  using Targets = std::function<std::vector<SceneObject*>()>;

  // All that is drawn.
  Ref<SceneObject> body;
  float padding = 6;
  double fadeTime = 0.15;
  // What the mark has, or none: a CanvasGroup that throbs; an arrow, whose first child nods, on the side where it
  // covers least; a box with a label, above the mark or else below it.
  Ref<SceneObject> pulse, arrow, caption;

  void Follow(Targets newTargets, const std::string& captionText = {});
  // It fades out, and is destroyed.
  void TriggerOutro() { leaving = true; }

  bool IsShown() const { return !leaving && body->ActiveInHierarchy(); }
  // What it marks now.
  std::vector<SceneObject*> Marked() const;

  RECORD(TutorialMark);

 private:
  void onLateUpdate() override;
  void surround(const std::vector<SceneObject*>& marked);
  void animate();

  const Listed<TutorialMark> listed{*this};
  Targets targets;
  bool leaving = false;
  double nextLook = 0;
};

}  // namespace client::match
