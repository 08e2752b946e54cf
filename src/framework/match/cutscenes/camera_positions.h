#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/core/scene/gizmos.h"
#include "client/match/camera/camera_control.h"
#include "framework/match/match.h"

namespace framework::match {

// A named place for the camera, where this object is. The camera moves along with the object, as on a rail, unless
// `CanDrag` is true.
class EnvironmentCameraPosition : public Component {
 public:
  std::string positionID;
  // What the camera looks at. If this isn't set, the camera looks where this object faces.
  Ref<SceneObject> lookAt;
  float transitionDuration = 1;
  // 0 means the game's own field of view.
  float fieldOfView = 0;
  // Whether the player may move the camera from here. The camera then keeps to the game's limits, and may not quite
  // reach this place.
  bool CanDrag = false;
  // Where the camera goes when the player gets full control of it again. If this is true, the camera stays above this
  // place. If it is false, the camera first returns to where the player last had it.
  bool canTransitionToEnvironment = false;
  // Whether a position that SavePosition() has saved here is forgotten once the player has moved the camera.
  bool revertOnMovement = false;

  // Called before this place is used, so that a subclass can move it.
  virtual void Settle() {}

  RECORD(EnvironmentCameraPosition);
};

// A place from which the camera sees the target at `viewAngle` degrees off the vertical. Settle() moves this object
// there, but keeps its height.
class TargetedCameraPosition final : public EnvironmentCameraPosition, public IDrawGizmos {
 public:
  Ref<SceneObject> viewTarget;
  float viewAngle = 30;

  void Settle() override;
  // Draws the plane in which this object moves.
  void DrawGizmos(GizmosUtil& gizmos) const override;

  RECORD(TargetedCameraPosition);
};

// The service that moves the camera between named places and the player's own position. At a named place, the player
// can't move the camera unless the place has `CanDrag`. Each movement ends the one before.
class EnvironmentCameraManager final : public Component {
 public:
  // The name of the player's own camera position, which isn't in `positions`.
  static constexpr const char* Environment = "EnvDrag";

  std::vector<Ref<EnvironmentCameraPosition>> positions;
  // The place where the camera is when a match appears.
  std::string startingPosition;

  bool Knows(const std::string& positionID) const;
  // Moves the camera, and ends when it has arrived or another movement has begun. Does nothing if the name is unknown.
  Steps<Wait> TransitionTo(std::string positionID);
  Steps<Wait> TransitionBackToEnvironment() { return TransitionTo(Environment); }
  // Shows the same spot as the camera at the named place, but from the height that the player last used. Then the
  // player may move the camera again. Does nothing if the name is unknown, or if SetDragEnabled() has forbidden the
  // player to move the camera.
  Steps<Wait> TransitionToEnvrionmentAt(std::string positionID);
  void CutTo(const std::string& positionID);

  void SavePosition(const std::string& tag = "default");
  Steps<Wait> LoadPosition(std::string tag = "default");

  // Sets whether the player may move the camera at all. Allowing it takes effect after the next movement.
  void SetDragEnabled(bool isEnabled);
  // Returns whether the camera is flying back to the player's own camera position. Nothing under the pointer is
  // magnified meanwhile.
  bool BlocksHover() const { return !current && !moving.Ended(); }

  // Called by buttons.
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
  // The named place where the camera is, or to which it is moving. nullptr if there is none.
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
