#pragma once

#include <functional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

namespace client::match {

// A mark that a lesson puts around one or several objects, such as a highlight. It follows the objects when they move.
// It is drawn right in front of them, so anything that covers the objects covers the mark as well. This component
// belongs on the root object of the mark's template, together with a Canvas and a CanvasGroup.
class TutorialMark final : public Component {
 public:
  // Returns the objects to mark. It is called in each frame, since views come, go and are used again. The mark is
  // hidden while none of the objects is active.
  using Targets = std::function<std::vector<SceneObject*>()>;

  // Everything that is drawn is on or below this object.
  Ref<SceneObject> body;
  float padding = 6;
  double fadeTime = 0.15;
  // Optional parts of the mark:
  // - `pulse` fades in and out all the time. It needs a CanvasGroup.
  // - `arrow` points at the marked objects, from the side where it covers the fewest texts and buttons. Its first child
  //   moves back and forth.
  // - `caption` is a box with a label. It is above the mark if there is room, otherwise below it.
  Ref<SceneObject> pulse, arrow, caption;

  void Follow(Targets newTargets, const std::string& captionText = {});
  // Fades the mark out, and then destroys it.
  void TriggerOutro() { leaving = true; }

  bool IsShown() const { return !leaving && body->ActiveInHierarchy(); }
  // Returns the active objects that the mark surrounds now.
  std::vector<SceneObject*> Marked() const;

  RECORD(TutorialMark);

 private:
  void onLateUpdate() override;
  void bringIntoView();
  void surround(const std::vector<SceneObject*>& marked);
  void animate();

  const Listed<TutorialMark> listed{*this};
  Targets targets;
  bool leaving = false;
  double madeAt = 0;
  bool wasInView = false;
  double nextLook = 0;
};

}  // namespace client::match
