#pragma once

#include <optional>

#include "client/ui/paths/render_root.h"

namespace client::ui {

// Places the MirrelRenderRoot relative to the camera as `relativePosition` is placed relative to its own parent.
class CameraRelativePositionRootModule : public MirrelRootModule {
 public:
  CameraRelativePositionRootModule() : MirrelRootModule(0) {}
  Ref<SceneObject> relativePosition;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(CameraRelativePositionRootModule);

 protected:
  // Returns the main camera's object, or nullptr.
  virtual SceneObject* findCamera();

 private:
  Ref<SceneObject> camera;
};

// Stretches the motion of `MirrelRenderRoot::staticPath`, so that it leads from the start to the destination of the
// move. For example, if the move is twice as long on the ground as the path in the clip, a `stretchHeight` of 1 also
// makes the motion twice as high. With 0, it stays as high as in the clip. `stretchWidth` does the same for the motion
// to the side.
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

// Places the MirrelRenderRoot relative to where the unit started. The offset is the local position of `staticPath`,
// which the animation clip changes.
class OffsetWithPathRootModule final : public MirrelRootModule {
 public:
  OffsetWithPathRootModule() : MirrelRootModule(128) {}

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(OffsetWithPathRootModule);
};

// Blends the current place of the MirrelRenderRoot with the start and the end of the unit's move. If the weights of
// both add up to more than 1, only their ratio counts.
class TransformBlendRootModule final : public MirrelRootModule {
 public:
  TransformBlendRootModule() : MirrelRootModule(128) {}
  float positionStartBlend = 0, positionEndBlend = 0;
  float rotationStartBlend = 0, rotationEndBlend = 0;
  float scaleStartBlend = 0, scaleEndBlend = 0;

  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;
  RECORD(TransformBlendRootModule);
};

// Places the unit where the MirrelRenderRoot is.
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
