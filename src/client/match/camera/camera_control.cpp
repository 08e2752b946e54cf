/*
 * Turns the player's input and flights into one CameraPose, from which the camera's position and
 * tilt are derived. In each frame, onUpdate() refits the lens, reads a pinch and advances the zoom
 * that ZoomBy() has begun. Pans, zooms and Place() all end in move(), which stores the pose and,
 * unless Held is set, applies it to the camera. Movements by the player also go through
 * playerMoved(), which holds back automatic movement and interrupts a flight. Entering or leaving
 * the strategic view is itself a flight, and ZoomBy() refuses to zoom until it has completed.
 */
#include "client/match/camera/camera_control.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "client/core/screen/resolution.h"
#include "client/match/board/board_pointer.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/data/game_options_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/ui/views/update_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "platform/animation/smoothing.h"
#include "platform/app.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr float designAspect = 16.0f / 9;
// Above this ZoomPercent() (1 is the farthest), zooming out leads to the strategic view, which is even farther away.
constexpr float strategicZoom = 0.9f;
// A zoom ends when it has come this close to its target, since the rest wouldn't move anything by a whole pixel.
constexpr float zoomReached = 0.0005f;

// Unscaled time keeps the delays after input the same length when the game's time is slowed or
// stopped.
double now() { return Clock::Main().UnscaledTime(); }

const char* strategicViewFlavor() {
  using enum Factions;
  const EntityComponent* player = MatchEntities().GetActiveLocalPlayer();
  const Factions faction = player ? player->GetAttributeValue(KavonAttributes::Faction, Invalid) : Invalid;
  const bool wanders = faction == Wendrik || faction == SecondWendrik || faction == Wendbot;
  return wanders ? "WendrikStrategicView" : "StrategicView";
}

}  // namespace

bool CameraPose::Near(const CameraPose& other) const {
  return glm::distance(vec3(focus, height), vec3(other.focus, other.height)) < 0.01f;
}

CameraControlProvider& CameraControlProvider::Get() { return Finder::FindOrThrow<CameraControlProvider>(); }

Camera& CameraControlProvider::TargetCamera() const { return OrThrow(targetCamera.Get()); }

float CameraControlProvider::ZoomPercent() const { return zoomAt(pose.height); }

float CameraControlProvider::zoomAt(float height) const {
  // With the default heights, 20 gives 0.5. Heights outside the range, which Place() accepts,
  // count as 0 or 1. The two heights must differ.
  return std::clamp((height - minHeight) / (maxHeight - minHeight), 0.0f, 1.0f);
}

bool CameraControlProvider::AutoCameraMovementAllowed() const { return now() >= autoMoveReadyAt; }

void CameraControlProvider::onAwake() {
  // Has to be read before fitLens(), which overwrites the camera's own value with the widened one.
  FieldOfView = TargetCamera().fieldOfView;
  fitLens();
  Place({.height = maxHeight});
}

void CameraControlProvider::onUpdate() {
  fitLens();
  readPinch();
  if (targetZoomPercent) glide();
}

// Widens the field of view in a window that is narrower than the design, so that the board isn't cut off at the sides.
void CameraControlProvider::fitLens() {
  Camera& camera = TargetCamera();
  // A 4:3 window gives 16/9 divided by 4/3, about 1.33, so a field of view of 60 degrees becomes
  // about 75. Wider windows give 1 and keep the angle.
  const float taller = std::max(1.0f, designAspect / camera.Aspect());
  camera.fieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(FieldOfView / 2)) * taller));
}

void CameraControlProvider::Place(const CameraPose& wanted) {
  // Without this, glide() would carry on in the next frame and pull the camera away from `wanted`.
  targetZoomPercent.reset();
  zoomVelocity = 0;
  move(wanted);
}

