/*
 * Moves the game's camera between prepared positions and the player's own camera position, for
 * which `current` is nullptr. A move begins with leaveFor(), which takes the camera from the
 * player and sets `current`; then show() places the camera, at once or in steps, and arrive() may
 * give it back. In between, control->Pose() holds where the player's camera will be. After the
 * move, stayWithPosition() keeps the camera at a position that itself moves.
 */
#include "framework/match/cutscenes/camera_positions.h"

#include <algorithm>
#include <utility>

#include "client/match/magnifier/zarq_manager.h"
#include "client/match/pump/match_hub.h"
#include "client/ui/views/update_manager.h"
#include "foundation/commands/finder.h"
#include "framework/match/cutscenes/pieces.h"
#include "platform/animation/tween.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::match {
namespace {

constexpr double glideSeconds = 0.6;

// Returns the point where the view meets the plane. If it doesn't meet it, a point straight ahead
// keeps the direction: (0, 5, 0) looking along (0, 0, 1) gives (0, 5, 1).
vec3 groundAhead(vec3 position, vec3 forward) {
  float distance = 0;
  const Ray ray{position, forward};
  return Plane().Hit(ray, distance) ? ray.At(distance) : position + forward;
}

// For an object with StandsAtPiece, the place comes from that component instead of the object's
// own transform.
vec3 placeOf(const SceneObject& target) {
  auto* follower = target.Find<StandsAtPiece>();
  return follower ? follower->Place() : TransformOf(target).Position();
}

}  // namespace

// Shifts the camera sideways at its own height until it sees the target at `viewAngle`. The ray
// starts at the target and leans away from its up direction. With an upright target at the origin,
// a height of 10 and 45 degrees, it meets the camera's plane at (0, 10, -10). If it doesn't meet
// the plane, the position stays.
void TargetedCameraPosition::Settle() {
  if (!viewTarget) return;
  const vec3 target = placeOf(*viewTarget);
  const vec3 position = TransformOf(*this).Position();
  const quat tilt = glm::angleAxis(glm::radians(viewAngle), vec3(-1, 0, 0));
  float distance = 0;
  const Ray up{target, tilt * TransformOf(*viewTarget).Up()};
  if (!Plane{{0, -1, 0}, position}.Hit(up, distance)) return;
  TransformOf(*this).SetPosition({up.At(distance).x, position.y, up.At(distance).z});
}

void TargetedCameraPosition::DrawGizmos(GizmosUtil& gizmos) const {
  gizmos.color = {1, 1, 1};
  gizmos.DrawPlane({{0, -1, 0}, TransformOf(*this).Position()}, 5);
}

void EnvironmentCameraManager::onStart() {
  control = &CameraControlProvider::Get();
  // Must be read before the first show(), which overwrites the field of view. Positions without
  // their own value use this one.
  ownFieldOfView = control->FieldOfView;
  // Move the camera in this event, because objects that follow the camera are updated after it.
  frames = UpdateManager::Get().OnAnimated.Listen([this] { stayWithPosition(); });
  if (!startingPosition.empty())
    arrival = KavonMatchHub::Get().MatchArrived.Listen([this] { CutTo(startingPosition); });
}

void EnvironmentCameraManager::onUpdate() {
  blockHover(BlocksHover());
  const auto loaded = savedPositions.find(lastLoadedPosition);
  if (loaded == savedPositions.end() || control->AutoCameraMovementAllowed()) return;
  // Once automatic movement isn't allowed, the position loaded last is forgotten if it asks for
  // that. Loading its tag then does nothing until it is saved again.
  if (loaded->second.position && loaded->second.position->revertOnMovement) savedPositions.erase(loaded);
}

void EnvironmentCameraManager::blockHover(bool blocks) {
  auto* magnifier = Finder::TryFind<ZarqManager>();
  // The magnifier is told about changes only: from false, the calls true, true, false disable it
  // once and enable it once. Without a magnifier, `hoverBlocked` stays as it is, so the change is
  // made up for when there is one.
  if (!magnifier || std::exchange(hoverBlocked, blocks) == blocks) return;
  blocks ? magnifier->DisableZarq() : magnifier->EnableZarq();
}

