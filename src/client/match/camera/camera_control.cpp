#include "client/match/camera/camera_control.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "client/core/screen/resolution.h"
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
#include "platform/ui/event_system.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr float designAspect = 16.0f / 9;
// Above this, zooming out leads to the strategic view.
constexpr float strategicZoom = 0.9f;
// What is left of a zoom at this point moves nothing by as much as a pixel.
constexpr float zoomReached = 0.0005f;

double now() { return Clock::Main().UnscaledTime(); }
float frameTime() { return static_cast<float>(Clock::Main().UnscaledDeltaTime()); }

const char* strategicViewFlavor() {
  using enum Factions;
  const EntityComponent* player = MatchEntities().GetActiveLocalPlayer();
  const Factions faction = player ? player->GetAttributeValue(KavonAttributes::Faction, Invalid) : Invalid;
  const bool wanders = faction == Wendrik || faction == SecondWendrik || faction == Wendbot;
  return wanders ? "WendrikStrategicView" : "StrategicView";
}

bool isTyping() {
  const EventSystem* events = EventSystem::Current();
  return events && events->Selected() && events->Selected()->Find<TextInput>();
}

}  // namespace

bool CameraPose::Near(const CameraPose& other) const {
  return glm::distance(vec3(focus, height), vec3(other.focus, other.height)) < 0.01f;
}

CameraControlProvider& CameraControlProvider::Get() { return Finder::FindOrThrow<CameraControlProvider>(); }

Camera& CameraControlProvider::TargetCamera() const { return OrThrow(Object().Find<Camera>()); }

float CameraControlProvider::ZoomPercent() const { return zoomAt(pose.height); }

float CameraControlProvider::zoomAt(float height) const {
  return std::clamp((height - minHeight) / (maxHeight - minHeight), 0.0f, 1.0f);
}

bool CameraControlProvider::AutoCameraMovementAllowed() const { return now() >= autoMoveReadyAt; }

void CameraControlProvider::onAwake() {
  designFieldOfView = TargetCamera().fieldOfView;
  fitLens();
  Place({.height = maxHeight});
}

void CameraControlProvider::onUpdate() {
  fitLens();
  if (mayZoom()) {
    readPinch();
    readKeys();
  }
  if (targetZoomPercent) glide();
}

// Like the panels, the board keeps its width in a window that is narrower than the design.
void CameraControlProvider::fitLens() {
  Camera& camera = TargetCamera();
  const float taller = std::max(1.0f, designAspect / camera.Aspect());
  camera.fieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(designFieldOfView / 2)) * taller));
}

void CameraControlProvider::Place(const CameraPose& wanted) {
  targetZoomPercent.reset();
  zoomVelocity = 0;
  move(wanted);
}

void CameraControlProvider::move(const CameraPose& to) {
  pose = to;
  const float angle = glm::mix(minCameraAngle, maxCameraAngle, ZoomPercent());
  Transform& transform = TransformOf(*this);
  transform.SetPosition({pose.focus.x, pose.height, pose.focus.y - pose.height / std::tan(glm::radians(angle))});
  transform.SetRotation(Euler({angle, 0, 0}));
  if (auto* updates = Finder::TryFind<UpdateManager>()) updates->Add(Object());
}

CameraPose CameraControlProvider::Bounded(CameraPose wanted) const {
  const float zoom = zoomAt(wanted.height);
  wanted.focus = glm::clamp(wanted.focus, glm::mix(closeBounds.Min(), farBounds.Min(), zoom),
                            glm::mix(closeBounds.Max(), farBounds.Max(), zoom));
  return wanted;
}

std::optional<vec2> CameraControlProvider::groundUnder(vec2 screenPoint) const {
  const Ray ray = TargetCamera().ScreenRay(screenPoint);
  float distance = 0;
  if (!Plane().Hit(ray, distance)) return std::nullopt;
  return vec2(ray.At(distance).x, ray.At(distance).z);
}

void CameraControlProvider::TranslateScreenDelta(vec2 startPosition, vec2 endPosition) {
  if (InStrategicView || now() < panReadyAt) return;
  if (const auto from = groundUnder(startPosition), to = groundUnder(endPosition); from && to)
    move(Bounded({pose.focus + *from - *to, pose.height}));
  playerMoved();
}

void CameraControlProvider::playerMoved() {
  autoMoveReadyAt = now() + autoMoveDelayAfterInput;
  CameraLocationManager& locations = CameraLocationManager::Get();
  locations.RecordPlayerLocation();
  locations.InterruptTransition();
}

// ---- Zooming

bool CameraControlProvider::mayZoom() const {
  if (activeTransition && !activeTransition->Completed()) return false;
  return TryMatchEntities() && std::ranges::none_of(scrollDisablers, &Ref<SceneObject>::Get);
}