void CameraControlProvider::move(const CameraPose& to) {
  pose = to;
  // The pose is stored even while something else holds the camera, so that StandOf(Pose()) tells
  // where it belongs afterwards.
  if (Held) return;
  const CameraStand stand = StandOf(pose);
  TransformOf(TargetCamera()).SetPosition(stand.position);
  TransformOf(TargetCamera()).SetRotation(stand.rotation);
  UpdateManager::Report(targetCamera->Object());
}

CameraStand CameraControlProvider::StandOf(const CameraPose& wanted) const {
  const float angle = glm::mix(minCameraAngle, maxCameraAngle, zoomAt(wanted.height));
  // The distance south of the focus at which a camera of this height and tilt looks at it. With
  // the defaults, height 20 means 50 degrees and a distance of about 16.8.
  const float back = wanted.height / std::tan(glm::radians(angle));
  return {{wanted.focus.x, wanted.height, wanted.focus.y - back}, Euler({angle, 0, 0})};
}

CameraPose CameraControlProvider::Bounded(CameraPose wanted) const {
  const float zoom = zoomAt(wanted.height);
  wanted.focus = glm::clamp(wanted.focus, glm::mix(closeBounds.Min(), farBounds.Min(), zoom),
                            glm::mix(closeBounds.Max(), farBounds.Max(), zoom));
  return wanted;
}

vec2 CameraControlProvider::excess() const { return pose.focus - Bounded(pose).focus; }

CameraPose CameraControlProvider::boundedWith(vec2 excess, CameraPose wanted) const {
  const vec2 inside = Bounded(wanted).focus;
  // If the bound is 10 and the focus is at 12, the excess is 2. A wish for 13 then ends at 12,
  // while a wish for 8 is granted, after which no excess is left. So the focus can come back
  // inside but not drift further out.
  wanted.focus = glm::clamp(wanted.focus, glm::min(inside, inside + excess), glm::max(inside, inside + excess));
  return wanted;
}

std::optional<vec2> CameraControlProvider::groundUnder(vec2 screenPoint) const {
  const Ray ray = TargetCamera().ScreenRay(screenPoint);
  float distance = 0;
  if (!Plane().Hit(ray, distance)) return std::nullopt;
  return vec2(ray.At(distance).x, ray.At(distance).z);
}

void CameraControlProvider::TranslateScreenDelta(vec2 startPosition, vec2 endPosition) {
  if (Held || InStrategicView || now() < panReadyAt) return;
  // Both points are measured before the camera moves. If the ground under the finger goes from x 4
  // to x 6, the focus moves by -2.
  if (const auto from = groundUnder(startPosition), to = groundUnder(endPosition); from && to)
    move(boundedWith(excess(), {pose.focus + *from - *to, pose.height}));
  playerMoved();
}

void CameraControlProvider::playerMoved() {
  autoMoveReadyAt = now() + autoMoveDelayAfterInput;
  MovedByPlayer = true;
  CameraLocationManager& locations = CameraLocationManager::Get();
  locations.RecordPlayerLocation();
  locations.InterruptTransition();
}

// ---- Zooming

void CameraControlProvider::readPinch() {
  const auto& touches = Platform::Main().Input().touches;
  const auto isDown = [](const InputState::Touch& touch) {
    return touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary;
  };
  if (touches.size() != 2 || !std::ranges::all_of(touches, isDown)) return;
  // A pinch over a dialog isn't meant for the board behind it.
  if (!BoardObjectAt(touches[0].position) && !BoardObjectAt(touches[1].position)) return;
  const vec2 apart = touches[0].position - touches[1].position;
  const vec2 before = apart - (touches[0].movement - touches[1].movement);
  const auto height = static_cast<float>(ScreenResolution::Current().Height);
  // Positive when the fingers approach each other, which zooms out. Fingers that go from 300 to
  // 360 pixels apart on a screen 1080 high give about -0.034, which zooms in.
  const float closer = (glm::dot(before, before) - glm::dot(apart, apart)) / (height * height);
  ZoomBy(pinchZoomAdjust * closer * 72 / ScreenResolution::DPI(), (touches[0].position + touches[1].position) / 2.0f);
}