// Searches from the end, so the later of two positions with the same ID wins. Entries whose object
// is gone are skipped.
EnvironmentCameraPosition* EnvironmentCameraManager::find(const std::string& positionID) const {
  const auto found =
      std::find_if(positions.rbegin(), positions.rend(),
                   [&](const Ref<EnvironmentCameraPosition>& each) { return each && each->positionID == positionID; });
  return found == positions.rend() ? nullptr : found->Get();
}

bool EnvironmentCameraManager::Knows(const std::string& positionID) const {
  return positionID == Environment || find(positionID);
}

Steps<Wait> EnvironmentCameraManager::TransitionTo(std::string positionID) {
  EnvironmentCameraPosition* position = find(positionID);
  if (!position && positionID != Environment) return {};
  // `position` is nullptr for the player's own camera position, which has no `transitionDuration`.
  return travel(position, position ? position->transitionDuration : glideSeconds);
}

Steps<Wait> EnvironmentCameraManager::TransitionToEnvrionmentAt(std::string positionID) {
  EnvironmentCameraPosition* position = find(positionID);
  if (!position || !dragEnabled) return {};
  // Has to come before shotOf(), which reads the transform that Settle() may move.
  position->Settle();
  const vec3 look = shotOf(position).look;
  // Comes before Place(), because leaveFor() may itself place the pose when it leaves a position.
  // It also sets `current` to nullptr, so the second leaveFor() in travel() keeps the pose that is
  // set here.
  leaveFor(nullptr);
  control->Place(control->Bounded({{look.x, look.z}, control->Pose().height}));
  return travel(nullptr, glideSeconds);
}

void EnvironmentCameraManager::CutTo(const std::string& positionID) {
  if (!Knows(positionID)) return;
  leaveFor(find(positionID));
  show(shotOf(current.Get()));
  arrive();
}

Steps<Wait> EnvironmentCameraManager::travel(Ref<EnvironmentCameraPosition> to, double seconds) {
  leaveFor(to.Get());
  // Taken after leaveFor() has counted up. If journey 5 starts while 4 is waiting, the numbers
  // differ and 4 doesn't call arrive(), which could release the camera in the middle of journey 5.
  const int journey = journeys;
  // Starts from what the camera shows now, so a journey that interrupts another one continues
  // without a jump.
  const Shot from = currentShot(), until = shotOf(current.Get());
  if (glm::distance(from.position, until.position) < 0.01f) seconds = 0;
  const auto fly = [this, from, until](float way) {
    show({glm::mix(from.position, until.position, way), glm::mix(from.look, until.look, way),
          glm::mix(from.fieldOfView, until.fieldOfView, way)});
  };
  moving = Start(Tween(seconds, fly, Ease::InOutCubic));
  const Ref<EnvironmentCameraManager> self = this;
  co_yield moving;
  if (self && journey == journeys) arrive();
}

// Prevents the game and the player from moving the camera, at least until arrive() is called. Meanwhile, Place() only
// sets where the game's camera will be afterwards.
void EnvironmentCameraManager::leaveFor(EnvironmentCameraPosition* to) {
  moving.Stop();
  // Makes an interrupted travel() notice that it is outdated.
  ++journeys;
  control->Held = true;
  control->InStrategicView = false;
  if (to) to->Settle();
  // Shifts the player's focus by the horizontal distance between the two cameras. If the position
  // is at x = 3, the player's camera at x = 1 and its focus at x = 5, the new focus is at x = 7,
  // unless Bounded() limits it. The height stays.
  if (!to && current && current->canTransitionToEnvironment) {
    const vec3 above = TransformOf(*current).Position() - control->StandOf(control->Pose()).position;
    control->Place(control->Bounded({control->Pose().focus + vec2(above.x, above.z), control->Pose().height}));
  }
  // Lets the player start dragging from this view. This must precede the change of `current`,
  // because shotOf() reads the pose instead of the transform for a current position that can be
  // dragged.
  if (to && to->CanDrag) {
    const vec3 look = shotOf(to).look;
    control->Place(control->Bounded({{look.x, look.z}, TransformOf(*to).Position().y}));
  }
  current = to;
}

