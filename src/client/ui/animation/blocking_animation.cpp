/*
 * Starts animations and lets routines wait for them by checking a condition once per frame. For
 * blocking animations, the condition is the flag `Blocking`: it is set before the parameter that
 * starts the animation, and the wait begins after both. AnimationSignal keeps a list of names
 * instead, so several points of a clip can be awaited separately.
 */
#include "client/ui/animation/blocking_animation.h"

#include <algorithm>
#include <utility>

#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/live.h"
#include "runtime/log.h"

namespace client::ui {

void BlockingAnimation::BlockAnimation() {
  if (!Object().ActiveSelf()) LogWarning("BlockAnimation was called on the inactive object {}.", Name());
  Blocking = true;
}

void BlockingAnimation::setParameter(const std::string& name, bool value) const {
  if (auto* animator = Object().Find<Animator>()) animator->SetBool(name, value);
}

// Takes a Ref and tests it before each use, because the animation may be destroyed between two
// frames. An empty `stopWaiting` is never called.
Steps<Wait> BlockingAnimation::waitFor(Ref<BlockingAnimation> animation, std::function<bool()> stopWaiting) {
  if (animation && animation->Blocking) EnsureCall(animation->Object(), "UnblockAnimation");
  while (animation && animation->Blocking && IsLive(*animation) && !(stopWaiting && stopWaiting()))
    co_yield NextFrame{};
}

void BoolBlockingAnimation::SetBool(bool on) {
  BlockAnimation();
  setParameter(boolName, on);
}

Steps<Wait> BoolBlockingAnimation::SetAndBlock(bool on) {
  SetBool(on);
  co_yield Each(waitFor(this));
}

void TriggeredBlockingAnimation::Trigger() {
  BlockAnimation();
  setParameter(triggerName, true);
}

Steps<Wait> TriggeredBlockingAnimation::TriggerAndBlock(std::function<bool()> stopWaiting) {
  // `waiting` lives as long as this routine, and `awaited` only observes it. So the guard lifts by
  // itself when the routine ends or is destroyed.
  if (!awaited.expired()) co_return;
  const auto waiting = std::make_shared<bool>();
  awaited = waiting;
  Trigger();
  co_yield Each(waitFor(this, std::move(stopWaiting)));
}

Steps<Wait> TriggeredBlockingAnimation::SetAndBlock(bool value, std::function<bool()> stopWaiting) {
  setParameter(triggerName, value);
  co_yield Each(waitFor(this, std::move(stopWaiting)));
}

void AnimationSignal::RaiseSignal(std::string name) {
  if (!wasRaised(name)) signals.push_back(std::move(name));
}

bool AnimationSignal::wasRaised(const std::string& name) const { return std::ranges::count(signals, name) > 0; }

// Waiting doesn't remove the signal, so a second wait for the same name also ends at once until
// Reset(). The loop must test `self` first, because isOver() dereferences it.
Steps<Wait> AnimationSignal::WaitForSignal(std::string name) {
  const Ref<AnimationSignal> self = this;
  const auto isOver = [=] { return name.empty() ? self->signals.empty() : self->wasRaised(name); };
  if (!isOver()) name.empty() ? EnsureCall(Object(), "Reset") : EnsureCall(Object(), "RaiseSignal", name);
  while (self && IsLive(*self) && !isOver()) co_yield NextFrame{};
}

DESCRIBE_RECORD(BlockingAnimation, void, OPERATION(BlockAnimation, "BlockAnimation"),
                OPERATION(UnblockAnimation, "UnblockAnimation"))
DESCRIBE_RECORD(BoolBlockingAnimation, BlockingAnimation, MEMBER(boolName, "boolName"), OPERATION(SetBool, "SetBool"),
                OPERATION(SetOn, "SetOn"), OPERATION(SetOff, "SetOff"))
DESCRIBE_RECORD(TriggeredBlockingAnimation, BlockingAnimation, MEMBER(triggerName, "triggerName"),
                OPERATION(Trigger, "Trigger"))
DESCRIBE_RECORD(AnimationSignal, void, OPERATION(RaiseSignal, "RaiseSignal"), OPERATION(Reset, "Reset"))

}  // namespace client::ui
