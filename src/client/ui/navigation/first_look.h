#pragma once

#include "client/ui/ui.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Lets a person look first: a press isn't meant for what has just come by itself, be it a screen, a dialog or the next
// question on the table. One that isn't taken ends the wait, as whoever presses again means it; so does moving the
// selection.
class FirstLook {
 public:
  // Something has come by itself.
  void Begin();
  // It has come, and the person's last press may have led to it: whoever has pressed waits for it, and needs less time.
  void Follow();
  // It is what the person's own press was to lead to.
  void End() { seenAt = 0; }
  // The last press did nothing, as of who gets impatient: what comes next comes by itself.
  void WasInVain() { inVain = true; }
  // When the last press was taken, also in vain.
  double TakenAt() const { return takenAt; }
  // One control does something else from now on. That can surprise a pointer as well, which rests on it. Here nobody is
  // sooner for pressing again: the third of three quick clicks isn't meant either.
  void Change(const Selectable& control);

  // Whether a press of a key is meant for this control, or for none where it only shows the selection. `movedAt`: when
  // the person last moved that. One that loses nothing needs no look.
  bool Takes(const Selectable* control, double movedAt, bool losesNothing);
  // Whether any press is meant for what this control does now. To be asked after Takes(), where that was.
  bool TakesChanged(const Selectable& control) const;

 private:
  void begin(double seconds);
  bool hasJustChanged(const Selectable* control) const;

  double cameAt = 0, seenAt = 0;  // the latter as animations go
  bool isAwaited = false;
  Ref<const Selectable> changed;
  double changedAt = 0;
  std::int64_t changedIn = 0;  // the frame
  // The last press, and by which control the last one was taken.
  double pressedAt = -1, refusedAt = -1, takenAt = -1;
  bool inVain = false;
  Ref<const Selectable> pressed;
};

}  // namespace client::ui