void EnvironmentCameraManager::arrive() {
  control->Held = !dragEnabled || (current && !current->CanDrag);
  // While the camera was held, Place() only stored the pose. Placing the same pose again applies
  // it.
  if (!control->Held) control->Place(control->Pose());
}

// Uses the pose for the player's own camera and for a current position that can be dragged, since
// the player may have moved it. The focus is a point on the ground: (3, 4) becomes (3, 0, 4).
// Other positions are read from their transform.
EnvironmentCameraManager::Shot EnvironmentCameraManager::shotOf(const EnvironmentCameraPosition* position) const {
  if (!position || (position == current.Get() && position->CanDrag)) {
    const CameraPose& pose = control->Pose();
    const float fieldOfView = position && position->fieldOfView > 0 ? position->fieldOfView : ownFieldOfView;
    return {control->StandOf(pose).position, {pose.focus.x, 0, pose.focus.y}, fieldOfView};
  }
  Transform& place = TransformOf(*position);
  return {place.Position(),
          position->lookAt ? placeOf(*position->lookAt) : groundAhead(place.Position(), place.Forward()),
          position->fieldOfView > 0 ? position->fieldOfView : ownFieldOfView};
}

EnvironmentCameraManager::Shot EnvironmentCameraManager::currentShot() const {
  Transform& camera = TransformOf(control->TargetCamera());
  return {camera.Position(), groundAhead(camera.Position(), camera.Forward()), control->FieldOfView};
}

void EnvironmentCameraManager::show(const Shot& shot) {
  control->FieldOfView = shot.fieldOfView;
  Transform& camera = TransformOf(control->TargetCamera());
  camera.SetPosition(shot.position);
  // The rotation follows from the two points, so `look` must differ from `position`.
  camera.SetRotation(LookRotation(shot.look - shot.position));
  UpdateManager::Get().Add(control->TargetCamera().Object());
}

void EnvironmentCameraManager::stayWithPosition() {
  // During a flight the tween moves the camera, and in the other two cases the player's pose does.
  if (!current || current->CanDrag || !moving.Ended()) return;
  const Shot shot = shotOf(current.Get());
  const Shot shown = currentShot();
  if (glm::distance(shot.position, shown.position) + glm::distance(shot.look, shown.look) > 0.005f) show(shot);
}

void EnvironmentCameraManager::SavePosition(const std::string& tag) {
  // Both are needed: without a current position, the pose alone says where the camera was. Saving
  // under the same tag replaces the earlier entry.
  savedPositions[tag] = {current, control->Pose()};
}

Steps<Wait> EnvironmentCameraManager::LoadPosition(std::string tag) {
  const auto saved = savedPositions.find(tag);
  if (saved == savedPositions.end()) return {};
  lastLoadedPosition = std::move(tag);
  const Saved there = saved->second;
  // As in TransitionToEnvrionmentAt(), leaving comes first so that it can't overwrite the saved
  // pose. If the saved position no longer exists, the camera glides to this pose instead.
  leaveFor(nullptr);
  control->Place(there.pose);
  return travel(there.position, there.position ? there.position->transitionDuration : glideSeconds);
}

// Disabling holds the camera at once. Enabling doesn't release it by itself; that happens in the
// next arrive().
void EnvironmentCameraManager::SetDragEnabled(bool isEnabled) {
  dragEnabled = isEnabled;
  if (!isEnabled) control->Held = true;
}

DESCRIBE_RECORD(EnvironmentCameraPosition, void, MEMBER(positionID, "positionID"), MEMBER(lookAt, "lookAt"),
                MEMBER(transitionDuration, "transitionDuration"), MEMBER(fieldOfView, "fieldOfView"),
                MEMBER(CanDrag, "canDrag"), MEMBER(canTransitionToEnvironment, "canTransitionToEnvironment"),
                MEMBER(revertOnMovement, "revertOnMovement"))
DESCRIBE_RECORD(TargetedCameraPosition, EnvironmentCameraPosition, MEMBER(viewTarget, "viewTarget"),
                MEMBER(viewAngle, "viewAngle"))
DESCRIBE_RECORD(EnvironmentCameraManager, void, MEMBER(positions, "positions"),
                MEMBER(startingPosition, "startingPosition"), OPERATION(GlideTo, "GlideTo"))

}  // namespace framework::match
