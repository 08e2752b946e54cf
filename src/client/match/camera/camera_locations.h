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

class RootSelection;

// The duration of a camera flight. Belongs on the templates in content/match/flights/. The template is chosen by the
// start and end of the flight: see WithCameraMoveContext().
class CameraFlight final : public Component {
 public:
  float seconds = 0.4f;

  RECORD(CameraFlight);
};

// A flight of the board's camera. It doesn't move a camera that is already at the destination. Just after the player
// has moved the camera, it only takes place if `ignoreAutoRestrictions` is true. In the strategic view, it only takes
// place if `ignoreStrategicViewRestrictions` is true, and then leaves that view.
class RunCameraFendril final : public Command, public IInterruptable {
 public:
  RunCameraFendril(CameraPose destination, bool ignoreAutoRestrictions, bool ignoreStrategicViewRestrictions)
      : destination(destination),
        ignoreAutoRestrictions(ignoreAutoRestrictions),
        ignoreStrategicViewRestrictions(ignoreStrategicViewRestrictions) {}

  // Ends the flight and leaves the camera where it is now.
  void Interrupt() override;
  bool Interrupted() const override { return interrupted; }

 private:
  Steps<Wait> execute() override;

  const CameraPose destination;
  const bool ignoreAutoRestrictions, ignoreStrategicViewRestrictions;
  bool interrupted = false;
};

// A place for the camera, from which it looks at this object. Belongs on or below the view of an entity.
class EntityCameraLocation final : public Observer {
 public:
  // The names by which flights find this location: "Default", "Dialog", "SetupCorner", ...
  std::vector<std::string> flavors{"Default"};
  // If empty, the greatest height to which the player can zoom.
  std::optional<float> height;

  CameraPose Pose() const;
  void DirtyUpdate() override {}

  RECORD(EntityCameraLocation);

 private:
  void onAwake() override;
};

// The service that moves the camera to named places, clearings and forests.
//
// The caller must run the commands that it returns: `co_yield locations.EnsureVisible(clearings);`. They never fail,
// and do nothing if there is no such place or no need to fly. A flight is interrupted when another one begins, or when
// the player moves the camera.
class CameraLocationManager final : public Component, public ISelectionCamera {
 public:
  // How much the panels cover at the edges of the window, in units of the 1920 by 1080 design.
  float leftMargin = 0, topMargin = 0, bottomMargin = 0;
  // How far a clearing extends from its middle, across and in depth.
  vec2 reach{0};
  // How far the hints above a clearing, such as what a move there costs, extend from its middle.
  float hintReach = 0;

  // Throws outside of a match's scene.
  static CameraLocationManager& Get();

  // Flies to the entity's camera location with this flavor, such as "Dialog". For the playmat, this is a location of
  // the board. Does nothing if the player has just moved the camera, unless `ignoreAutoRestrictions` is true. In the
  // strategic view, or if the location is a clearing or forest that can already be seen well, does nothing unless
  // `ignoreStrategicViewRestrictions` is true. Set both if the player has asked for the flight. Otherwise, if the
  // location is a close-up of a clearing or forest, the camera keeps its height, and pans only as far as needed. What
  // lies under the open chat counts as seen, unless `ignoreAutoRestrictions` is true.
  CommandPtr GoToLocationCommand(EntityID entity, const std::string& flavor = "Default",
                                 bool ignoreAutoRestrictions = false, bool ignoreStrategicViewRestrictions = false);
  // Moves the camera to a clearing or forest without changing its height. `entity` is the clearing or forest, or
  // something in it. Does nothing if the place can be seen well already. Used for what the player has selected.
  CommandPtr PanTo(EntityID entity);
  CommandPtr GoToFullBoardCommand(const std::string& flavor = "Default");
  // Flies to the whole board, unless all of `entities` that lie on it can be seen well. Does nothing if the player has
  // just moved the camera.
  CommandPtr EnsureVisible(const std::vector<EntityID>& entities);
  // Pans the camera until all of `entities` that lie on the board can be seen well, and zooms out only as far as
  // needed.
  CommandPtr BringIntoView(const std::vector<EntityID>& entities);
  // Called when the turn has passed from `lastPlayer` to `newPlayer`. Flies to the whole board if a person at this
  // device has just ended their turn, and everybody here only watches now. Otherwise, the camera stays where it is.
  CommandPtr GoToPlayerChangedLocation(AccountID lastPlayer, AccountID newPlayer);
  // Begins a match: moves the camera from its first position to one where it shows the whole board. Lessons can turn
  // this off.
  CommandPtr RunGameStart();

  // FlightTo() and FlightBack() show what a question offers even if the player has just moved the camera.

  // Like GoToLocationCommand(), but if a lesson sends the player's pawn to another clearing or forest, the camera shows
  // both the pawn and its destination.
  CommandPtr FlightTo(EntityID entity, const std::string& location) override;
  // Flies to where the player last left the camera, or to the whole board if that isn't known. If the open question
  // offers something on the board that can't be seen well from there, the camera pans to it, and zooms out only as far
  // as needed. In the same way, it keeps the player's pawn in the picture, and the place that was chosen last. While
  // others play, the camera stays where it is, unless something is out of sight.
  CommandPtr FlightBack(AccountID player) override;

  bool MoveCommandRunning() const;
  void InterruptTransition();

  // Record or forget where the player at this device has left the camera. In the strategic view, nothing is recorded.
  void RecordPlayerLocation();
  void ForgetPlayerLocation();
  bool IsWherePlayerLeftIt() const;

  // Returns whether a clearing or forest at this point is entirely in the window, with the hints above it, and not
  // under a panel. With `from`, returns whether it would be if the camera stood there. `rightMargin` is how much is
  // covered at the right edge of the window, in pixels.
  bool SeesWell(vec3 point, std::optional<CameraPose> from = std::nullopt, float rightMargin = 0) const;

  // Adds a location that the camera can fly to. If two locations have the same entity and flavor, the later one is
  // used. Destroyed locations are ignored.
  void Register(EntityCameraLocation& location);

  RECORD(CameraLocationManager);

 private:
  friend class RunCameraFendril;

  void onStart() override;
  void setCameraStartLocation();
  void noteChoice(const RootSelection& question);
  const EntityCameraLocation* find(EntityID entity, const std::string& flavor) const;
  // Returns the location of a clearing or forest, or nullptr. `entity` is the clearing or forest, or something in it.
  const EntityCameraLocation* findAround(EntityID entity) const;
  const EntityCameraLocation* findOnBoard(const std::string& flavor) const;
  // Returns a pose in which all `places` can be seen well, and don't lie under the open chat. If possible, it is
  // `from`, or has the same height. If there is no such pose, returns that of the whole board.
  CameraPose nearestView(const std::vector<vec3>& places, CameraPose from) const;
  // Returns the location of the clearing or forest with the pawn of the player at this device, or nullptr.
  const EntityCameraLocation* findOwnPawn(const std::string& flavor) const;

  std::vector<Ref<EntityCameraLocation>> locations;
  std::unordered_map<AccountID, CameraPose> playerLocations;
  // The clearing or forest in which the player has last chosen something, in this turn and since they last moved the
  // camera or canceled something. May be empty.
  EntityID lastChosen;
  // The last flight that began. This doesn't keep the flight alive: it ends when its caller drops the command.
  std::weak_ptr<RunCameraFendril> flight;
  std::vector<Subscription> listening;
};

}  // namespace client::match
