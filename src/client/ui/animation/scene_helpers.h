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

// What clips and the events of a scene file do to their scene.

namespace client::ui {

// Sets any parameter by its name, in those of the animators that are active and know it.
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

// Counts clicks for the animator on its object. From some number on each makes it likelier that something special
// happens, and after twice as many ever faster.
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

// An image that is switched off half faded has this opacity the next time.
class SetImageAlphaOnDisable final : public Component {
 public:
  Ref<Image> image;
  float alpha = 0;

  RECORD(SetImageAlphaOnDisable);

 private:
  void onDisable() override;
};

// Lets clips change the fog of the scene: it begins as that is. A negative number and a fully transparent color leave
// it as it is.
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

// Its object goes after so many seconds of game time.
class DestroyAfter final : public Component {
 public:
  float destroyTime = 1;

  RECORD(DestroyAfter);

 private:
  void onAwake() override { Start(destroy()); }
  Steps<Wait> destroy();
};

// Has clips destroy other objects.
class DestroyAt final : public Component {
 public:
  std::vector<Ref<SceneObject>> targets;

  void Event_DestroyTargetNamed(std::string name);
  void Event_DestroyAllTargets();

  RECORD(DestroyAt);
};

// Has clips let objects go: they stay where they are when this one goes.
class DetachTarget final : public Component {
 public:
  std::vector<Ref<SceneObject>> targets;

  void Event_DetachIndex(int index);

  RECORD(DetachTarget);
};

// Lets a clip choose from a sheet of faces, by moving this object: the target shows the face that is as far from the
// first one, as a fraction of the sheet.
class AnimatedFaceSheetController final : public Component {
 public:
  Ref<Drawable> target;

  RECORD(AnimatedFaceSheetController);

 private:
  void onAwake() override;
  void onUpdate() override;

  vec3 zeroPosition{0};
};

// Lets a clip change one of the values by which the image on its object is drawn: see shader_values.h.
class ExposeImageProperty final : public Component {
 public:
  std::string property = "_Dissolver";
  float floatValue = 0;

  RECORD(ExposeImageProperty);

 private:
  void onLateUpdate() override;
};

// Keeps the direction that its object had at first, whatever those above it do.
class RotateLock final : public Component {
 public:
  RECORD(RotateLock);

 private:
  void onAwake() override;
  void onLateUpdate() override;

  quat rotation = NoRotation;
};

}  // namespace client::ui
