/*
 * Starts the flight of one unit along a path template and ends it exactly once. Fly() creates the
 * path object, works out the start in the space of the stage, and gives the animator its flight
 * and request before Play(). From then on show() moves the unit by changing that request, until
 * abandoned() or complete() ends the flight. A set `request` also marks that a flight is running.
 */
#include "client/ui/moves/path_animator.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/ui/moves/spaces.h"
#include "client/ui/views/view_manager.h"
#include "runtime/log.h"

namespace client::ui {
namespace {

void callOnce(std::function<void()>& handler) {
  // The handler is emptied before the call, so a callback that leads back here can't run twice.
  if (const auto call = std::exchange(handler, nullptr)) call();
}

}  // namespace

PathAnimator* Fly(const MoveContext& context, UnitView& unit, Flight flight) {
  SceneObject* object = context.Path && flight.parent ? &context.Path->Instantiate() : nullptr;
  PathAnimator* path = object ? object->Find<PathAnimator>() : nullptr;
  if (!path) {
    if (object) {
      LogError("The path {} has no animator", context.Path->Path());
      object->Destroy();
    }
    callOnce(flight.onUnblock);
    callOnce(flight.onComplete);
    return nullptr;
  }
  object->SetName(fmt::format("{}_Path_{}_{}", object->Name(), context.sequenceName, unit.Name()));

  SceneObject* layer = path->overScreen ? ViewManager::Get().flightLayer.Get() : nullptr;
  if (layer) object->SetParent(layer);
  SceneObject& stage = layer ? *layer : *flight.parent;
  GlobalTransform start = AsSeenFrom(GlobalTransform::Of(unit.Object()), unit.Object(), stage);
  if (flight.from) {
    // `from` only gives the position. The size and the rotation are those at the destination.
    start = AsSeenFrom(flight.place.ToGlobal(flight.parent.Get()), *flight.parent, stage);
    start.position = AsSeenFrom(GlobalTransform::Of(*flight.from), *flight.from, stage).position;
  }

  path->unit = &unit;
  path->stageObject = &stage;
  path->start = start;
  // Moved only now, because the stage and the start above are still computed from `flight`.
  path->flight = std::move(flight);
  path->request = unit.Request(
      {.Requester = path, .Position = start.ToLocal(&stage), .Parent = &stage, .MoveLayer = context.MoveLayer});
  path->initWithContext();
  for (auto* module : object->FindAllBelow<IConfigurableRootModule>()) module->Configure(context);
  path->Play();
  return path;
}

GlobalTransform PathAnimator::destination() const {
  return AsSeenFrom(flight.place.ToGlobal(flight.parent.Get()), *flight.parent, stage());
}

void PathAnimator::show(const GlobalTransform& place, SceneObject& under, bool visible) {
  request->Position = place.ToLocal(&under);
  if (request->Parent.Get() != &under) request->Parent = &under;
  request->Show = visible;
  unit->UpdatePosition(*request);
}

bool PathAnimator::abandoned() {
  // A request that is no longer among the unit's positions also ends the flight, even if the unit
  // still exists.
  if (request && !(unit && flight.parent && stageObject && std::ranges::count(unit->Positions(), request.get())))
    complete();
  return Destroyed();
}

void PathAnimator::unblock() { callOnce(flight.onUnblock); }

void PathAnimator::complete() {
  if (!request) return;
  // Cleared first: if destroying the object leads back here through onDestroy(), the check above
  // returns at once.
  request = nullptr;
  // The unit may be a child of this path, and must leave it before the path is destroyed.
  if (unit && unit->Object().IsBelow(Object())) unit->DirtyUpdate();
  Object().Destroy();
  unblock();
  callOnce(flight.onComplete);
}

DESCRIBE_RECORD(PathAnimator, void, MEMBER(overScreen, "overScreen"))

}  // namespace client::ui
