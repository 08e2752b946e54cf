/*
 * Keeps the list of enabled event systems and lets only the first of them work in a frame. Each
 * tick updates the live input modules, settles which one is active and lets that one process the
 * input, unless it has just taken over. Modules get their targets from RaycastAll(), which merges
 * hits on canvases with those of the raycasters, and report selection through Select().
 */
#include "platform/ui/event_system.h"

#include <algorithm>
#include <tuple>

#include "platform/scene/collider.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/graphic.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// In the order of enabling. When the first one is disabled, the next becomes Current().
std::vector<EventSystem*> enabledSystems;

// Sorts hits so that the topmost comes first.
bool liesAbove(const PointerHit& one, const PointerHit& other) {
  const auto key = [](const PointerHit& hit) {
    // The larger key lies above. Hits without a camera come before all others, and the distance is
    // negated so that the nearer hit wins: with all else equal, distance 3 beats 5, as -3 > -5.
    return std::tuple(!hit.camera, hit.camera ? hit.camera->depth : 0, hit.sortingLayer, hit.sortingOrder, hit.depth,
                      -hit.distance);
  };
  return key(one) > key(other);
}

}  // namespace

EventSystem* EventSystem::Current() { return enabledSystems.empty() ? nullptr : enabledSystems.front(); }

void EventSystem::onEnable() {
  enabledSystems.push_back(this);
  ticking = Loop::Main().OnInput.Listen([this] { tick(); });
}

void EventSystem::onDisable() {
  ticking.reset();
  std::erase(enabledSystems, this);
  if (module) module->Deactivate();
  // Without this, a system enabled again would still take the module for the active one and
  // wouldn't call its Activate().
  module = nullptr;
}

void EventSystem::tick() {
  if (Current() != this) return;
  VisitLive<InputModule>(Object(), [](InputModule& each) {
    runtime::CatchAndLog([&] { each.Update(); }, &each);
    return true;
  });
  if (!chooseModule() && module) runtime::CatchAndLog([&] { module->Process(); }, module.Get());
}

bool EventSystem::chooseModule() {
  // The active module stays unless another asks to take over. If there is none, the first live
  // module serves as a fallback, but a later one that asks still replaces it.
  InputModule* wanted = module && IsLive(*module) ? module.Get() : nullptr;
  VisitLive<InputModule>(Object(), [&](InputModule& each) {
    const bool takesOver = each.ShouldActivate();
    if (takesOver || !wanted) wanted = &each;
    return !takesOver;
  });
  if (wanted == module.Get()) return false;
  if (module) module->Deactivate();
  module = wanted;
  if (module) module->Activate();
  return true;
}

void EventSystem::Select(SceneObject* object) {
  if (object == selected.Get()) return;
  SceneObject* const before = selected.Get();
  // Set before any event is sent, so handlers already see the new selection and may call Select()
  // themselves.
  selected = object;
  EventData data;
  Send(before, &DeselectHandler::Deselected, data);
  // A handler of the first event may have selected another object.
  if (selected.Get() == object) Send(object, &SelectHandler::Selected, data);
}

void EventSystem::RaycastAll(vec2 position, std::vector<PointerHit>& hits) const {
  hits.clear();
  RaycastCanvases(position, hits);
  for (Raycaster* raycaster : Listed<Raycaster>::All())
    if (IsLive(*raycaster)) raycaster->Raycast(position, hits);
  // Stable, so hits with equal keys keep the order in which they were found, those on canvases
  // first.
  std::ranges::stable_sort(hits, liesAbove);
}

bool EventSystem::IsPointerOverObject(int pointerID) const { return module && module->IsPointerOverObject(pointerID); }

void ColliderRaycaster::Raycast(vec2 position, std::vector<PointerHit>& hits) {
  Camera* camera = Object().Find<Camera>();
  if (!camera || !camera->ActiveAndEnabled() || !camera->PixelRect().Contains(position)) return;
  const float length = camera->farPlane - camera->nearPlane;
  // A collider's layer must be in both masks: layers 0b0110 and a culling mask 0b0011 leave
  // 0b0010.
  for (const RayHit& hit : RayCastAll(camera->ScreenRay(position), length, layers & camera->cullingMask))
    hits.push_back({.object = &hit.collider->Object(),
                    .camera = camera,
                    .distance = hit.distance,
                    .point = hit.point,
                    .normal = hit.normal});
}

DESCRIBE_RECORD(EventSystem, void, MEMBER(sendsNavigationEvents, "sendsNavigationEvents"),
                MEMBER(dragThreshold, "dragThreshold"))
DESCRIBE_RECORD(ColliderRaycaster, void, MEMBER(layers, "layers"))

}  // namespace platform
