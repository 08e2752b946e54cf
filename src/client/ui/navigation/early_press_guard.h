#pragma once

#include "client/ui/ui.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Keeps a person from pressing what they haven't seen yet. When a screen, a dialog or a question appears by itself, a
// key press within the next moment is rejected: it was meant for what was there before. After one rejected press, the
// next one counts, because a person who presses again means it. Moving the selection also ends the wait.
class EarlyPressGuard {
 public:
  // Begins to reject early presses. Call this when something has appeared that the person didn't ask for.
  void Begin();
  // Like Begin(), but for something that may be the result of the last press. If that press was accepted only a moment
  // ago, the person expects the result. So early presses are rejected for a shorter time than after Begin().
  void Follow();
  // Ends the time after Begin() or Follow() in which early presses are rejected. Call this if the person already knows
  // what is on the screen now.
  void End() { seenAt = 0; }
  // Call this when the last accepted press had no effect. Otherwise, Follow() would assume that this press has led to
  // whatever appears next.
  void MarkPressUnused() { inVain = true; }
  // When the last press was accepted, with or without effect, in UnscaledTime(). Negative before the first.
  double TakenAt() const { return takenAt; }
  // Call this when a control changes what it does. For half a second, Takes() rejects presses of the control, because
  // they may be meant for what it did before. After Begin(), it would only reject the first one. Clicks are only
  // rejected if the control's own code checks HasSettled().
  void Change(const Selectable& control);

  // Returns whether a press of a key or of a gamepad's button counts, and records the press.
  // - `control` is the control that would be pressed, or nullptr.
  // - `movedAt` is when the person last moved the selection, in UnscaledTime().
  // - `losesNothing` is whether the press would do no harm if it was a mistake. It is then never rejected as too early.
  bool Takes(const Selectable* control, double movedAt, bool losesNothing);
  // Returns false if the current press or click began before Change() was called for this control, or less than half a
  // second later. Such a press may be meant for the control's old action. Once Takes() has accepted a press, returns
  // true.
  bool HasSettled(const Selectable& control) const;

 private:
  void begin(double seconds);
  bool hasJustChanged(const Selectable* control) const;

  // `cameAt` is the time of the last Begin() or Follow(), in UnscaledTime(). Early presses are rejected until `seenAt`,
  // in AnimationTime().
  double cameAt = 0, seenAt = 0;
  bool isAwaited = false;  // whether the last press has probably led to what appeared
  Ref<const Selectable> changed;
  double changedAt = 0;
  std::int64_t changedIn = 0;  // the number of the frame
  // The times of the last press (not counting quick repetitions), the last rejected press and the last accepted press,
  // in UnscaledTime().
  double pressedAt = -1, refusedAt = -1, takenAt = -1;
  bool inVain = false;
  Ref<const Selectable> pressed;  // if two presses follow each other quickly, the second only counts for this control
};

}  // namespace client::ui