bool CameraControlProvider::HandleScroll(float notches, vec2 position) {
  if (!mayZoom()) return false;
  zoomBy(-notches * zoomPerNotch, position);
  return true;
}

void CameraControlProvider::readPinch() {
  const auto& touches = Platform::Main().Input().touches;
  const auto isDown = [](const InputState::Touch& touch) {
    return touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary;
  };
  if (touches.size() != 2 || !std::ranges::all_of(touches, isDown)) return;
  const vec2 apart = touches[0].position - touches[1].position;
  const vec2 before = apart - (touches[0].movement - touches[1].movement);
  const auto height = static_cast<float>(ScreenResolution::Current().Height);
  const float closer = (glm::dot(before, before) - glm::dot(apart, apart)) / (height * height);
  zoomBy(pinchZoomAdjust * closer * 72 / ScreenResolution::DPI(), (touches[0].position + touches[1].position) / 2.0f);
}

void CameraControlProvider::readKeys() {
  const auto& keys = Platform::Main().Input().keys;
  const int out = keys.Held(platform::Key::Q) - keys.Held(platform::Key::E);
  if (out && !isTyping()) zoomBy(out * zoomSpeed * frameTime(), std::nullopt);
}

void CameraControlProvider::zoomBy(float delta, std::optional<vec2> about) {
  if (delta == 0) return;
  if (InStrategicView) return delta < 0 ? switchStrategicView() : void();
  if (delta > 0 && ZoomPercent() > strategicZoom && !KavonMatchHub::Get().Options().IsTutorial())
    return switchStrategicView();
  targetZoomPercent = std::clamp(targetZoomPercent.value_or(ZoomPercent()) + delta, 0.0f, 1.0f);
  zoomPivot = about;
}

void CameraControlProvider::glide() {
  float zoom = Follow(ZoomPercent(), *targetZoomPercent, zoomVelocity, zoomSmoothTime, frameTime());
  if (std::abs(zoom - *targetZoomPercent) < zoomReached) {
    zoom = *targetZoomPercent;
    Place(pose);
  }
  const auto held = zoomPivot ? groundUnder(*zoomPivot) : std::nullopt;
  move({pose.focus, glm::mix(minHeight, maxHeight, zoom)});
  const auto there = held ? groundUnder(*zoomPivot) : std::nullopt;
  move(Bounded({there ? pose.focus + *held - *there : pose.focus, pose.height}));
  playerMoved();
}

// The flight has to begin outside of the strategic view, whichever way it goes.
void CameraControlProvider::switchStrategicView() {
  const bool enters = !InStrategicView;
  InStrategicView = false;
  Place(pose);
  CameraLocationManager& locations = CameraLocationManager::Get();
  locations.ForgetPlayerLocation();
  activeTransition = locations.GoToFullBoardCommand(enters ? strategicViewFlavor() : "Default");
  Execute(activeTransition);
  InStrategicView = enters;
  panReadyAt = now() + translateScreenDeltaDelay;
}

void CameraControlProvider::RegisterScrollDisabler(SceneObject& disabler) {
  UnregisterScrollDisabler(disabler);
  scrollDisablers.emplace_back(&disabler);
}

void CameraControlProvider::UnregisterScrollDisabler(SceneObject& disabler) {
  std::erase_if(scrollDisablers, [&](const Ref<SceneObject>& each) { return !each || each.Get() == &disabler; });
}

void CameraScrollDisabler::Event_UpdateScrollEnabled(bool enabled) {
  auto* control = Finder::TryFind<CameraControlProvider>();
  if (!control) return;
  enabled ? control->UnregisterScrollDisabler(Object()) : control->RegisterScrollDisabler(Object());
}

DESCRIBE_RECORD(CameraControlProvider, void, MEMBER(minHeight, "minHeight"), MEMBER(maxHeight, "maxHeight"),
                MEMBER(minCameraAngle, "minCameraAngle"), MEMBER(maxCameraAngle, "maxCameraAngle"),
                MEMBER(closeBounds, "closeBounds"), MEMBER(farBounds, "farBounds"),
                MEMBER(pinchZoomAdjust, "pinchZoomAdjust"), MEMBER(zoomPerNotch, "zoomPerNotch"),
                MEMBER(zoomSpeed, "zoomSpeed"), MEMBER(zoomSmoothTime, "zoomSmoothTime"),
                MEMBER(autoMoveDelayAfterInput, "autoMoveDelayAfterInput"),
                MEMBER(translateScreenDeltaDelay, "translateScreenDeltaDelay"))
DESCRIBE_RECORD(CameraScrollDisabler, void, MEMBER(disableKeysOnEnable, "disableKeysOnEnable"),
                OPERATION(Event_UpdateScrollEnabled, "Event_UpdateScrollEnabled"))

}  // namespace client::match
