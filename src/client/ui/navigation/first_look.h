#pragma once

#include "client/ui/ui.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Lets a person look first: a key that presses isn't meant for what has just come by itself, be it a screen, a dialog or
// the next question on the table. Whoever moves the selection has looked.
class FirstLook {
 public:
  // Something has come. A surprise takes longer: the person may still be tapping their way through what was before.
  void Begin(bool surprises = false);
  // It is what the person's own press was to lead to.
  void End() { seenAt = 0; }

  // Whether a press is meant for this control, or for none where it only shows the selection. `movedAt`: when the person
  // last moved that.
  bool Takes(const Selectable* control, double movedAt);

 private:
  double cameAt = 0, seenAt = 0, tappedAt = 0;
  // By the last press that was taken.
  Ref<const Selectable> pressed;
  double pressedAt = -1;
};

}  // namespace client::ui
