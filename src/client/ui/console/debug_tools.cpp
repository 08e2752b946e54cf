#include "client/ui/console/debug_tools.h"

#include <algorithm>
#include <array>
#include <utility>

#include "client/core/events/event_bus.h"
#include "client/core/scene/or_throw.h"
#include "client/core/scene/picking.h"
#include "client/ui/input/input_manager.h"
#include "foundation/util/text.h"
#include "platform/drawing/painter.h"
#include "platform/scene/camera.h"
#include "platform/scene/collider.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "runtime/scene.h"

namespace client::ui {
namespace {

constexpr float indentSize = 20;
constexpr float lineWidth = 2;
constexpr float inactiveAlpha = 0.5f;

// Two corners of a box are the ends of an edge when they differ along one axis.
std::vector<std::pair<vec3, vec3>> edgesOf(const std::array<vec3, 8>& corners) {
  std::vector<std::pair<vec3, vec3>> edges;
  for (std::size_t one = 0; one < corners.size(); ++one)
    for (std::size_t other = one + 1; other < corners.size(); ++other) {
      const vec3 way = corners[other] - corners[one];
      if ((way.x != 0) + (way.y != 0) + (way.z != 0) == 1) edges.emplace_back(corners[one], corners[other]);
    }
  return edges;
}

}  // namespace

void ScreenLogger::Log(std::string message) {
  auto* logger = Scenes::Main().Find<ScreenLogger>();
  if (!logger) {
    SceneObject& made = Content::Main().Load<Template>("diagnostics/screen_logger")->Instantiate();
    Scenes::Main().Persist(made);
    logger = &OrThrow(made.Find<ScreenLogger>());
  }
  logger->Start(logger->show(std::move(message)));
}

Steps<Wait> ScreenLogger::show(std::string message) {
  msgs.push_back(message);
  draw();
  co_yield Seconds{delay};
  msgs.erase(std::ranges::find(msgs, message));
  draw();
}

void ScreenLogger::draw() {
  std::vector<std::string> lines = msgs;
  lines.emplace_back("Showing Screen Logger");
  OrThrow(label.Get()).SetText(JoinString(lines, "\n"));
}

void RayCastTester::onStart() {
  ScreenLogger::Log("Showing ray casts on press.");
  pressing = AddListener<PressEndedEvent>(InputManager::Find(), [](PressEndedEvent& event) {
    for (const CameraRaycastHit& each : RayUtil::RacastQueryInAllCameras(event.press->Current.Position, true))
      ScreenLogger::Log(each.hit.collider->Name());
  });
}

void BoundsRenderer::draw(Painter& painter) {
  std::vector<MeshVertex> vertices;
  std::vector<std::uint32_t> triangles;
  const auto drawBox = [&](const SceneObject& object, vec3 center, vec3 size, Color color) {
    for (const Camera* camera : Camera::All()) {
      if (!(camera->cullingMask & 1u << object.Layer)) continue;
      for (const auto& [from, to] : edgesOf(CornersOf({center, size / 2.0f}))) {
        const vec3 ends[] = {camera->WorldToScreen(TransformOf(object).PointToWorld(from)),
                             camera->WorldToScreen(TransformOf(object).PointToWorld(to))};
        if (std::ranges::any_of(ends, [&](vec3 end) { return end.z < camera->nearPlane; })) continue;
        const vec2 start(TransformOf(*this).PointToLocal({ends[0].x, ends[0].y, 0}));
        const vec2 way = vec2(TransformOf(*this).PointToLocal({ends[1].x, ends[1].y, 0})) - start;
        const float length = std::max(glm::length(way), 0.01f);
        const vec2 side = vec2(-way.y, way.x) / length * (lineWidth / 2);
        const auto first = static_cast<std::uint32_t>(vertices.size());
        for (const vec2 corner : {start - side, start + side, start + way + side, start + way - side})
          vertices.push_back({.position = vec3(corner, 0), .color = color});
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
      }
    }
  };
  for (const BoxCollider* each : Scenes::Main().FindAll<BoxCollider>())
    if (each->ActiveAndEnabled()) drawBox(each->Object(), each->center, each->size, {0.4f, 1, 0.4f});
  for (const ComponentBounds* each : Scenes::Main().FindAll<ComponentBounds>())
    drawBox(each->Object(), each->Bounds().center, each->Bounds().extents * 2.0f, {1, 1, 1});
  painter.Mesh(nullptr, vertices, triangles);
}

void HierarchyItemRenderer::onStart() {
  toggling = activeToggle->OnChanged.Listen([this](bool on) {
    if (linkedSceneObject && linkedSceneObject->ActiveSelf() != on) linkedSceneObject->SetActive(on);
  });
}

void HierarchyItemRenderer::SetLinkedSceneObject(SceneObject& object) {
  linkedSceneObject = &object;
  nameLabel->SetText(object.Name());
  activeToggle->SetOnQuietly(object.ActiveSelf());
}

void HierarchyItemRenderer::onUpdate() {
  activeToggle->SetOn(linkedSceneObject && linkedSceneObject->ActiveSelf());
  canvasGroup->alpha = linkedSceneObject && linkedSceneObject->ActiveInHierarchy() ? 1 : inactiveAlpha;
}

void HierarchyInfoRenderer::Refresh() {
  listed = 0;
  for (const auto& scene : Scenes::Main().Loaded())
    for (std::size_t next = 0; next < scene->Objects().size(); ++next) list(*scene->Objects()[next], 0);
  for (std::size_t next = 0; next < Scenes::Main().Persistent().size(); ++next)
    list(*Scenes::Main().Persistent()[next], 0);
  for (std::size_t rest = listed; rest < itemRenderers.size(); ++rest) itemRenderers[rest]->Object().SetActive(false);
}

void HierarchyInfoRenderer::list(SceneObject& object, int depth) {
  const EventSystem* events = EventSystem::Current();
  if (&object == &Object() || object.Destroyed() || (events && &object == &events->Object())) return;
  if (listed == itemRenderers.size())
    itemRenderers.emplace_back(&OrThrow(itemTemplate->Instantiate(itemListParent.Get()).Find<HierarchyItemRenderer>()));
  HierarchyItemRenderer& item = *itemRenderers[listed++];
  item.SetLinkedSceneObject(object);
  item.SetIndent(static_cast<float>(depth) * indentSize);
  // The list must not switch off what it stands on.
  item.activeToggle->SetInteractable(!Object().IsBelow(object));
  item.Object().SetActive(true);
  for (std::size_t next = 0; next < object.Children().size(); ++next) list(*object.Children()[next], depth + 1);
}

DESCRIBE_RECORD(ScreenLogger, void, MEMBER(delay, "delay"), MEMBER(label, "label"))
DESCRIBE_RECORD(RayCastTester, void)
DESCRIBE_RECORD(BoundsRenderer, Drawable)
DESCRIBE_RECORD(HierarchyItemRenderer, void, MEMBER(nameLabel, "nameLabel"), MEMBER(activeToggle, "activeToggle"),
                MEMBER(layoutGroup, "layoutGroup"), MEMBER(canvasGroup, "canvasGroup"))
DESCRIBE_RECORD(HierarchyInfoRenderer, void, MEMBER(itemTemplate, "itemTemplate"),
                MEMBER(itemListParent, "itemListParent"), OPERATION(Refresh, "Refresh"))

}  // namespace client::ui
