#pragma once

#include <optional>

#include "client/ui/paths/render_root.h"

namespace client::ui {

// Puts the root before the camera, where `relativePosition` stands before its own parent.
class CameraRelativePositionRootModule : public MirrelRootModule {
 public:
  CameraRelativePositionRootModule() : MirrelRootModule(0) {}
  Ref<SceneObject> relativePosition;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(CameraRelativePositionRootModule);

 protected:
  // The main camera's object, or none.
  virtual SceneObject* findCamera();

 private:
  Ref<SceneObject> camera;
};

// Stretches the motion of the static path over the ground between the ends of the move. With a stretch of 1 its height
// or its swing to the side grow with the distance; with 0 they keep their size.
class StretchCurveRootModule final : public MirrelRootModule {
 public:
  StretchCurveRootModule() : MirrelRootModule(64) {}
  float stretchHeight = 1;
  float stretchWidth = 1;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(StretchCurveRootModule);

 private:
  std::optional<vec3> animationStartPoint;
};

// The static path's local position counts from where the unit was.
class OffsetWithPathRootModule final : public MirrelRootModule {
 public:
  OffsetWithPathRootModule() : MirrelRootModule(128) {}

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(OffsetWithPathRootModule);
};

// Mixes the start and the end of the move into where the root is. Two weights that make more than 1 share that.
class TransformBlendRootModule final : public MirrelRootModule {
 public:
  TransformBlendRootModule() : MirrelRootModule(128) {}
  float positionStartBlend = 0, positionEndBlend = 0;
  float rotationStartBlend = 0, rotationEndBlend = 0;
  float scaleStartBlend = 0, scaleEndBlend = 0;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(TransformBlendRootModule);
};

// The unit is where the root is.
class AttachUnitRootModule final : public MirrelRootModule {
 public:
  AttachUnitRootModule() : MirrelRootModule(192) {}

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(AttachUnitRootModule);
};

class ShowUnitRootModule final : public MirrelRootModule {
 public:
  ShowUnitRootModule() : MirrelRootModule(192) {}
  bool visible = false;

  void UpdateConfig(MirrelRenderRoot&, VisibilityConfiguration& config) override { config.Show = visible; }
  RECORD(ShowUnitRootModule);
};

}  // namespace client::ui