bool CameraControlProvider::ZoomBy(float delta, std::optional<vec2> about) {
  if (Held || ScrollDisabler.IsDisabled() || (activeTransition && !activeTransition->Completed())) return false;
  if (delta == 0 || !TryMatchEntities()) return true;
  const bool mayEnter = ZoomPercent() > strategicZoom && !KavonMatchHub::Get().Options().IsTutorial();
  // In the strategic view, zooming out further is accepted but does nothing. Outside of it,
  // zooming out at 0.95 switches the view, while at 0.85 it just raises the target.
  if (InStrategicView ? delta < 0 : delta > 0 && mayEnter) {
    switchStrategicView();
  } else if (!InStrategicView) {
    // Adds to the target of a zoom in progress, not to the zoom reached so far, so that quick
    // notches add up: from 0.3, two of 0.2 lead to 0.7.
    targetZoomPercent = std::clamp(targetZoomPercent.value_or(ZoomPercent()) + delta, 0.0f, 1.0f);
    zoomPivot = about;
  }
  return true;
}

void CameraControlProvider::glide() {
  const auto frameTime = static_cast<float>(Clock::Main().UnscaledDeltaTime());
  float zoom = Follow(ZoomPercent(), *targetZoomPercent, zoomVelocity, zoomSmoothTime, frameTime);
  if (std::abs(zoom - *targetZoomPercent) < zoomReached) {
    zoom = *targetZoomPercent;
    // Clears targetZoomPercent, so this is the last step of the zoom. The target must be copied to
    // `zoom` before.
    Place(pose);
  }
  const auto held = zoomPivot ? groundUnder(*zoomPivot) : std::nullopt;
  const vec2 before = excess();
  // The height changes first with the focus unchanged. Only then can groundUnder() tell how far
  // the ground has slipped from under the pivot, which the second move makes up for.
  move({pose.focus, glm::mix(minHeight, maxHeight, zoom)});
  const auto there = held ? groundUnder(*zoomPivot) : std::nullopt;
  move(boundedWith(before, {there ? pose.focus + *held - *there : pose.focus, pose.height}));
  playerMoved();
}

// Flies into the strategic view or out of it. InStrategicView must be false when the flight begins, or it would do
// nothing.
void CameraControlProvider::switchStrategicView() {
  const bool enters = !InStrategicView;
  InStrategicView = false;
  // Ends a zoom in progress, whose next glide() would call playerMoved() and so interrupt the
  // flight.
  Place(pose);
  CameraLocationManager& locations = CameraLocationManager::Get();
  locations.ForgetPlayerLocation();
  activeTransition = locations.GoToFullBoardCommand(enters ? strategicViewFlavor() : "Default");
  Execute(activeTransition);
  InStrategicView = enters;
  panReadyAt = now() + translateScreenDeltaDelay;
}

DESCRIBE_RECORD(CameraControlProvider, void, MEMBER(targetCamera, "targetCamera"), MEMBER(minHeight, "minHeight"),
                MEMBER(maxHeight, "maxHeight"), MEMBER(minCameraAngle, "minCameraAngle"),
                MEMBER(maxCameraAngle, "maxCameraAngle"), MEMBER(closeBounds, "closeBounds"),
                MEMBER(farBounds, "farBounds"), MEMBER(pinchZoomAdjust, "pinchZoomAdjust"),
                MEMBER(zoomPerNotch, "zoomPerNotch"), MEMBER(zoomSmoothTime, "zoomSmoothTime"),
                MEMBER(autoMoveDelayAfterInput, "autoMoveDelayAfterInput"),
                MEMBER(translateScreenDeltaDelay, "translateScreenDeltaDelay"))

}  // namespace client::match
