#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/match/camera/camera_control.h"
#include "client/match/selection/surroundings.h"
#include "client/ui/views/observer.h"
#include "foundation/commands/interruptable_command.h"
#include "foundation/ids/typed_id.h"

namespace client::match {

// What a flight is like: those of content/match/flights/ are chosen by the flavours of WithCameraMoveContext().
class CameraFlight final : public Component {
 public:
  float seconds = 0.4f;

  RECORD(CameraFlight);
};

// A flight of the board's camera. It ends at once where the camera is already, just after the player has moved it, and
// in the strategic view, unless it is told to ignore the one or the other. One that flies leaves the strategic view.
class RunCameraFendril final : public Command, public IInterruptable {
 public:
  RunCameraFendril(CameraPose destination, bool ignoreAutoRestrictions, bool ignoreStrategicViewRestrictions)
      : destination(destination),
        ignoreAutoRestrictions(ignoreAutoRestrictions),
        ignoreStrategicViewRestrictions(ignoreStrategicViewRestrictions) {}

  // The camera stays where it is by now.
  void Interrupt() override;
  bool Interrupted() const override { return interrupted; }

 private:
  Steps<Wait> execute() override;

  const CameraPose destination;
  const bool ignoreAutoRestrictions, ignoreStrategicViewRestrictions;
  bool interrupted = false;
};

// Below an entity's view: a place for the camera, from which it looks at this object.
class EntityCameraLocation final : public Observer {
 public:
  // "Default", "Dialog", "SetupCorner", ...
  std::vector<std::string> flavors{"Default"};
  // Without one, the greatest to which the player can zoom.
  std::optional<float> height;

  CameraPose Pose() const;
  void DirtyUpdate() override {}

  RECORD(EntityCameraLocation);

 private:
  void onAwake() override;
};

// The service that knows where the camera can go, beside the camera control.
//
// The caller runs the commands that it makes: `co_yield locations.EnsureVisible(clearings);`. None of them fails: where
// there is no such place, or no need to fly, the command ends at once. A flight that begins ends the one before it, and
// so does the player by moving the camera.
class CameraLocationManager final : public Component, public ISelectionCamera {
 public:
  // What the panels take of each edge of the window, in the units of the design.
  float leftMargin = 0, topMargin = 0, bottomMargin = 0;
  // How far a clearing reaches from its middle, across and in depth.
  vec2 reach{0};

  // Throws outside of a match's scene.
  static CameraLocationManager& Get();

  // To a place of that flavour at an entity, where the playmat stands for the board; but not for a clearing or forest
  // that can be seen well as it is. A flight that ignores the strategic view is the player's own wish, and is always
  // made.
  CommandPtr GoToLocationCommand(EntityID entity, const std::string& flavor = "Default",
                                 bool ignoreAutoRestrictions = false, bool ignoreStrategicViewRestrictions = false);
  // To the clearing or forest that this is, or in which it lies, at the camera's own height; but not to one that can be
  // seen well as it is. For what the player has selected.
  CommandPtr PanTo(EntityID entity);
  CommandPtr GoToFullBoardCommand(const std::string& flavor = "Default");
  // To the whole board, unless all of these that lie on it can be seen well.
  CommandPtr EnsureVisible(const std::vector<EntityID>& entities);
  // To where the player last left the camera; at first that is the whole board.
  CommandPtr GoToRecordedPlayerLocation(AccountID account);
  // To the whole board, when the turn that has ended was that of the player at the device.
  CommandPtr GoToPlayerChangedLocation(AccountID newPlayer);
  // From where the match has put the camera to the whole board.
  CommandPtr RunGameStart();

  // Where a lesson sends the player's pawn to another clearing or forest, both its ends are to be seen.
  CommandPtr FlightTo(EntityID entity, const std::string& location) override;
  // While the question offers something on the board, it is more important to see all of that.
  CommandPtr FlightBack(AccountID player) override;

  bool MoveCommandRunning() const;
  void InterruptTransition();

  // Both for the player at the device.
  void RecordPlayerLocation();
  void ForgetPlayerLocation();

  // Whether a clearing or forest at this point is wholly in the window, and under no panel.
  bool SeesWell(vec3 point) const;

  // Of two for one entity and flavour the later counts. One that is destroyed counts no longer.
  void Register(EntityCameraLocation& location);

  RECORD(CameraLocationManager);

 private:
  friend class RunCameraFendril;

  void onStart() override;
  void setCameraStartLocation();
  const EntityCameraLocation* find(EntityID entity, const std::string& flavor) const;
  // That of the clearing or forest that this is, or in which it lies.
  const EntityCameraLocation* findAround(EntityID entity) const;
  const EntityCameraLocation* findOnBoard(const std::string& flavor) const;
  // That of the clearing or forest where the pawn of the player at the device stands.
  const EntityCameraLocation* findOwnPawn(const std::string& flavor) const;

  std::vector<Ref<EntityCameraLocation>> locations;
  std::unordered_map<AccountID, CameraPose> playerLocations;
  AccountID lastPlayer;
  // The last that began. One that its caller drops has ended.
  std::weak_ptr<RunCameraFendril> flight;
  Subscription arrival;
};

}  // namespace client::match
