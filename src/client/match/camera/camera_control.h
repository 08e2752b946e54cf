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

// The position and rotation of the camera's object for a CameraPose.
struct CameraStand {
  vec3 position{0};
  quat rotation = NoRotation;
};

// The service that moves the board's camera: as the player pans and zooms, and for flights.
//
// Except in lessons, zooming out near the greatest height leads to the strategic view, a step further back, in which
// the camera neither pans nor flies by itself. Zooming in leaves it.
class CameraControlProvider final : public Component, public IQuibScrollHandler {
 public:
  Ref<Camera> targetCamera;
  // The camera's height, tilt and bounds at zoom 0, the closest, and at zoom 1. The bounds limit where the camera's
  // focus can be. They narrow as the camera rises, so that the land fills a window of usual shape.
  float minHeight = 10, maxHeight = 30;
  float minCameraAngle = 35, maxCameraAngle = 65;
  Rect closeBounds, farBounds;

  float pinchZoomAdjust = 10;
  float zoomPerNotch = 0.2f;
  float zoomSmoothTime = 0.5f;
  float autoMoveDelayAfterInput = 0.5f;
  float translateScreenDeltaDelay = 0.25f;

  bool InStrategicView = false;
  // Whether the player has moved the camera since its last flight began.
  bool MovedByPlayer = false;
  // Keeps the player from zooming.
  Disabler ScrollDisabler;
  // If true, something else controls the camera, such as an animation. The player can't move it then. Flights don't
  // move it either, but change where it will be afterwards.
  bool Held = false;
  // The vertical field of view for a window with the design's aspect ratio. Initially that of the camera.
  float FieldOfView = 0;

  // Throws outside of a match's scene.
  static CameraControlProvider& Get();

  Camera& TargetCamera() const;
  const CameraPose& Pose() const { return pose; }
  float ZoomPercent() const;
  bool PlayerModifiedZoom() const { return targetZoomPercent.has_value(); }
  // False for a moment after the player has moved the camera.
  bool AutoCameraMovementAllowed() const;

  // Moves the camera to `wanted` at once, even outside the bounds, and ends a zoom in progress. Like every move, this
  // updates the components that follow the camera.
  void Place(const CameraPose& wanted);
  CameraStand StandOf(const CameraPose& wanted) const;
  // Returns `wanted` with its focus moved to the nearest point inside the bounds. The bounds depend on its height.
  CameraPose Bounded(CameraPose wanted) const;

  // Pans the camera so that the ground at the first point of the screen moves to the second.
  void TranslateScreenDelta(vec2 startPosition, vec2 endPosition);
  // Begins to zoom out by `delta`, a fraction of the whole range, or to zoom in if `delta` is negative. The ground at
  // the screen position `about` stays in place; by default, this is the middle of the screen. Returns false if the
  // player may not zoom now.
  bool ZoomBy(float delta, std::optional<vec2> about = std::nullopt);
  // Like ZoomBy(), but for notches of the wheel.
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
  // Returns how far the camera's focus is outside of the bounds. A flight may have left it there.
  vec2 excess() const;
  // Like Bounded(), but the focus may stay outside by `excess`, so that the picture doesn't leap when the player moves
  // the camera.
  CameraPose boundedWith(vec2 excess, CameraPose wanted) const;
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
