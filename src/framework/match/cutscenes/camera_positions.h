#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/core/scene/gizmos.h"
#include "client/match/camera/camera_control.h"
#include "framework/match/match.h"

namespace framework::match {

// A named place for the camera: where its object stands. The camera stays with it when that moves, as on a rail.
class EnvironmentCameraPosition : public Component {
 public:
  std::string positionID;
  // What the camera faces; without it, it looks as this object is turned.
  Ref<SceneObject> lookAt;
  float transitionDuration = 1;
  // 0: the game's.
  float fieldOfView = 0;
  // The player may move the camera from here: it then comes as near to this place as the game's limits allow.
  bool CanDrag = false;
  // On the way back to the player's own place, that is first moved to above this one.
  bool canTransitionToEnvironment = false;
  // Once the player has moved the camera, it isn't taken back to where it was saved here.
  bool revertOnMovement = false;

  // It is about to be used.
  virtual void Settle() {}

  RECORD(EnvironmentCameraPosition);
};

// Places itself over a target, at its own height, so that the camera sees it from `viewAngle` degrees off the vertical.
class TargetedCameraPosition final : public EnvironmentCameraPosition, public IDrawGizmos {
 public:
  Ref<SceneObject> viewTarget;
  float viewAngle = 30;

  void Settle() override;
  // The height in which it moves.
  void DrawGizmos(GizmosUtil& gizmos) const override;

  RECORD(TargetedCameraPosition);
};

// The service that moves the camera between named places. Free, it is the game's own camera; at any other place the
// player can't move it. Whatever begins to move it ends the movement before.
class EnvironmentCameraManager final : public Component {
 public:
  // The name of the player's own place.
  static constexpr const char* Environment = "EnvDrag";

  std::vector<Ref<EnvironmentCameraPosition>> positions;
  // Where the camera is when the match comes.
  std::string startingPosition;

  bool Knows(const std::string& positionID) const;
  // Each ends when the camera is there, or something else has taken it away. An unknown name moves nothing.
  Steps<Wait> TransitionTo(std::string positionID);
  Steps<Wait> TransitionBackToEnvironment() { return TransitionTo(Environment); }
  // To what that place looks at, as the player last saw the table.
  Steps<Wait> TransitionToEnvrionmentAt(std::string positionID);
  void CutTo(const std::string& positionID);

  void SavePosition(const std::string& tag = "default");
  Steps<Wait> LoadPosition(std::string tag = "default");

  // Whether the player may move the camera at all.
  void SetDragEnabled(bool isEnabled);
  // While it glides over the table, nothing is enlarged under the pointer.
  bool BlocksHover() const { return !current && !moving.Ended(); }

  // For buttons.
  void GlideTo(std::string positionID) { Start(TransitionToEnvrionmentAt(std::move(positionID))); }

  RECORD(EnvironmentCameraManager);

 private:
  struct Shot {
    vec3 position{0};
    vec3 look{0};
    float fieldOfView = 0;
  };
  struct Saved {
    Ref<EnvironmentCameraPosition> position;
    CameraPose pose;
  };

  void onStart() override;
  void onUpdate() override;
  void onDisable() override { blockHover(false); }

  EnvironmentCameraPosition* find(const std::string& positionID) const;
  Steps<Wait> travel(Ref<EnvironmentCameraPosition> to, double seconds);
  void leaveFor(EnvironmentCameraPosition* to);
  void arrive();
  Shot shotOf(const EnvironmentCameraPosition* position) const;
  Shot currentShot() const;
  void show(const Shot& shot);
  void stayWithPosition();
  void blockHover(bool blocks);

  Ref<CameraControlProvider> control;
  float ownFieldOfView = 0;
  // None while the camera is free.
  Ref<EnvironmentCameraPosition> current;
  RoutineHandle moving;
  int journeys = 0;
  bool dragEnabled = true;
  bool hoverBlocked = false;
  std::map<std::string, Saved> savedPositions;
  std::string lastLoadedPosition = "default";
  Subscription arrival, frames;
};

}  // namespace framework::match
