#pragma once

#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/drawing/shader_values.h"
#include "platform/geometry.h"
#include "runtime/component.h"

namespace platform {
class Animator;
class Drawable;
class Image;
}  // namespace platform

// Small components that animation clips and scene files use to change something in the scene, such as the fog.

namespace client::ui {

// Sets a parameter by its name, in all `animators` that are active and have it.
class SetAnyAnimParam final : public Component {
 public:
  std::vector<Ref<Animator>> animators;

  void Event_SetBoolTrue(std::string name);
  void Event_SetBoolFalse(std::string name);
  void Event_ToggleBoolValue(std::string name);
  void Event_SetTrigger(std::string name);
  void Event_ResetTrigger(std::string name);

  RECORD(SetAnyAnimParam);

 private:
  template <class Change>
  void change(const std::string& name, Change&& change) const;
};

// Counts clicks for the animator on its object. From click number `increaseProbabilityAt` on, each click also raises
// the parameter `randomizedParameterName`, which makes a special animation likelier. From twice that number on, each
// click raises it by more than the click before.
class ClickCounter final : public Component {
 public:
  int increaseProbabilityAt = 0;
  std::string randomizedParameterName = "Random", clickParameterName = "TimesClicked";
  float percentageIncrease = 0.1f;

  void AddToClickCounter();
  void SetClickCounterTo(int clicks);

  RECORD(ClickCounter);

 private:
  void onAwake() override { step = percentageIncrease; }

  int currentClicks = 0;
  float step = 0;
};

// Sets the opacity of `image` when this is disabled, so that the image doesn't come back half faded.
class SetImageAlphaOnDisable final : public Component {
 public:
  Ref<Image> image;
  float alpha = 0;

  RECORD(SetImageAlphaOnDisable);

 private:
  void onDisable() override;
};

// Lets clips change the fog of the scene: in each frame, the fields below are copied to the fog. When this component is
// enabled, the fields are set to the current fog. If a number is negative, or the color is {0, 0, 0, 0}, it isn't
// copied, and that part of the fog stays as it is.
class AnimateFogSettings final : public Component {
 public:
  bool show = false;
  Color color{0, 0, 0, 0};
  FogMode mode = FogMode::Linear;
  float startDistance = -1, endDistance = -1, density = -1;

  void ForceUpdate() const;

  RECORD(AnimateFogSettings);

 private:
  void onEnable() override;
  void onUpdate() override { ForceUpdate(); }
};

// Destroys its object after `destroyTime` seconds of game time.
class DestroyAfter final : public Component {
 public:
  float destroyTime = 1;

  RECORD(DestroyAfter);

 private:
  void onAwake() override { Start(destroy()); }
  Steps<Wait> destroy();
};

// Lets animation clips destroy the objects in `targets`.
class DestroyAt final : public Component {
 public:
  std::vector<Ref<SceneObject>> targets;

  void Event_DestroyTargetNamed(std::string name);
  void Event_DestroyAllTargets();

  RECORD(DestroyAt);
};

// Lets clips move objects to the top of the scene, so that they remain when this object is destroyed.
class DetachTarget final : public Component {
 public:
  std::vector<Ref<SceneObject>> targets;

  void Event_DetachIndex(int index);

  RECORD(DetachTarget);
};

// Lets a clip choose which face `target` shows. The picture of `target` contains many faces, and only one is visible at
// a time. The clip chooses it by moving this object. For example, if the picture has four faces side by side, moving
// this object by 0.25 to the right shows the second one.
class AnimatedFaceSheetController final : public Component {
 public:
  Ref<Drawable> target;

  RECORD(AnimatedFaceSheetController);

 private:
  void onAwake() override;
  void onUpdate() override;

  vec3 zeroPosition{0};
};

// Lets an animation clip change a shader value (see shader_values.h) of the image on the same object.
class ExposeImageProperty final : public Component {
 public:
  std::string property = "_Dissolver";
  float floatValue = 0;

  RECORD(ExposeImageProperty);

 private:
  void onLateUpdate() override;
};

// Keeps the rotation that its object had at first, even if its parents turn.
class RotateLock final : public Component {
 public:
  RECORD(RotateLock);

 private:
  void onAwake() override;
  void onLateUpdate() override;

  quat rotation = NoRotation;
};

}  // namespace client::ui
