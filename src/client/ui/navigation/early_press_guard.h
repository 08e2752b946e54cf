#pragma once

#include "client/ui/ui.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Keeps a person from pressing what they haven't seen yet. When a screen, a dialog or a question appears by itself, a
// key press within the next moment is rejected: it was meant for what was there before. The rejected press ends the
// wait, since whoever presses again means it. So does moving the selection.
class EarlyPressGuard {
 public:
  // Call this when something has appeared that the person didn't ask for.
  void Begin();
  // Call this when something has appeared that the last press may have led to. If it did, the wait is shorter, because
  // the person expects it.
  void Follow();
  // Call this when the person knows what they see now: the next press counts at once.
  void End() { seenAt = 0; }
  // Call this when the last accepted press had no effect, so that Follow() doesn't take what comes next for its result.
  void MarkPressUnused() { inVain = true; }
  // When the last press was accepted, with or without effect, in UnscaledTime(). Negative before the first.
  double TakenAt() const { return takenAt; }
  // Call this when a control does something else from now on. Presses of it, and clicks on it, are rejected for half a
  // second. A rejected one doesn't end this wait: the third of three quick clicks isn't meant for the new function
  // either.
  void Change(const Selectable& control);

  // Returns whether a press of a key or a gamepad's button counts, and records it. `control` is what it would press, or
  // null. `movedAt` is when the person last moved the selection, in UnscaledTime(). With `losesNothing`, the press does
  // no harm if it was a mistake, and needn't wait.
  bool Takes(const Selectable* control, double movedAt, bool losesNothing);
  // Returns whether a press, or a click, is meant for what this control does now, and not for what it did before
  // Change(). For a press that Takes() has accepted before, this returns true.
  bool HasSettled(const Selectable& control) const;

 private:
  void begin(double seconds);
  bool hasJustChanged(const Selectable* control) const;

  // When something last appeared, in UnscaledTime(), and when the person will have seen it, in AnimationTime().
  double cameAt = 0, seenAt = 0;
  bool isAwaited = false;  // the last press has probably led to it
  Ref<const Selectable> changed;
  double changedAt = 0;
  std::int64_t changedIn = 0;  // the number of the frame
  // When a press last came, apart from quick repetitions, when one was last rejected, and when one was last accepted.
  // All in UnscaledTime().
  double pressedAt = -1, refusedAt = -1, takenAt = -1;
  bool inVain = false;
  Ref<const Selectable> pressed;  // the control for which a second quick press counts
};

}  // namespace client::ui
