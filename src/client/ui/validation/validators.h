#pragma once

#include <cstdint>
#include <string>

#include "client/core/data/versioned_view.h"
#include "client/ui/validation/scene_versions.h"
#include "platform/scene/camera.h"
#include "platform/scene/collider.h"

// Conditions under which a part of the interface shows, or can be used. Each keeps a verdict; a resolver on the same
// object acts on them: see validation_resolvers.h.

namespace client::ui {

class IValidator {
 public:
  virtual ~IValidator() = default;

  bool Valid = false;
};

// Beside a control: can tell a person why it refuses. A SelectableStringTooltipSource shows that.
class ISelectableValidatorWithTooltip : public IValidator {
 public:
  virtual std::string DisabledTooltip() const = 0;
};

// The program runs on one of the platforms that are set. Decided once, when it awakes.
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

// The person uses this kind of input. The event system needs a CurrentInputModuleType beside it.
class InputModuleValidator final : public VersionedView<CurrentInputModuleType>, public IValidator {
 public:
  std::string inputModuleType;

  RECORD(InputModuleValidator);

 private:
  void start() override;
  void dirtyUpdate() override { Valid = Model()->CurrentType() == inputModuleType; }
};

// Its object has this place among its siblings. It hears of changes from the nearest VersionedParentTransform.
class ChildIndexValidator final : public VersionedView<VersionedParentTransform>, public IValidator {
 public:
  // One that is larger than it could reasonably be means the last child.
  std::uint32_t validIndex = 0;

  RECORD(ChildIndexValidator);

 private:
  void start() override;
  void dirtyUpdate() override;
};

// Its object is the one that keys and gamepads act on.
class SelectedObjectValidator final : public Component, public IValidator {
 public:
  RECORD(SelectedObjectValidator);

 private:
  void onUpdate() override;
};

// Another object is switched on, whatever those above it are.
class WhileActiveValidator final : public Component, public IValidator {
 public:
  Ref<SceneObject> activeObject;

  RECORD(WhileActiveValidator);

 private:
  void onUpdate() override { Valid = activeObject && activeObject->ActiveSelf(); }
};

// Some of the box around a collider lies in the view of the main camera.
class OnScreenValidator final : public Component, public IValidator {
 public:
  // Without one, that of its own object.
  Ref<BoxCollider> visibilityCollider;

  RECORD(OnScreenValidator);

 private:
  void onStart() override;
  void onUpdate() override;

  Ref<Camera> camera;
};

}  // namespace client::ui
