#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// How steps wait for the animator on the same object. Nobody waits for a clip that is missing, or whose object is gone.

namespace client::ui {

// Blocks from its creation until a clip calls UnblockAnimation, or it is disabled.
class BlockingAnimation : public Component {
 public:
  bool Blocking = true;

  void BlockAnimation();
  void UnblockAnimation() { Blocking = false; }

  RECORD(BlockingAnimation);

 protected:
  void setParameter(const std::string& name, bool value) const;
  // Ends once the animation doesn't block any more, or as soon as `stopWaiting` says so.
  static Steps<Wait> waitFor(Ref<BlockingAnimation> animation, std::function<bool()> stopWaiting = {});

 private:
  void onDisable() override { Blocking = false; }
};

// Shows and hides by a boolean.
class BoolBlockingAnimation final : public BlockingAnimation {
 public:
  std::string boolName = "Visible";

  void SetBool(bool on);
  void SetOn() { SetBool(true); }
  void SetOff() { SetBool(false); }
  Steps<Wait> SetAndBlock(bool on);

  RECORD(BoolBlockingAnimation);
};

// Starts a clip by a trigger, or by a boolean.
class TriggeredBlockingAnimation final : public BlockingAnimation {
 public:
  std::string triggerName;

  void Trigger();
  // While somebody else waits for it, this ends at once and triggers nothing.
  Steps<Wait> TriggerAndBlock(std::function<bool()> stopWaiting = {});
  // Sets the boolean and blocks nothing: it waits only for an animation that blocks already.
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
  // Ends at once for one that was raised before. Without a name it ends once none is raised any more.
  Steps<Wait> WaitForSignal(std::string name);

  RECORD(AnimationSignal);

 private:
  void onDisable() override { Reset(); }
  bool wasRaised(const std::string& name) const;

  std::vector<std::string> signals;
};

}  // namespace client::ui
