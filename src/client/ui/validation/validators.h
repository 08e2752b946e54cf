#pragma once

#include <cstdint>
#include <string>

#include "client/core/data/versioned_view.h"
#include "client/ui/validation/scene_versions.h"
#include "platform/scene/camera.h"
#include "platform/scene/collider.h"

// Components that check a condition, such as whether a gamepad is in use, and store the result in `Valid`. A resolver
// on the same object reads the results, and then shows or enables parts of the interface: see validation_resolvers.h.

namespace client::ui {

class IValidator {
 public:
  virtual ~IValidator() = default;

  bool Valid = false;
};

// A validator for a control that can say why the control is disabled. A SelectableStringTooltipSource shows the reason.
class ISelectableValidatorWithTooltip : public IValidator {
 public:
  virtual std::string DisabledTooltip() const = 0;
};

// Checks whether the program runs on one of the platforms that are set. This is decided once, when it awakes.
class PlatformValidator final : public Component, public IValidator {
 public:
  bool mobile = false;
  bool desktop = false;
  bool nintendoSwitch = false;
  bool playstation = false;
  bool xbox = false;
  bool editor = true;

  RECORD(PlatformValidator);

 private:
  void onAwake() override;
};

// Checks whether the user uses this kind of input. The event system's object needs a CurrentInputModuleType.
class InputModuleValidator final : public VersionedView<CurrentInputModuleType>, public IValidator {
 public:
  std::string inputModuleType;

  RECORD(InputModuleValidator);

 private:
  void start() override;
  void dirtyUpdate() override { Valid = Model()->CurrentType() == inputModuleType; }
};

// Checks whether its object is at `validIndex` among its siblings. Updated when the nearest VersionedParentTransform
// changes.
class ChildIndexValidator final : public VersionedView<VersionedParentTransform>, public IValidator {
 public:
  // An index beyond the end means the last child.
  std::uint32_t validIndex = 0;

  RECORD(ChildIndexValidator);

 private:
  void start() override;
  void dirtyUpdate() override;
};

// Checks whether its object is selected, which means that keys and gamepads act on it.
class SelectedObjectValidator final : public Component, public IValidator {
 public:
  RECORD(SelectedObjectValidator);

 private:
  void onUpdate() override;
};

// Checks whether `activeObject` is switched on (ActiveSelf()). This is also the case if the object can't be seen
// because one of its parents is inactive.
class WhileActiveValidator final : public Component, public IValidator {
 public:
  Ref<SceneObject> activeObject;

  RECORD(WhileActiveValidator);

 private:
  void onUpdate() override { Valid = activeObject && activeObject->ActiveSelf(); }
};

// Checks whether some of the box around a collider is in the view of the main camera.
class OnScreenValidator final : public Component, public IValidator {
 public:
  // If this isn't set, the collider on its own object is used.
  Ref<BoxCollider> visibilityCollider;

  RECORD(OnScreenValidator);

 private:
  void onStart() override;
  void onUpdate() override;

  Ref<Camera> camera;
};

}  // namespace client::ui
