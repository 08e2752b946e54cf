#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// Components that wait until an animation on the same object has reached a certain point. The animation's clip reports
// this by calling a function, such as UnblockAnimation(). The wait also ends if no clip is going to call the function,
// or if the object becomes inactive or is destroyed.

namespace client::ui {

// An animation that others can wait for. It blocks them from its creation until a clip calls UnblockAnimation(), or
// until it is disabled.
class BlockingAnimation : public Component {
 public:
  bool Blocking = true;

  void BlockAnimation();
  void UnblockAnimation() { Blocking = false; }

  RECORD(BlockingAnimation);

 protected:
  void setParameter(const std::string& name, bool value) const;
  // Waits until `animation` no longer blocks, or until `stopWaiting` returns true.
  static Steps<Wait> waitFor(Ref<BlockingAnimation> animation, std::function<bool()> stopWaiting = {});

 private:
  void onDisable() override { Blocking = false; }
};

// Starts an animation by setting a boolean parameter, usually to show or hide something.
class BoolBlockingAnimation final : public BlockingAnimation {
 public:
  std::string boolName = "Visible";

  void SetBool(bool on);
  void SetOn() { SetBool(true); }
  void SetOff() { SetBool(false); }
  Steps<Wait> SetAndBlock(bool on);

  RECORD(BoolBlockingAnimation);
};

// Starts an animation by setting a trigger or a boolean parameter.
class TriggeredBlockingAnimation final : public BlockingAnimation {
 public:
  std::string triggerName;

  void Trigger();
  // Sets the trigger and waits for the animation. Does nothing if an earlier call is still waiting.
  Steps<Wait> TriggerAndBlock(std::function<bool()> stopWaiting = {});
  // Sets the parameter `triggerName` without calling BlockAnimation(), so this waits only if `Blocking` is already
  // true.
  Steps<Wait> SetAndBlock(bool value, std::function<bool()> stopWaiting = {});

  RECORD(TriggeredBlockingAnimation);

 private:
  std::weak_ptr<void> awaited;
};

// Remembers the signals that clips raise, until it is reset or disabled.
class AnimationSignal final : public Component {
 public:
  void RaiseSignal(std::string name);
  void Reset() { signals.clear(); }
  // Waits until the signal was raised, which may have been before this call. With an empty name, waits until no signals
  // are left.
  Steps<Wait> WaitForSignal(std::string name);

  RECORD(AnimationSignal);

 private:
  void onDisable() override { Reset(); }
  bool wasRaised(const std::string& name) const;

  std::vector<std::string> signals;
};

}  // namespace client::ui
