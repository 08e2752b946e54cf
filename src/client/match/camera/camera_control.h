#pragma once

#include <optional>

#include "client/match/board/board_pointer.h"
#include "client/match/input/disabler.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "platform/geometry.h"
#include "runtime/component.h"

namespace platform {
class Camera;
}

namespace client::match {

// Where the board's camera stands. It always looks north, and its tilt follows from its height.
struct CameraPose {
  vec2 focus{0};  // x and z of the point on the ground in the middle of the picture
  float height = 0;

  bool Near(const CameraPose& other) const;
};

// Where the camera's object is then.
struct CameraStand {
  vec3 position{0};
  quat rotation = NoRotation;
};

// The service that moves the board's camera: as the player pans and zooms, and for flights.
//
// Zooming out at the greatest height leads to the strategic view, a step further back, in which the camera neither pans
// nor flies by itself. Zooming in leaves it.
class CameraControlProvider final : public Component, public IQuibScrollHandler {
 public:
  Ref<Camera> targetCamera;
  // At zoom 0, the closest, and at zoom 1. The bounds are those of the focus: they narrow as the camera rises, so that
  // the land always fills the window.
  float minHeight = 10, maxHeight = 30;
  float minCameraAngle = 35, maxCameraAngle = 65;
  Rect closeBounds, farBounds;

  float pinchZoomAdjust = 10;
  float zoomPerNotch = 0.2f;
  float zoomSmoothTime = 0.5f;
  float autoMoveDelayAfterInput = 0.5f;
  float translateScreenDeltaDelay = 0.25f;

  bool InStrategicView = false;
  // Keeps the player from zooming.
  Disabler ScrollDisabler;
  // Somebody else holds the camera: the player doesn't move it, and flights only change where it will be afterwards.
  bool Held = false;
  // From bottom to top, in a window of the design's shape. It begins as the camera's own.
  float FieldOfView = 0;

  // Throws outside of a match's scene.
  static CameraControlProvider& Get();

  Camera& TargetCamera() const;
  const CameraPose& Pose() const { return pose; }
  float ZoomPercent() const;
  bool PlayerModifiedZoom() const { return targetZoomPercent.has_value(); }
  // False for a moment after the player has moved the camera.
  bool AutoCameraMovementAllowed() const;

  // Puts the camera there at once, whatever the bounds, and ends a zoom that is under way. The camera's object is
  // reported to the update manager, as after every move.
  void Place(const CameraPose& wanted);
  CameraStand StandOf(const CameraPose& wanted) const;
  // With the nearest focus that the bounds allow at its height.
  CameraPose Bounded(CameraPose wanted) const;

  // Pans: the ground under the first point of the screen comes to lie under the second.
  void TranslateScreenDelta(vec2 startPosition, vec2 endPosition);
  // Begins to zoom out by a part of the whole zoom, or in, about a point of the screen or its middle. Answers whether
  // the player may zoom now.
  bool ZoomBy(float delta, std::optional<vec2> about = std::nullopt);
  // The same for the notches of a wheel.
  bool HandleScroll(float notches, vec2 position) override { return ZoomBy(-notches * zoomPerNotch, position); }

  RECORD(CameraControlProvider);

 private:
  void onAwake() override;
  void onUpdate() override;

  void fitLens();
  void readPinch();
  void glide();
  void switchStrategicView();
  void move(const CameraPose& to);
  void playerMoved();
  float zoomAt(float height) const;
  std::optional<vec2> groundUnder(vec2 screenPoint) const;

  CameraPose pose;
  std::optional<float> targetZoomPercent;
  std::optional<vec2> zoomPivot;
  float zoomVelocity = 0;
  double autoMoveReadyAt = 0;
  double panReadyAt = 0;
  CommandPtr activeTransition;
};

}  // namespace client::match
